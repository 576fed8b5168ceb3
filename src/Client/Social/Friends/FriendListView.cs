using Client;
using Tarsel.Analytics;
using Tarsel.Chat;

namespace QZ.UI.Friends;

/// <summary>List of the player's friends. A search also finds other players.</summary>
public sealed class FriendListView : SocialListView
{
    const int kFoundSection = 1, kMinIdLength = 3;
    const float kRowHeight = 180, kLightInterval = 0.06f;

    [Template] string mRow = "FriendRoomRow";
    [Field] InputField m_searchInput = null!;

    /// <summary>The note that the player has no friends yet, and the hand that points at the search field.</summary>
    [Field] Node m_noFriendsState = null!, mHint = null!;
    [Field] Node m_noResultFound = null!, m_LoadingTxt = null!;

    readonly List<VLPlayerProfile> playersFromServer = [];
    readonly Dictionary<string, VLPlayerDescriptions> mDescriptions = [];
    List<VLFriend> allExistingFriends = [], filteredExistingFriends = [];
    bool mHasMorePlayersInServerSection, mIsInputFieldFocused, mIsOpening;
    string finalSearchTerm = "";
    int currentPageNumber = 1;

    /// <summary>True if the last search on the server has failed.</summary>
    bool mHasSearchFailed;

    /// <summary>True if the list contains nothing but decorations.</summary>
    bool IsListEmpty => data.Count == 0 || data[0] is VacantRoomData;

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_searchInput.Changed += OnSearchForPlayer;
    }

    protected override void OnEnabled()
    {
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestReceived;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        ChatManager.Instance?.Connect();
        m_searchInput.SetSilently("");
        finalSearchTerm = "";
        playersFromServer.Clear();
        // Updates the stored requests, in which the rows look up whether a player has sent or received one.
        VLRequestManager.Instance.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
        m_LoadingTxt.Active = false;
        mIsOpening = true;
        LoadData(shouldResetScrollPos: true);
        if (allExistingFriends.Count == 0) FetchFriends();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestReceived;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
    }

    protected override void OnFrame()
    {
        if (m_searchInput.IsFocused && !mIsInputFieldFocused)
            QZGameAnalyticsDataHandler.LogUIInteractionEvent("Search", "Friends_Tab", "Search_Player", "Friends");
        mIsInputFieldFocused = m_searchInput.IsFocused;
    }

    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not FriendListRowData friend) return null;
        var cell = Take<FriendCellViewRow>(mRow, "Friend" + friend.DisplayName);
        cell.SetData(friend, _ => ReloadSoon());
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        allExistingFriends = FriendChatUtil.GetFriendSortedByStatusAndDisplayName();
        // Another request may have loaded the friends while this list still waits for its own.
        if (allExistingFriends.Count > 0) ShowState(isLoading: false);
        filteredExistingFriends = SearchForPlayerIn(finalSearchTerm, allExistingFriends);
        AddFriends();
        AddSearchResults();
        bool hasContent = data.Count > 0;
        CheckAndShowEmptyOrNoResultState(hasContent);
        // Also adds decorations to the data, to fill the space below a short list.
        Reload(shouldResetScrollPos);
        bool hasRows = data.Count > 0; // perhaps only decorations
        if (!mIsOpening || !hasRows) return;
        // The list has opened. Friends who are fetched later don't light up.
        mIsOpening = false;
        LightUp();
    }

    void AddFriends()
    {
        if (filteredExistingFriends.Count == 0) return;
        bool isSearching = finalSearchTerm != "";
        long total = FriendChatUtil.GetFriendCount();
        // Until the next refresh, the total doesn't contain friends who have just been added.
        long count = isSearching ? filteredExistingFriends.Count : Math.Max(total, filteredExistingFriends.Count);
        data.Add(new HeaderData { Header = $"{ScriptLocalization.Get("FRIENDS")} ({count})" });
        VLFriend? best = filteredExistingFriends.Find(FriendBaseCellViewRow.CanJoinAsPlayer);
        data.AddRange(filteredExistingFriends.Select(friend => new FriendListRowData(friend, sectionIndex: 0) { IsBestToJoin = friend == best }));
        bool hasMore = !isSearching && total > allExistingFriends.Count;
        if (hasMore) data.Add(new FooterWithBtnRowData { FooterText = ScriptLocalization.Get("SEE MORE") });
        else data.Add(new FooterData());
    }

    void AddSearchResults()
    {
        var found = playersFromServer.FindAll(player => player.CanAddAsFriend);
        if (found.Count == 0) return;
        data.Add(new HeaderData { Header = ScriptLocalization.Get("SEARCH_RESULTS"), SectionIndex = kFoundSection });
        data.AddRange(found.Select(RowOf));
        if (mHasMorePlayersInServerSection)
            data.Add(new FooterWithBtnRowData { FooterText = ScriptLocalization.Get("SEE MORE"), SectionIndex = kFoundSection });
        else
            data.Add(new FooterData { SectionIndex = kFoundSection });
    }

    FriendListRowData RowOf(VLPlayerProfile player)
    {
        var row = new FriendListRowData(VLFriend.GetFriendFromUser(player), kFoundSection);
        if (!mDescriptions.TryGetValue(player.playerId, out var description)) return row;
        row.SetAvatar(description.Player.PlayerGame);
        row.GameDetails = description.Player.PlayerGame;
        row.PlayerDescription = description.DescriptionList;
        return row;
    }

    /// <summary>Filters friends by name, and for terms of <see cref="kMinIdLength"/> or more characters also by short id, user name and phone number.</summary>
    static List<VLFriend> SearchForPlayerIn(string term, List<VLFriend> friends)
    {
        if (term == "") return friends;
        bool isLong = term.Length >= kMinIdLength;
        return Util.FilterList(friends, friend => HasName(friend) || (isLong && HasId(friend)));

        bool HasName(VLFriend friend) => Util.ContainsTerm(friend.displayName, term) || Util.ContainsTerm(friend.ContactName, term);
        bool HasId(VLFriend friend) =>
            Util.ContainsTerm(friend.shortId, term) || Util.ContainsTerm(friend.userName, term) || Util.ContainsTerm(friend.phoneNumber, term);
    }

    /// <summary>Lights up the visible rows one after the other, from the top.</summary>
    void LightUp()
    {
        for (int i = m_scrollView.First; i <= m_scrollView.Last; i++)
            if (m_scrollView.CellAt(i) is FriendCellViewRow row) row.LightUp((i - m_scrollView.First) * kLightInterval);
    }

    void CheckAndShowEmptyOrNoResultState(bool hasContent)
    {
        bool hasText = m_searchInput.Text != "";
        bool hasNoResult = hasText && !hasContent && !m_LoadingTxt.Active;
        m_noResultFound.Active = hasNoResult && !mHasSearchFailed;
        if (hasText) ShowState(isLoading: false, hasFailed: hasNoResult && mHasSearchFailed);
        m_noFriendsState.Active = mHint.Active = !hasText && allExistingFriends.Count == 0;
    }

    void OnSearchForPlayer(string text)
    {
        // Phone numbers may begin with a plus sign, and short ids are shown with a number sign.
        string term = text.Replace("+", "").Trim().TrimStart('#');
        if (term == finalSearchTerm) return;
        finalSearchTerm = term;
        currentPageNumber = 1;
        playersFromServer.Clear();
        VLSDKManager.Instance.StopSearch();
        m_LoadingTxt.Active = false;
        mHasSearchFailed = false;
        ShowState(isLoading: false);
        // A short term only filters the friends.
        if (term.Length < Math.Max(1, Settings.SearchInputStrLength)) LoadData(shouldResetScrollPos: true);
        else SearchInServerList(page: 1);
    }

    void SearchInServerList(int page)
    {
        if (Device.Network == Network.None)
        {
            OnSearchAnswered(page, players: null);
            return;
        }
        string term = finalSearchTerm;
        bool isFirstPage = page == 1;
        bool hasMatchingFriend = SearchForPlayerIn(term, FriendChatUtil.GetFriendSortedByStatusAndDisplayName()).Count > 0;
        // Stands in for the empty list until the response arrives. Meanwhile, LoadData doesn't report that nothing was found.
        m_LoadingTxt.Active = isFirstPage && !hasMatchingFriend;
        LoadData(shouldResetScrollPos: isFirstPage);
        VLSDKManager.Instance.SearchPlayers(term, page, Settings.SearchPageSize + 1, (isSuccess, players) =>
        {
            if (this.IsAlive() && term == finalSearchTerm) OnSearchAnswered(page, isSuccess ? players : null);
        });
    }

    void OnSearchAnswered(int page, List<VLPlayerProfile>? players)
    {
        m_LoadingTxt.Active = false;
        if (players != null)
        {
            // One player more than a page was requested. The extra one only proves that there is another page, which begins with that player.
            currentPageNumber = page;
            mHasMorePlayersInServerSection = players.Count > Settings.SearchPageSize;
            playersFromServer.AddRange(
                players.Take(Settings.SearchPageSize).Where(player => !playersFromServer.Exists(known => known.playerId == player.playerId)));
        }
        mHasSearchFailed = players is null;
        LoadData(shouldResetScrollPos: page == 1);
        // In an empty list there is already a note about the failure.
        if (mHasSearchFailed && !IsListEmpty) ToastMessageHandler.ShowFailure();
        FetchPlayerDescription();
    }

    void FetchPlayerDescription()
    {
        var unknown = playersFromServer.Select(player => player.playerId).Where(id => !mDescriptions.ContainsKey(id)).ToList();
        if (unknown.Count == 0) return;
        // The server ignores the purpose.
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, purpose: 0, unknown, answer =>
        {
            if (!this.IsAlive() || answer is not { IsSuccess: true, Response: { } descriptions }) return;
            foreach (var (id, description) in descriptions) mDescriptions[id] = description;
            LoadData(shouldResetScrollPos: false);
        });
    }

    protected override void OnSeeMoreRowClicked()
    {
        if (finalSearchTerm != "") SearchInServerList(currentPageNumber + 1);
        else GetFriendList();
    }

    void GetFriendList()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        VLFriendManager.Instance.GetMoreFriends(VLConstants.ClientGameId, isSuccess =>
        {
            if (isSuccess && this.IsAlive()) LoadData(shouldResetScrollPos: false);
        });
    }

    void FetchFriends()
    {
        ShowState(isLoading: true);
        m_noFriendsState.Active = mHint.Active = false;
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId, (isSuccess, _, _) =>
        {
            if (!this.IsAlive()) return;
            ShowState(isLoading: false, hasFailed: !isSuccess && VLFriendManager.Instance.OstraFriendCount == 0);
            LoadData(shouldResetScrollPos: true);
            // Without a response it is unknown whether the player has friends.
            if (!isSuccess) m_noFriendsState.Active = mHint.Active = false;
        }, forceRefresh: true);
    }

    void OnFriendAdded(VLFriend friend) => ReloadSoon();
    void OnFriendRemoved(string removedFriendId, bool didUserInitiate) => ReloadSoon();
    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg) => ReloadSoon();
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => ReloadSoon();

    void OnNewRequestReceived(VLRequest request)
    {
        if (request.Type == VLRequestType.FRIEND && !request.IsSentByMe) ReloadSoon();
    }
}
