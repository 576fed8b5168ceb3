using Client;
using Protocol.Rooms;
using Tarsel.Chat;

namespace QZ.UI;

/// <summary>What all screens about friends ask: their order, what they have written, whom the player may poke or has invited.</summary>
public static class FriendChatUtil
{
    /// <summary>Seconds until the same friend can be poked again.</summary>
    const long kPokeEvery = 121;

    static readonly PlayerOwned<Dictionary<string, long>> mPokeTimeTracker = new(() => []);

    static Dictionary<string, long> SeenTimes => GameManager.GetInstance().PreviousFriendChatsTimeStamp;

    /// <summary>What has been answered is no news, though the invitation still holds.</summary>
    static IEnumerable<VLRequest> OpenInvitations =>
        VLRequestManager.Instance.CurrentActiveMatchRequests.Where(request => !request.HasRespondedViaNotifications);

    public static bool CanPoke(string playerId) =>
        !mPokeTimeTracker.Value.TryGetValue(playerId, out long poked) || VLSDKManager.ServerTimestamp - poked >= kPokeEvery;

    public static void StartPokeTimer(string playerId) => mPokeTimeTracker.Value[playerId] = VLSDKManager.ServerTimestamp;
    public static void ResetAllPokeTimer() => mPokeTimeTracker.Value.Clear();

    public static int GetUnreadMsgOrGameInvitesCountForFriendChannel(IChatChannel? channel, string friendId) =>
        channel is { UnreadMessageCount: > 0 } ? channel.UnreadMessageCount
        : OpenInvitations.Any(request => request.data.senderId == friendId) ? 1
        : Math.Max(0, GetUnreadMessageCountForFriendBasedOnTimeStamp(channel, GetLastMessageTimeStampFor(channel)));

    public static int GetUnreadMsgOrGameInvitesCountForAllFriendChannels()
    {
        if (ChatManager.Instance?.GetUnreadCountForAllFriendChannels() is { } unread and > 0) return unread;
        return GetUnreadMessageCountFromFriendOnInit() is var friends and > 0 ? friends : OpenInvitations.Count();
    }

    /// <summary>How many friends have written since home was opened.</summary>
    public static int GetUnreadMessageCountFromFriendOnInit() =>
        SeenTimes.Count(seen => GetUnreadMessageCountForFriendBasedOnTimeStamp(ChatManager.Instance?.GetChannelForId(seen.Key), seen.Value) > 0);

    /// <summary>When something was last said there before home was opened; -1 if nothing was, or if the player has looked since.</summary>
    public static long GetLastMessageTimeStampFor(IChatChannel? channel) => channel == null ? -1 : SeenTimes.GetValueOrDefault(channel.ChannelId, -1);

    /// <summary>A friend counts once, however much he has written; -1 for nothing new.</summary>
    public static int GetUnreadMessageCountForFriendBasedOnTimeStamp(IChatChannel? channel, long timeStamp) =>
        timeStamp >= 0 && channel?.Messages is [.., var last] && last.TimeStamp > timeStamp ? 1 : -1;

    /// <summary>Only the newest invitation counts: it may lead into another room by now.</summary>
    public static bool IsMatchRequestAlreadySentTo(string playerId, string roomCode) =>
        VLRequestManager.Instance.SentMatchRequests.Find(
            request => request is { IsExpired: false, data.SubDataDict: not null } && request.ReceiverId == playerId)
            is { } newest && newest.data.SubDataDict!.GetValueOrDefault(VLRequestData.RoomKey) as string == roomCode;

    /// <summary>Who plays comes first, who is away last.</summary>
    public static List<VLFriend> GetFriendSortedByStatusAndDisplayName() =>
        [.. (VLFriendManager.Instance.OstraFriends ?? []).OrderByDescending(friend => friend.CurrOnlineStatus)];

    public static List<VLFriend> GetFriendsSorted(Comparison<VLFriend> comparison)
    {
        var friends = VLFriendManager.Instance.OstraFriends ?? [];
        friends.Sort(comparison);
        return friends;
    }

    public static int SortFriendsBasedOnOnlineStatus(VLFriend a, VLFriend b) =>
        a.CurrOnlineStatus != b.CurrOnlineStatus ? b.CurrOnlineStatus.CompareTo(a.CurrOnlineStatus) : ByName(a, b);

    /// <summary>Who wrote or invited last comes first.</summary>
    public static int SortFriendsBasedOnLastChatTime(VLFriend a, VLFriend b)
    {
        int order = LastHeardOf(b).CompareTo(LastHeardOf(a));
        return order != 0 ? order : ByName(a, b);
    }

    public static long GetFriendCount() => VLFriendManager.Instance.TotalFriendCount;

    /// <summary>Everybody else in the lobby, strangers first; whoever watches sees himself among the watchers.</summary>
    /// <param name="watchers">Those of a classic room, whose state holds its players only.</param>
    public static List<PlayerRowData> GetPlayersInLobbySortedByUnknownToFriends(IEnumerable<Player> watchers)
    {
        var room = GameManager.GetInstance().GameData;
        var people = room.State is { } state
            ? state.Players().Concat(state.SpectatorPlayers()).Select(person => new PlayerRowData(person))
            : (room.Game?.Players ?? []).Concat(watchers).DistinctBy(player => player.Id).Select(player => new PlayerRowData(player, null));
        return [.. people.Where(row => row.IsSpectator || !VLSDKManager.IsMe(row.Person.Id)).OrderBy(row => row.Friend != null)
            .ThenBy(row => row.DisplayName, StringComparer.InvariantCulture)];
    }

    public static string GetChannelId(ChatScreenTab tab) => tab switch
    {
        ChatScreenTab.Global => ChatManager.GLOBAL_CHANNEL_NAME,
        ChatScreenTab.Country => CountryFlagDetailManager.CurrentSelectedCountry,
        _ => "",
    };

    public static string? GetFriendIdForFriendChatChannel(IChatChannel? channel) =>
        channel is { IsFriendChat: true } ? channel.InvitedFriendIds.FirstOrDefault(id => !VLSDKManager.IsMe(id)) : null;

    static long LastHeardOf(VLFriend friend)
    {
        long written = ChatManager.GetLastFriendChatTimeStamp(ChatManager.Instance?.Get1v1ChannelId(friend.playerId) ?? "");
        return Math.Max(written, VLRequestManager.Instance.GetMatchRequestSentFrom(friend.playerId)?.TimeStamp ?? -1);
    }

    static int ByName(VLFriend a, VLFriend b) => StringComparer.InvariantCulture.Compare(a.displayName, b.displayName);
}
