using Client;
using VelMora.Core;

namespace Quorrels;

/// <summary>Real players for screens that show one: <c>me</c>, or a <c>friend</c>.</summary>
static class SampleOfPlayers
{
    internal static object Read(string who, Type type)
    {
        if (who == "me") return new PlayerProfileInfo(true, VLSDKManager.CurrentPlayerGame);
        var friend = VLFriendManager.Instance.OstraFriends?.FirstOrDefault() ?? throw new DriveException("there is no friend yet");
        var avatar = BaseFriendData.AvatarOf(friend.gameDetails);
        return type == typeof(FriendInfo) ? new FriendInfo(friend.playerId, friend.displayName, avatar)
            : new PlayerProfileInfo(friend, false, avatar, null, friend.gameDetails);
    }
}
