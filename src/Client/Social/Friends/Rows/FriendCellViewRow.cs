/*
 * Shows one player either as a friend, with status, poke and lobby buttons, or as someone to add,
 * with buttons to send, accept or decline a request. SetData stores the row and SetRowUI draws it;
 * events about status, friend data and sent requests draw it again if they concern the player
 * shown. Taps go through Friendship, whose answers arrive later. Answers that redraw the row first
 * check that it still exists and shows the same player.
 */
using Client;
using Tarsel.Analytics;

namespace QZ.UI.Friends;

/// <summary>Row for a friend, or for another player who can become one.</summary>
public sealed class FriendCellViewRow : FriendBaseCellViewRow
{
    [Field] Button friendRequestBtn = null!;
    [Field] Button m_RequestSentBtn = null!;
    [Field] Node m_acceptRequestBtnHolder = null!;
    [Field] Button m_acceptRequestBtn = null!;
    [Field] Button m_declineRequestBtn = null!;

    FriendListRowData? rowData;
    SelectedDelegate? onRowRefresh;
    /// <summary>
    /// True from the moment a request is sent until its answer. SetData resets it, since the cell
    /// may have been sending to the player it showed before.
    /// </summary>
    bool mIsSending;

    protected override void OnCreated()
    {
        // Connects the poke, lobby, info and picture buttons, which would not react without it.
        base.OnCreated();
        friendRequestBtn.Tapped += OnSendFriendRequestBtnTap;
        m_acceptRequestBtn.Tapped += OnAcceptRequestBtnClicked;
        m_declineRequestBtn.Tapped += OnDeclineRequestBtnClicked;
    }

    protected override void OnEnabled()
    {
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
        GameActionManager.FriendActions.OnFriendUpdated += OnFriendUpdated;
        QZ_GameEventHandler.Instance().OnSendOfFriendRequest += OnSendOfFriendRequest;
    }

    protected override void OnDisabled()
    {
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;
        GameActionManager.FriendActions.OnFriendUpdated -= OnFriendUpdated;
        QZ_GameEventHandler.Instance().OnSendOfFriendRequest -= OnSendOfFriendRequest;
    }

    public void SetData(FriendListRowData friendListRowData, SelectedDelegate rowRefresh)
    {
        rowData = friendListRowData;
        onRowRefresh = rowRefresh;
        mIsSending = false;
        // For players who were found by a search, only the row has the details.
        playerGame = friendListRowData.Friend.gameDetails ?? friendListRowData.GameDetails;
        // Sets mPlayerId, which SetRowUI needs to look up requests and the friend, so it must come
        // first.
        base.SetData(friendListRowData, friendListRowData.FriendId);
        SetRowUI(friendListRowData.IsFriend);
    }

    void SetRowUI(bool isFriend)
    {
        if (rowData is not { Friend: { } friend }) return;
        // Hidden in both cases; only SetFriendRequestBtnUI turns it on again, for a player who has
        // sent a request.
        m_acceptRequestBtnHolder.Active = false;
        SetRowDetails(friend.displayName, friend.shortId, rowData.Avatar, isFriend, friend.CurrOnlineStatus, rowData.LastSeenTimeStamp);
        if (isFriend)
        {
            friendRequestBtn.Node.Active = m_RequestSentBtn.Node.Active = false;
            ShowButtonsBasedOnOnlineState(friend.CurrOnlineStatus);
        }
        else
        {
            SetFriendRequestBtnUI();
        }
        ShowMutualFriendDetail(isFriend);
    }

    /// <summary>
    /// With no request, only the add button shows. A received request shows the answer buttons and
    /// hides the add button, and the request manager is then not asked about a sent one. While
    /// sending, the sent button is visible with its own label.
    /// </summary>
    void SetFriendRequestBtnUI()
    {
        HideFriendActionBtns();
        bool isReceived = VLRequestManager.Instance.HasRecievedFriendRequestFrom(mPlayerId);
        bool isSent = mIsSending || (!isReceived && VLRequestManager.Instance.IsFriendRequestAlreadySentTo(mPlayerId));
        m_acceptRequestBtnHolder.Active = isReceived;
        friendRequestBtn.Node.Active = !isSent && !isReceived;
        m_RequestSentBtn.Node.Active = isSent;
        m_RequestSentBtn.Term = mIsSending ? "SENDING_REQUEST" : "REQUESTED";
    }

    void ShowMutualFriendDetail(bool isFriend)
    {
        // Clears the count of the player shown before, because friends and players without a
        // description return on the next line.
        ShowMutualFriendContext(mutualFriendCount: 0);
        if (isFriend || rowData?.PlayerDescription is not { } description) return;
        // The description contains the mutual friends, so the callback runs at once, while the row still shows this player.
        VLRequestManager.Instance.GetMutualFriendsAndGamesPlayedContext(mPlayerId, description, (mutual, _) => ShowMutualFriendContext(mutual?.Count ?? 0));
    }

    void OnSendFriendRequestBtnTap() => WhenUnblocked(SendFriendRequest);

    void SendFriendRequest(string playerId)
    {
        mIsSending = true;
        SetFriendRequestBtnUI();
        Friendship.SendRequest(rowData!.Friend, EventLocation.Friends_Tab, _ =>
        {
            // If the row shows another player by now, SetData has already reset mIsSending, and
            // changing it here could disturb that player's request. Otherwise the buttons follow
            // the request manager, not the answer, so the add button can return after a failure.
            if (!this.IsAlive() || playerId != mPlayerId) return;
            mIsSending = false;
            SetFriendRequestBtnUI();
        });
    }

    void OnAcceptRequestBtnClicked() => WhenUnblocked(AcceptFriendRequest);

    /// <summary>
    /// The state in the answer decides how the row is drawn, not rowData.IsFriend. A failed answer
    /// that leaves the request open brings the accept and decline buttons back.
    /// </summary>
    void AcceptFriendRequest(string playerId) => Friendship.Accept(playerId, EventLocation.Friends_Tab, state =>
    {
        if (this.IsAlive() && playerId == mPlayerId) SetRowUI(isFriend: state == PlayerAsFriendState.eFriend);
    });

    void OnDeclineRequestBtnClicked() => Friendship.Decline(mPlayerId, isDone =>
    {
        // isDone is also true if the request was already gone, so the row is refreshed then too.
        // After a failure it stays as it is.
        if (isDone && this.IsAlive()) RaiseRowRefresh();
    });

    void RaiseRowRefresh() => onRowRefresh?.Invoke(this);

    void WhenUnblocked(Action<string> action)
    {
        // The id is read before the question is shown, and the action runs only if the row still
        // shows that player after the answer.
        string playerId = mPlayerId;
        QZUIManager.CheckAndShowUnblockUserConfirmation(playerId, mayGoOn =>
        {
            if (mayGoOn && this.IsAlive() && playerId == mPlayerId) action(playerId);
        });
    }

    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg)
    {
        if (userId != mPlayerId || rowData == null) return;
        // Stored in the row's friend because SetRowUI reads the status from there.
        rowData.Friend.SetOnlineStatus(status, statusMsg);
        SetRowUI(rowData.IsFriend);
    }

    void OnFriendUpdated(VLFriend friend)
    {
        if (friend.playerId != mPlayerId || rowData == null) return;
        // Must come before SetRowUI, which passes the row's avatar on to the picture and the room.
        rowData.SetAvatar(friend.gameDetails);
        SetRowUI(rowData.IsFriend);
    }

    void OnSendOfFriendRequest(string playerId)
    {
        // Friends have no request buttons to update. If this row is still waiting for its own
        // request, mIsSending keeps the sending label in place.
        if (playerId == mPlayerId && rowData is { IsFriend: false }) SetFriendRequestBtnUI();
    }
}
