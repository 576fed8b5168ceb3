using Protocol.Rooms;

namespace Client;

/// <summary>What is known about the player whose profile is shown.</summary>
public interface IPlayerProfileInfo
{
    VLUser? UserInfo { get; }
    IPlayer? Player { get; }
    bool IsMyPlayer { get; }
    IAvatar? PlayerAvatar { get; }
    ProfileStats? ProfileStats { get; }
    VLPlayerGame? PlayerGame { get; }

    void SetUserInfo(VLUser? user);
}
