/*
 * Fetches the senders of open friend requests into mPending and shows a row for each one whose
 * request VLRequestManager still holds. Events about new requests and removed friends lead to a
 * full reload. An accepted request instead keeps its row, and only mPending, the header's count
 * and the button for accepting all are updated. That button follows mPending, not the rows, so
 * each change to mPending has to be followed by ShowOrHideAcceptAllBtn.
 */
using Client;
using QZ.UI.Friends;

namespace QZ.UI.Requests;

/// <summary>List of the friend requests that the player has received.</summary>
public sealed class RequestListView : SocialListView
{
    const float kRowHeight = 200;

    [Template] string mRow = "FriendDoorRow";
    [Field] Button mAcceptAll = null!;
    [Field] Node mEmpty = null!;

    List<VLPlayerDescriptions> mPending = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        mAcceptAll.Tapped += OnAcceptAllBtnClicked;
    }

    protected override void OnEnabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        mEmpty.Active = false;
        // Senders from an earlier fetch may still be in mPending, so the button can appear before
        // the new result arrives.
        ShowOrHideAcceptAllBtn();
        GetPendingFriendRequests(shouldLoadData: true);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        mAcceptAll.Node.Active = false;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
    }

    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not RequestRowData request) return null;
        var cell = Take<RequestCellViewRow>(mRow, "Asks" + request.DisplayName);
        cell.SetData(request, OnRowRefresh);
        return cell;
    }

    /// <summary>
    /// With shouldLoadData false, the senders and the button are updated but the rows stay as they
    /// are. This keeps the row of a request that has just been accepted on screen.
    /// </summary>
    void GetPendingFriendRequests(bool shouldLoadData)
    {
        if (shouldLoadData) ShowState(isLoading: data.Count == 0);
        VLRequestManager.Instance.FetchPendingRequestDetails(VLRequestType.FRIEND, (isSuccess, senders) =>
        {
            // The list may be gone by the time the answer comes.
            if (!this.IsAlive()) return;
            mPending = [.. senders.Values];
            ShowState(isLoading: false, hasFailed: !isSuccess);
            ShowOrHideAcceptAllBtn();
            if (shouldLoadData) LoadData(shouldResetScrollPos: true);
            // After a failure, the message about it is shown instead.
            if (!isSuccess) mEmpty.Active = false;
        });
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        foreach (var sender in mPending)
            if (VLRequestManager.Instance.GetFriendRequestSentFrom(sender.Player.PlayerId) is { } request)
                data.Add(new RequestRowData(request, sender.Player, sender.DescriptionList, sender.Player.PlayerGame));
        mEmpty.Active = data.Count == 0;
        // The argument is evaluated before the insertion, so the header doesn't count itself: five
        // requests give "5" and six entries.
        if (data.Count > 0) data.Insert(0, Header(data.Count));
        Reload(shouldResetScrollPos);
        GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke("friend_requests");
    }

    static HeaderData Header(int count) => new() { Header = ScriptLocalization.Format("REQUEST_COUNT", count) };

    // The row of an accepted request changes by itself.
    void OnRowRefresh(bool didAccept) => GetPendingFriendRequests(shouldLoadData: !didAccept);
    void OnNewRequestRecieved(VLRequest request) => GetPendingFriendRequests(shouldLoadData: true);
    void OnFriendRemoved(string removedFriendId, bool didUserInitiate) => GetPendingFriendRequests(shouldLoadData: true);

    /// <summary>Updates the number of open requests in the header.</summary>
    void OnFriendAdded(VLFriend addedFriend)
    {
        // Removed locally, so that the count is right without another fetch.
        mPending.RemoveAll(sender => sender.Player.PlayerId == addedFriend.playerId);
        ShowOrHideAcceptAllBtn();
        // An empty list has no header to update.
        if (data is not [HeaderData, ..]) return;
        // Counts the senders still pending, not the rows: after one of five requests is accepted,
        // the header says 4 while five rows remain. The cell is updated directly if it is
        // currently shown, which avoids a reload.
        data[0] = Header(mPending.Count);
        (m_scrollView.CellAt(0) as CellViewHeader)?.SetData(data[0]);
    }

    void OnAcceptAllBtnClicked()
    {
        // Loops over a copy, because accepting a request can lead to OnFriendAdded, which removes
        // the sender from mPending. Changing the list during the loop would throw.
        foreach (var sender in mPending.ToList())
        {
            string id = sender.Player.PlayerId;
            // Each sender is confirmed and accepted separately, so refusing to unblock one doesn't
            // hold up the others.
            QZUIManager.CheckAndShowUnblockUserConfirmation(id, mayGoOn =>
            {
                if (!mayGoOn) return;
                // Hidden as soon as one request is on its way, so that the same requests aren't
                // accepted twice. OnAnswer brings the button back if a request fails.
                if (this.IsAlive()) mAcceptAll.Node.Active = false;
                Friendship.Accept(id, Tarsel.Analytics.EventLocation.Friends_Tab, state => OnAnswer(id, state));
            });
        }
    }

    void OnAnswer(string senderId, PlayerAsFriendState state)
    {
        // Despite its name, the event is about one sender, whose row then shows that the request was accepted.
        if (state == PlayerAsFriendState.eFriend) QZ_GameEventHandler.Instance().TriggerOnAllFriendRequestAccepted(senderId);
        else if (this.IsAlive()) ShowOrHideAcceptAllBtn();
    }

    void ShowOrHideAcceptAllBtn() => mAcceptAll.Node.Active = mPending.Count > 0;
}
