/*
 * Shows the player's friends in the order given by the args, narrowed to those whose display name
 * contains the search term. Init has to supply the args, since LoadData does nothing without them.
 * Typing, enabling and RefreshRows call LoadData directly, which rebuilds the rows from the
 * current friends, while friend events ask for a delayed reload. The args are also handed to each
 * cell.
 */
using Client;

namespace QZ.UI.Friends;

/// <summary>List to pick a friend from, with a search field.</summary>
public sealed class FriendListWithFilterView : SocialListView
{
    [Template] string mRow = "TalkFriendRow";
    [Field] float m_friendRowHeight = 95;
    [Field] InputField m_searchInput = null!;
    [Field] Label mTitle = null!;
    [Field] Node? m_noFriendsState, m_noResultFound;

    FriendListViewArgs? friendListViewArgs;

    public void Init(FriendListViewArgs args)
    {
        friendListViewArgs = args;
        m_searchInput.SetSilently("");
        LoadData(shouldResetScrollPos: true);
    }

    /// <summary>Updates the rows at once.</summary>
    public void RefreshRows() => LoadData(shouldResetScrollPos: false);

    /// <summary>Updates the rows a moment later, and not while the player is scrolling.</summary>
    public void RefreshRowsSoon() => ReloadSoon();

    protected override void OnCreated()
    {
        base.OnCreated();
        m_searchInput.Changed += _ => LoadData(shouldResetScrollPos: true);
    }

    protected override void OnEnabled()
    {
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
        // Before the first Init there is nothing to load, and Init loads the list itself. Later,
        // this catches up on changes missed while the events were unsubscribed.
        if (friendListViewArgs != null) LoadData(shouldResetScrollPos: true);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;
    }

    protected override float GetRowHeight(Data row) => m_friendRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not FriendListRowData friend || friendListViewArgs is not { } args) return null;
        var cell = Take<SelectableFriendCellView>(mRow, "Pick" + friend.DisplayName);
        cell.SetData(friend, args);
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        if (friendListViewArgs is not { } args) return;
        var friends = FriendChatUtil.GetFriendsSorted(args.sortFriend);
        // Plus signs are ignored as in FriendListView, where players may also type a phone number.
        string term = m_searchInput.Text.Replace("+", "").Trim();
        var found = Util.FilterList(friends, friend => Util.ContainsTerm(friend.displayName, term));
        data = [.. found.Select(friend => new FriendListRowData(friend, sectionIndex: 0))];
        // Counts the matches, not all friends: with 12 friends of whom 3 match, the title ends in
        // (3).
        mTitle.Text = $"{ScriptLocalization.Get("FRIENDS")} ({data.Count})";
        // At most one note is visible. Without friends it is the first, even if a term is typed;
        // with 5 friends and no match it is the second.
        m_noFriendsState?.Active = friends.Count == 0;
        m_noResultFound?.Active = friends.Count > 0 && data.Count == 0;
        Reload(shouldResetScrollPos);
    }

    void OnFriendAdded(VLFriend friend)
    {
        // Reported at once and whatever shouldRefreshList says, because that option only holds
        // back reloads after removals and status changes.
        friendListViewArgs?.onFriendAdded?.Invoke(friend.playerId);
        ReloadSoon();
    }

    void OnFriendRemoved(string removedFriendId, bool didUserInitiate) => OnChanged();
    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg) => OnChanged();

    void OnChanged()
    {
        if (friendListViewArgs is { shouldRefreshList: true }) ReloadSoon();
    }
}
