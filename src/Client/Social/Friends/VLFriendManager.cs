using Client;
using QZ.UI;

namespace VelMora.Core;

/// <summary>Stores the player's friends and phone contacts, and updates the friends from the server.</summary>
public sealed class VLFriendManager : PollRequestSubscriber
{
    const string kFriendCount = "frnd_count";
    const string kOwnGame = VLConstants.ClientGameId;

    /// <summary>Friends per page of the server's list.</summary>
    const int kPageSize = 100;

    /// <summary>Pages to fetch at first. The lists on the screens begin with the friends who are online, and those may be on any page.</summary>
    const int kInitialPages = 5;

    static readonly PlayerOwned<VLFriendManager> sInstance = new(() => new VLFriendManager());

    readonly Dictionary<string, Dictionary<string, VLFriend>> CurrFriends = [];
    bool IsFetching;

    public static VLFriendManager Instance => sInstance.Value;

    /// <summary>Contacts by phone number. The numbers are written without spaces, hyphens and brackets.</summary>
    public Dictionary<string, VLFriend> ContactFriends { get; } = [];

    /// <summary>Number of friends on the server. The client may not have fetched all of them.</summary>
    public long TotalFriendCount { get; set; }

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => IsFetching;
    public override float PollRateInSeconds => 30;

    public static int StoredFriendCount
    {
        get => LocalStorage.Instance.GetIntOrDefault(kFriendCount);
        set => LocalStorage.Instance.SetInt(kFriendCount, value);
    }

    public List<VLFriend>? OstraFriends => CurrFriends.GetValueOrDefault(kOwnGame)?.Values.ToList();
    public int OstraFriendCount => CurrFriends.GetValueOrDefault(kOwnGame)?.Count ?? 0;
    public int OnlineFriendCount => GetOnlineFriendCount(kOwnGame);
    public List<VLFriend> ContactFriendList => OnlineFirst(ContactFriends.Values);

    /// <summary>Contacts who can be added as friends or invited, those who can be added first.</summary>
    public List<VLFriend> InviteFriendList =>
        [.. ContactFriends.Values.Where(contact => contact.CanAdd || contact.CanInvite)
            .OrderByDescending(contact => contact.CanAdd).ThenBy(contact => contact.displayName, StringComparer.InvariantCulture)];

    int NextPage => OstraFriendCount / kPageSize + 1;

    public override async Task<bool> SendRequest()
    {
        // Lets the poll reach the other subscribers first.
        await Task.Yield();
        Refresh(kOwnGame);
        // Loads the block list, if that has failed at the sign-in.
        if (VLSDKManager.IsCachedUser && VLSDKManager.Instance.BlockedList is null) VLSDKManager.Instance.LoadBlockedList();
        return true;
    }

    /// <summary>Fetches the friends from the server now, and then regularly. The callback gets true on success, the game's id and all known friends.</summary>
    public void Refresh(string gameId, Action<bool, string, List<VLFriend>?>? callback = null, bool forceRefresh = false)
    {
        PollRequestManager.GetInstance().Register(this);
        if (!VLSDKManager.IsCachedUser)
        {
            IsFetching = false;
            callback?.Invoke(false, gameId, OstraFriends);
            return;
        }
        IsFetching = true;
        VLSDKManager.Instance.GetAllMyFriends(gameId, response =>
        {
            IsFetching = false;
            if (response is { IsSuccess: true, Response.friends: { } friends })
                UpdateFromFirstPage(gameId, friends, response.Response.TotalFriendCount);
            callback?.Invoke(response.IsSuccess, gameId, OstraFriends);
            if (response.IsSuccess)
                GameActionManager.FriendActions.OnFriendsUpdated?.Invoke(OstraFriends);
        }, forceRefresh);
    }

    /// <summary>Updates the friends from the first page of the server's list, and fetches the other pages if they are needed.</summary>
    void UpdateFromFirstPage(string gameId, Dictionary<string, VLFriend> friends, long totalCount)
    {
        UpdateFriends(gameId, friends);
        TotalFriendCount = totalCount;
        // The other pages are only checked for lost friends if the client knows more friends than the server.
        bool isOnlyPage = TotalFriendCount <= kPageSize;
        if (isOnlyPage || OstraFriendCount > TotalFriendCount)
            RemoveLostFriends(gameId, page: 1, [.. friends.Values.Select(friend => friend.playerId)]);
        if (OstraFriendCount < Math.Min(TotalFriendCount, kPageSize * kInitialPages)) GetMoreFriends(gameId);
    }

    public void Reset(string gameId, Action<bool, string, List<VLFriend>?>? callback = null)
    {
        CurrFriends.Clear();
        ContactFriends.Clear();
        Refresh(gameId, callback, forceRefresh: true);
    }

    public void GetFriendList(string gameId, int pageNum, int count, Action<VLAPIResponse<GetFriendResponse>>? callback) =>
        VLSDKManager.Instance.GetFriendList(gameId, count, pageNum, callback);

    /// <summary>
    /// Removes friends who are no longer on the server's list. Only this list shows that a friendship has ended if the client was offline then, or if the
    /// friend has blocked the player.
    /// </summary>
    /// <param name="seen">Ids of the friends on the list's first pages, up to <paramref name="page"/>.</param>
    void RemoveLostFriends(string gameId, int page, HashSet<string> seen)
    {
        if (page * kPageSize < TotalFriendCount)
        {
            GetFriendList(gameId, page + 1, kPageSize, answer =>
            {
                if (answer is not { IsSuccess: true, Response.friends: { } friends }) return;
                seen.UnionWith(friends.Values.Select(friend => friend.playerId));
                RemoveLostFriends(gameId, page + 1, seen);
            });
            return;
        }
        // The total stays as it is: it comes from the server, which no longer counts these friends.
        foreach (var friend in OstraFriends ?? [])
        {
            var isLost = IsFriend(gameId, friend.playerId) && !seen.Contains(friend.playerId);
            if (isLost)
                RemoveFromList(gameId, friend.playerId, didUserInitiate: false);
        }
    }

    /// <summary>
    /// Fetches the next page of friends, and further pages until the first <see cref="kInitialPages"/> are known. The callback gets true if the next
    /// page was fetched.
    /// </summary>
    public void GetMoreFriends(string gameId, Action<bool>? callback = null)
    {
        int page = NextPage;
        GetFriendList(gameId, page, kPageSize, answer =>
        {
            if (answer is { IsSuccess: true, Response.friends: { Count: > 0 } friends })
            {
                UpdateFriends(gameId, friends);
                // With too few new friends, the next page would be the same one again.
                bool hasAdvanced = NextPage > page;
                if (page < kInitialPages && hasAdvanced && OstraFriendCount < TotalFriendCount) GetMoreFriends(gameId);
            }
            callback?.Invoke(answer.IsSuccess);
        });
    }

    public void UpdateFriends(string gameId, Dictionary<string, VLFriend>? friends)
    {
        if (friends is null)
            return;
        // Without a list, the friends count as not fetched yet. So there must be one even if it stays empty.
        CurrFriends.TryAdd(gameId, []);
        foreach (var friend in friends.Values)
            Safely.Call(UpdateFriend, gameId, friend);
        if (friends.Count > 0 && gameId == kOwnGame)
            StoredFriendCount = OstraFriendCount;
        // Listeners get only the given friends here. After a refresh, they are called again with all friends.
        GameActionManager.FriendActions.OnFriendsUpdated?.Invoke(friends.Count > 0 ? [.. friends.Values] : null);
    }

    /// <summary>Adds a friend or updates their data. Friends from other games are ignored.</summary>
    public void UpdateFriend(string gameId, VLFriend friend)
    {
        friend.IsFriend = true;
        if (gameId != kOwnGame)
            return;
        if (GetContactWithPlayerId(friend.playerId) is { } contact)
        {
            friend.SetPhoneNumber(contact.phoneNumber);
            friend.SetContactName(contact.ContactName);
            contact.IsFriend = true;
        }
        var known = FriendsOf(gameId);
        if (known.TryGetValue(friend.playerId, out var same))
        {
            // Despite its name, Clone copies the new data into the known friend.
            same.Clone(friend);
            GameActionManager.FriendActions.OnFriendUpdated?.Invoke(same);
            return;
        }
        known[friend.playerId] = friend;
        GameActionManager.FriendActions.OnFriendAdded?.Invoke(friend);
    }

    public void AddFriend(string gameId, VLFriend friend)
    {
        VLClientManagedDataManager.Instance.RemoveFromSoftDeletedFriends(friend.playerId, shouldSave: true);
        UpdateFriend(gameId, friend);
    }

    public void RemoveFriend(string friendId) => RemoveFriend(kOwnGame, friendId, didUserInitiate: false);

    public void RemoveFriend(string gameId, string friendId, bool didUserInitiate)
    {
        if (!IsFriend(gameId, friendId))
            return;
        TotalFriendCount--;
        RemoveFromList(gameId, friendId, didUserInitiate);
    }

    /// <summary>Removes a friend from the client's list, and notifies the listeners. <see cref="TotalFriendCount"/> doesn't change.</summary>
    void RemoveFromList(string gameId, string friendId, bool didUserInitiate)
    {
        // Comes first, since it finds the contact through the list of friends.
        SetOstraContactAsFriend(friendId, value: false);
        CurrFriends[gameId].Remove(friendId);
        GameActionManager.FriendActions.OnFriendRemoved?.Invoke(friendId, didUserInitiate);
    }

    public void SetOstraContactAsFriend(string friendId, bool value)
    {
        if (GetOstraFriendWithId(friendId) is { } friend && ContactOf(friend) is { } contact)
            contact.IsFriend = value;
    }

    public void SetFriendOnlineState(VLFriend friend, bool isOnline, long lastSignIn)
    {
        friend.LastSignInTime = lastSignIn;
        friend.SetIsOnline(isOnline);
        ContactOf(friend)?.SetIsOnline(isOnline);
    }

    public void SetFriendOnlineState(string friendId, bool isOnline, long lastSignIn)
    {
        if (GetOstraFriendWithId(friendId) is { } friend)
            SetFriendOnlineState(friend, isOnline, lastSignIn);
    }

    public void RefreshFriend(string friendId, string friendName, string picUrl, bool isOnline, long lastSignIn)
    {
        if (GetOstraFriendWithId(friendId) is not { } friend)
            return;
        if (friendName != "")
            friend.displayName = friendName;
        friend.SetProfilePicUrl(picUrl);
        SetFriendOnlineState(friend, isOnline, lastSignIn);
    }

    /// <summary>Marks all friends as offline, since their status is unknown without the chat.</summary>
    public void ResetOnlineStatusForAllFriends()
    {
        foreach (var friend in OstraFriends ?? [])
        {
            friend.SetOnlineStatus(OnlineStatus.Offline, "");
            GameActionManager.FriendActions.OnOnlineStateChanged?.Invoke(friend.playerId, OnlineStatus.Offline, timeStamp: 0, statusMsg: "");
        }
    }

    public void UpdateContacts(IEnumerable<VLFriend> contacts)
    {
        foreach (var contact in contacts)
            UpdateContact(contact, profile: null, triggerUpdate: true);
    }

    /// <summary>Adds or replaces a phone contact. For a friend, the object from the list of friends is stored instead of the given one.</summary>
    /// <param name="profile">The contact's profile in this game; null if it isn't known.</param>
    public void UpdateContact(VLFriend contact, VLPlayerProfile? profile, bool triggerUpdate)
    {
        var number = contact.GetStrippedPhoneNumber();
        if (number == "")
            return;
        if (GetOstraFriendWithId(profile?.playerId ?? contact.playerId) is { } friend)
        {
            contact.IsFriend = friend.IsFriend = true;
            friend.SetPhoneNumber(contact.phoneNumber);
            friend.SetContactName(contact.ContactName);
            ContactFriends[number] = friend;
            if (triggerUpdate)
                GameActionManager.FriendActions.OnFriendUpdated?.Invoke(friend);
            return;
        }
        var isNewPlayer = profile is not null && contact.playerId == "";
        contact.IsFriend = false;
        if (profile is not null)
            contact.UpdateWithProfile(profile);
        ContactFriends[number] = contact;
        if (triggerUpdate && isNewPlayer)
            GameActionManager.FriendActions.OnFriendUpdated?.Invoke(contact);
    }

    public VLFriend? GetFriendDetails(string gameId, string friendId) => CurrFriends.GetValueOrDefault(gameId)?.GetValueOrDefault(friendId);
    public VLFriend? GetOstraFriendWithId(string friendId) => GetFriendDetails(kOwnGame, friendId);
    public bool IsFriend(string gameId, string friendId) => GetFriendDetails(gameId, friendId) is not null;
    public List<string>? GetFriendIds() => CurrFriends.GetValueOrDefault(kOwnGame)?.Keys.ToList();
    public int GetOnlineFriendCount(string gameId) => CurrFriends.GetValueOrDefault(gameId)?.Values.Count(friend => friend.IsOnline) ?? 0;

    public List<VLFriend>? GetOnlineFriends() =>
        OstraFriends?.Where(friend => friend.IsOnline).OrderBy(friend => friend.displayName, StringComparer.InvariantCulture).ToList();

    public List<VLFriend> GetOstraFriendsSortedByOnline_DisplayName() => FriendChatUtil.GetFriendsSorted(FriendChatUtil.SortFriendsBasedOnOnlineStatus);

    public int GetReferralCount() => OstraFriends?.Count(friend => friend.sourceType == VLFriendSource.Referred) ?? 0;
    public VLFriend? GetContactWithPlayerId(string playerId) =>
        ContactFriends.Values.FirstOrDefault(contact => contact.IsOstraUser && contact.playerId == playerId);
    public VLFriend? GetContactWithPhoneNumber(string number) => ContactFriends.GetValueOrDefault(Util.GetStrippedPhoneNumber(number));
    public bool ShouldFetchContactsFromPhoneBook() => ContactFriends.Count == 0;

    /// <summary>Replaces the content of a list with the contacts who can be invited, those who play the game first. Returns the same list.</summary>
    public List<VLFriend> GetInviteFriendList(List<VLFriend> inviteList)
    {
        inviteList.Clear();
        inviteList.AddRange(ContactFriends.Values.Where(contact => contact.CanInvite).Distinct()
            .OrderByDescending(contact => contact.IsOstraUser).ThenBy(contact => contact.displayName, StringComparer.InvariantCulture));
        return inviteList;
    }

    /// <summary>
    /// Adds the friends to lists by source, those who are online first. Also adds the contacts to invite, if <paramref name="inviteFriends"/> is empty.
    /// </summary>
    public void SetFriends(List<VLFriend> ostraFriends, List<VLFriend> contactFriends, List<VLFriend> fbFriends, List<VLFriend> inviteFriends)
    {
        foreach (var friend in OstraFriends?.Where(friend => friend.IsFriend) ?? [])
        {
            var list = friend.sourceType switch
            {
                VLFriendSource.Contacts => contactFriends,
                VLFriendSource.FB => fbFriends,
                _ => ostraFriends,
            };
            list.Add(friend);
        }
        foreach (var list in new[] { ostraFriends, contactFriends, fbFriends })
        {
            var sorted = OnlineFirst(list);
            list.Clear();
            list.AddRange(sorted);
        }
        if (inviteFriends.Count == 0)
            GetInviteFriendList(inviteFriends);
    }

    Dictionary<string, VLFriend> FriendsOf(string gameId)
    {
        if (CurrFriends.TryGetValue(gameId, out var known))
            return known;
        var friends = new Dictionary<string, VLFriend>();
        CurrFriends[gameId] = friends;
        return friends;
    }

    VLFriend? ContactOf(VLFriend friend) => ContactFriends.GetValueOrDefault(friend.GetStrippedPhoneNumber());

    static List<VLFriend> OnlineFirst(IEnumerable<VLFriend> friends) =>
        [.. friends.OrderByDescending(friend => friend.IsOnline).ThenBy(friend => friend.displayName, StringComparer.InvariantCulture)];
}
