using Client;
using Tarsel;
using VelMora.Core;

namespace Quorrels;

/// <summary>Real players for screens that show one: <c>me</c>, or a <c>friend</c>.</summary>
static class SampleOfPlayers
{
    /// <summary>Where a friend waits or plays; nobody is there.</summary>
    const string kRoom = """{"view":"join","type":"mreq","room":"QUABCD"}""";

    const int kHour = 3600;

    internal static object Read(string who, Type type)
    {
        if (who == "me") return new PlayerProfileInfo(true, VLSDKManager.CurrentPlayerGame);
        var friend = VLFriendManager.Instance.OstraFriends?.FirstOrDefault() ?? throw new DriveException("there is no friend yet");
        var avatar = BaseFriendData.AvatarOf(friend.gameDetails);
        return type == typeof(FriendInfo) ? new FriendInfo(friend.playerId, friend.displayName, avatar)
            : new PlayerProfileInfo(friend, false, avatar, null, friend.gameDetails);
    }

    /// <summary>The first friend does the first, and so on; each went home an hour before the next. The server may tell otherwise later.</summary>
    internal static void LetFriendsDo(string[] doings)
    {
        var friends = VLFriendManager.Instance.OstraFriends ?? [];
        foreach (var (index, (friend, doing)) in friends.Zip(doings).Index())
        {
            if (!Enum.TryParse(doing, out OnlineStatus status))
                throw new DriveException($"nobody does {doing}: {string.Join(", ", Enum.GetNames<OnlineStatus>())}");
            friend.SetOnlineStatus(status, status is OnlineStatus.Lobby or OnlineStatus.InGame ? kRoom : "");
            friend.LastSignInTime = Util.CurrentUTCTimestamp - (index + 1) * kHour;
        }
    }
}
