using Client;
using Protocol.Rooms;
using Tarsel.Chat;

namespace QZ.UI;

/// <summary>Helpers for the screens about friends: sorting, unread messages, pokes and invitations.</summary>
public static class FriendChatUtil
{
    /// <summary>Seconds until the same friend can be poked again. Reopening the friends page ends the wait early.</summary>
    const long kPokeInterval = 120;

    static readonly PlayerOwned<Dictionary<string, long>> mPokeTimeTracker = new(() => []);

    static Dictionary<string, long> SeenTimes => GameManager.GetInstance().PreviousFriendChatsTimeStamp;

    /// <summary>Valid invitations to matches that the player hasn't answered.</summary>
    static IEnumerable<VLRequest> OpenInvitations =>
        VLRequestManager.Instance.CurrentActiveMatchRequests.Where(request => !request.HasRespondedViaNotifications);

    public static bool CanPoke(string playerId) =>
        !mPokeTimeTracker.Value.TryGetValue(playerId, out long poked) || VLSDKManager.ServerTimestamp - poked > kPokeInterval;

    public static void StartPokeTimer(string playerId) => mPokeTimeTracker.Value[playerId] = VLSDKManager.ServerTimestamp;
    public static void ResetAllPokeTimer() => mPokeTimeTracker.Value.Clear();

    public static int GetUnreadMsgOrGameInvitesCountForFriendChannel(IChatChannel? channel, string friendId)
    {
        if (channel is { UnreadMessageCount: > 0 and var unread }) return unread;
        if (OpenInvitations.Any(request => request.data.senderId == friendId)) return 1;
        bool hasNewMessage = GetUnreadMessageCountForFriendBasedOnTimeStamp(channel, GetLastMessageTimeStampFor(channel)) > 0;
        return hasNewMessage ? 1 : 0;
    }

    public static int GetUnreadMsgOrGameInvitesCountForAllFriendChannels()
    {
        int unread = ChatManager.Instance?.GetUnreadCountForAllFriendChannels() ?? 0;
        if (unread > 0) return unread;
        int writers = GetUnreadMessageCountFromFriendOnInit();
        return writers > 0 ? writers : OpenInvitations.Count();
    }

    /// <summary>
    /// Number of friend chats in which messages have arrived since the home screen was opened. Chats that the player has opened since, or that were empty
    /// before, don't count.
    /// </summary>
    public static int GetUnreadMessageCountFromFriendOnInit() =>
        SeenTimes.Count(seen => GetUnreadMessageCountForFriendBasedOnTimeStamp(ChatManager.Instance?.GetChannelForId(seen.Key), seen.Value) > 0);

    /// <summary>
    /// Time of the last message before the home screen was opened, in UTC seconds; -1 if there was none or the player has opened the chat since.
    /// </summary>
    public static long GetLastMessageTimeStampFor(IChatChannel? channel) => channel == null ? -1 : SeenTimes.GetValueOrDefault(channel.ChannelId, -1);

    /// <summary>1 if the channel's last message is newer than <paramref name="timeStamp"/>, otherwise -1. Always -1 for a negative time.</summary>
    public static int GetUnreadMessageCountForFriendBasedOnTimeStamp(IChatChannel? channel, long timeStamp)
    {
        bool hasNewMessage = timeStamp >= 0 && channel?.Messages is [.., var last] && last.TimeStamp > timeStamp;
        return hasNewMessage ? 1 : -1;
    }

    /// <summary>Whether the newest valid invitation that the local player has sent to <paramref name="playerId"/> leads to this room.</summary>
    public static bool IsMatchRequestAlreadySentTo(string playerId, string roomCode)
    {
        // The list begins with the newest request.
        VLRequest? newest = VLRequestManager.Instance.SentMatchRequests.Find(
            request => request is { IsExpired: false, data.SubDataDict: not null } && request.ReceiverId == playerId);
        return newest != null && newest.data.SubDataDict!.GetValueOrDefault(VLRequestData.RoomKey) as string == roomCode;
    }

    /// <summary>The friends sorted only by status, those in a match first and those offline last.</summary>
    public static List<VLFriend> GetFriendSortedByStatusAndDisplayName() =>
        [.. (VLFriendManager.Instance.OstraFriends ?? []).OrderByDescending(friend => friend.CurrOnlineStatus)];

    public static List<VLFriend> GetFriendsSorted(Comparison<VLFriend> comparison)
    {
        // OstraFriends returns a new list each time, so sorting it affects nobody else.
        var friends = VLFriendManager.Instance.OstraFriends ?? [];
        friends.Sort(comparison);
        return friends;
    }

    public static int SortFriendsBasedOnOnlineStatus(VLFriend a, VLFriend b) =>
        a.CurrOnlineStatus != b.CurrOnlineStatus ? b.CurrOnlineStatus.CompareTo(a.CurrOnlineStatus) : ByName(a, b);

    /// <summary>Compares friends by their last message or invitation, the latest first.</summary>
    public static int SortFriendsBasedOnLastChatTime(VLFriend a, VLFriend b)
    {
        int order = LastContactTime(b).CompareTo(LastContactTime(a));
        return order != 0 ? order : ByName(a, b);
    }

    public static long GetFriendCount() => VLFriendManager.Instance.TotalFriendCount;

    /// <summary>The other players in the lobby, friends last. The local player is included only as a spectator.</summary>
    /// <param name="spectators">The spectators of a classic room. Not used in other rooms, whose state contains them.</param>
    public static List<PlayerRowData> GetPlayersInLobbySortedByUnknownToFriends(IEnumerable<Player> spectators)
    {
        var shown = PlayersInLobby(spectators).Where(row => row.IsSpectator || !VLSDKManager.IsMe(row.Person.Id));
        return [.. shown.OrderBy(row => row.Friend != null).ThenBy(row => row.DisplayName, StringComparer.InvariantCulture)];
    }

    static IEnumerable<PlayerRowData> PlayersInLobby(IEnumerable<Player> spectators)
    {
        var room = GameManager.GetInstance().GameData;
        if (room.State is { } state)
        {
            var actors = state.Players().Concat(state.SpectatorPlayers());
            return actors.Select(actor => new PlayerRowData(actor));
        }
        var players = (room.Game?.Players ?? []).Concat(spectators).DistinctBy(player => player.Id);
        return players.Select(player => new PlayerRowData(player, actor: null));
    }

    public static string GetChannelId(ChatScreenTab tab) => tab switch
    {
        ChatScreenTab.Global => ChatManager.GLOBAL_CHANNEL_NAME,
        ChatScreenTab.Country => CountryFlagDetailManager.CurrentSelectedCountry,
        _ => "",
    };

    public static string? GetFriendIdForFriendChatChannel(IChatChannel? channel) =>
        channel is { IsFriendChat: true } ? channel.InvitedFriendIds.FirstOrDefault(id => !VLSDKManager.IsMe(id)) : null;

    static long LastContactTime(VLFriend friend)
    {
        long written = ChatManager.GetLastFriendChatTimeStamp(ChatManager.Instance?.Get1v1ChannelId(friend.playerId) ?? "");
        return Math.Max(written, VLRequestManager.Instance.GetMatchRequestSentFrom(friend.playerId)?.TimeStamp ?? -1);
    }

    static int ByName(VLFriend a, VLFriend b) => StringComparer.InvariantCulture.Compare(a.displayName, b.displayName);
}
