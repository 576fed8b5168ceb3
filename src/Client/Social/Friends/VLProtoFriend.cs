using Api;

namespace VelMora.Core.Models;

/// <summary>A friend or blocked player, as received from the server.</summary>
public sealed class VLProtoFriend : VLFriend
{
    PlayerFriend friendProto;
    VLPlayerGame? mGame;

    public VLProtoFriend(PlayerFriend message)
    {
        friendProto = message;
        SetUpOnlineState();
        SetProfilePicUrl(gameDetails?.AvatarResource?.url ?? "");
    }

    public override string playerId { get => friendProto.PlayerId; set => friendProto.PlayerId = value; }
    public override string displayName { get => friendProto.DisplayName; set => friendProto.DisplayName = value; }
    public override string userName { get => friendProto.Username; set => friendProto.Username = value; }
    public override string source { get => friendProto.Source; set => friendProto.Source = value; }
    public override string shortId { get => friendProto.ShortId; set => friendProto.ShortId = value; }

    public override VLPlayerGame? gameDetails
    {
        get => mGame ??= friendProto.PlayerForGame is { } game ? new VLProtoPlayerGame(game) : null;
        set => mGame = value;
    }

    /// <summary>Copies newer data of the same friend. If the data came from the server, also takes over the protobuf message that contains it.</summary>
    public override void Clone(VLFriend other)
    {
        base.Clone(other);
        if (other is VLProtoFriend newer)
            friendProto = newer.friendProto;
    }
}
