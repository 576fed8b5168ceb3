using Client;
using Tarsel;
using VelMora.Core;

namespace Quorrels;

/// <summary>Provides a real player for screens that show one: <c>me</c> is the local player, any other word the first friend.</summary>
static class SamplePlayers
{
    /// <summary>Status text of friends who are in a room. The room doesn't exist.</summary>
    const string kRoomStatus = """{"view":"join","type":"mreq","room":"QUABCD"}""";

    const int kHourInSeconds = 3600;

    internal static object Read(string who, Type type)
    {
        if (who == "me") return new PlayerProfileInfo(isMyPlayer: true, VLSDKManager.CurrentPlayerGame);
        var friend = VLFriendManager.Instance.OstraFriends?.FirstOrDefault() ?? throw new DriveException("there is no friend yet");
        var avatar = BaseFriendData.AvatarOf(friend.gameDetails);
        if (type == typeof(FriendInfo)) return new FriendInfo(friend.playerId, friend.displayName, avatar);
        return new PlayerProfileInfo(friend, isMyPlayer: false, avatar, player: null, friend.gameDetails);
    }

    /// <summary>
    /// Sets the online status of the player's friends, in the order of the friend list. The first friend was last online an hour ago, and each
    /// further one an hour earlier. The server may change the status later.
    /// </summary>
    internal static void SetFriendStatus(string[] statuses)
    {
        var friends = VLFriendManager.Instance.OstraFriends ?? [];
        foreach (var (index, (friend, statusName)) in friends.Zip(statuses).Index())
        {
            if (!Enum.TryParse(statusName, out OnlineStatus status))
                throw new DriveException($"nobody does {statusName}: {string.Join(", ", Enum.GetNames<OnlineStatus>())}");
            friend.SetOnlineStatus(status, status is OnlineStatus.Lobby or OnlineStatus.InGame ? kRoomStatus : "");
            friend.LastSignInTime = Util.CurrentUTCTimestamp - (index + 1) * kHourInSeconds;
        }
    }
}
