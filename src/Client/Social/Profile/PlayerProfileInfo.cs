/*
 * Bundles what an opening screen knows about a player into one IPlayerProfileInfo. The shorter
 * constructors forward to the primary one and pass null for what they lack, so readers have to
 * expect null in everything but IsMyPlayer. Only the user can be replaced later, through
 * SetUserInfo.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Data for a player's profile, passed by the screen that opens it. Data that this screen doesn't have is null.</summary>
public sealed class PlayerProfileInfo(VLUser? user, bool isMyPlayer, IAvatar? avatar, IPlayer? player, VLPlayerGame? game) : IPlayerProfileInfo
{
    public PlayerProfileInfo(bool isMyPlayer, VLUser? user, VLPlayerGame? game) : this(user, isMyPlayer, avatar: null, player: null, game) { }
    public PlayerProfileInfo(bool isMyPlayer, IPlayer player, VLPlayerGame? game) : this(user: null, isMyPlayer, player.PlayerAvatar, player, game) { }
    public PlayerProfileInfo(bool isMyPlayer, IAvatar? avatar, VLPlayerGame? game) : this(user: null, isMyPlayer, avatar, player: null, game) { }
    public PlayerProfileInfo(bool isMyPlayer, VLPlayerGame? game) : this(user: null, isMyPlayer, avatar: null, player: null, game) { }

    public VLUser? UserInfo { get; private set; } = user;
    public IPlayer? Player => player;
    public bool IsMyPlayer => isMyPlayer;
    public IAvatar? PlayerAvatar => avatar;
    /// <summary>
    /// Builds a new ProfileStats on each read, so keep the result when several values are needed.
    /// </summary>
    public ProfileStats? ProfileStats => game == null ? null : new ProfileStats(game);
    public VLPlayerGame? PlayerGame => game;

    public void SetUserInfo(VLUser? user) => UserInfo = user;
}
