/*
 * Drives the report, block, add and remove buttons for the player passed to Init. A tap goes
 * through an internet check, and for blocking or adding through a possible confirmation, before
 * the block or friendship call whose callback ends in OnDone. SetButtons derives the look of the
 * buttons afresh from the current block and friendship state, so it can run at any time after a
 * change. mIsBusy locks the add and remove buttons while a friendship call is running.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Buttons to report or block another player, and to add or remove them as a friend.</summary>
public sealed class QZPlayerProfileActionButtonsRow : BaseCellView
{
    [Field] Button m_reportBtn = null!, m_blockBtn = null!, m_addFriendBtn = null!, m_removeFriendBtn = null!;
    [Field] Sprite m_requestSendState = null!, m_requestReceivedState = null!;

    IPlayerProfileInfo? mIncomingInfo;
    /// <summary>
    /// True from the start of a friend request, acceptance or removal until OnDone. Init clears it
    /// too.
    /// </summary>
    bool mIsBusy;

    VLUser? User => mIncomingInfo?.UserInfo;
    /// <summary>
    /// Empty while there is no profile or no user in it. SetButtons then hides both the add and the
    /// remove button.
    /// </summary>
    string PlayerId => User?.playerId ?? "";

    protected override void OnCreated()
    {
        m_reportBtn.Tapped += OnReportBtnClicked;
        m_blockBtn.Tapped += OnBlockBtnClicked;
        m_addFriendBtn.Tapped += OnAddFriendBtnClicked;
        m_removeFriendBtn.Tapped += OnRemoveFriendBtnTapped;
    }

    /// <summary>
    /// Each subscription here needs its counterpart in OnDisabled, or the publisher would go on
    /// calling a disabled row, and enabling it again would subscribe it twice.
    /// </summary>
    protected override void OnEnabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
    }

    protected override void OnDisabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
    }

    public void Init(IPlayerProfileInfo info)
    {
        mIncomingInfo = info;
        mIsBusy = false;
        SetButtons();
    }

    void SetButtons()
    {
        m_blockBtn.Term = VLSDKManager.Instance.IsUserBlocked(PlayerId) ? "UNBLOCK" : "BLOCK";
        PlayerAsFriendState state = Friendship.StateWith(PlayerId);
        bool isOtherPlayer = PlayerId != "" && state != PlayerAsFriendState.eMe;
        bool isRequestSent = state == PlayerAsFriendState.eRequestSent;
        // The remove button is also shown, but disabled, to say that a friend request was sent.
        bool needsRemoveButton = isRequestSent || state == PlayerAsFriendState.eFriend;
        // Add and remove exclude each other, and both are hidden for the player themselves. For
        // example, eFriend gives an enabled REMOVE FRIEND, and eRequestRecieved gives the add
        // button with the term ACCEPT.
        m_removeFriendBtn.Node.Active = isOtherPlayer && needsRemoveButton;
        m_removeFriendBtn.Interactable = !isRequestSent && !mIsBusy;
        m_removeFriendBtn.Term = isRequestSent ? "FRIEND REQUEST SENT" : "REMOVE FRIEND";
        m_removeFriendBtn.Style = isRequestSent ? "off" : "danger";
        m_addFriendBtn.Node.Active = isOtherPlayer && !needsRemoveButton;
        m_addFriendBtn.Interactable = !mIsBusy;
        bool isRequestReceived = state == PlayerAsFriendState.eRequestRecieved;
        m_addFriendBtn.Term = isRequestReceived ? "ACCEPT" : "ADD FRIEND";
        m_addFriendBtn.Icon = isRequestReceived ? m_requestReceivedState : m_requestSendState;
    }

    void OnReportBtnClicked()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert() && User is { } user) QZPopUpManager.Instance?.ShowPlayerReport(user.playerId, user.displayName);
    }

    void OnBlockBtnClicked()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert() || User is not { } user) return;
        if (VLSDKManager.Instance.IsUserBlocked(user.playerId))
        {
            // The answer is ignored, because SetButtons reads the block state again and so fits
            // either outcome.
            QZUIManager.CheckAndShowUnblockUserConfirmation(user.playerId, _ => OnDone());
            return;
        }
        bool isFriend = Friendship.StateWith(user.playerId) == PlayerAsFriendState.eFriend;
        string question = isFriend ? "CONFIRM_BLOCK_FRIEND" : "CONFIRM_BLOCK_USER";
        // CANCEL is the positive button here. The alert highlights CONFIRM nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get(question),
            onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: QZ_UI_Screen_Strings.CANCEL,
            onClickOfNegBtn: () => Block(user), negBtnText: QZ_UI_Screen_Strings.CONFIRM);
    }

    void Block(VLUser user) => VLSDKManager.Instance.BlockUser(VLConstants.ClientGameId, user, (isDone, _, _) => OnBlocked(isDone));

    void OnAddFriendBtnClicked()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert() || User is not { } user) return;
        // The friend request starts only if the callback receives true. The user was captured
        // before the question, so a later Init can't redirect the request to another player.
        QZUIManager.CheckAndShowUnblockUserConfirmation(user.playerId, mayGoOn =>
        {
            if (mayGoOn) AddFriend(user);
        });
    }

    void AddFriend(VLUser user)
    {
        mIsBusy = true;
        SetButtons();
        // If this player has already sent a request, that one is accepted and no new one is sent.
        if (Friendship.StateWith(user.playerId) == PlayerAsFriendState.eRequestRecieved)
        {
            Friendship.Accept(user.playerId, EventLocation.Player_Profile_Screen, _ => OnDone());
            return;
        }
        Friendship.SendRequest(user, EventLocation.Player_Profile_Screen, state =>
        {
            // Listeners hear of the request only if it ended in eRequestSent. OnDone runs for any
            // resulting state, so the buttons are unlocked after a failure as well.
            if (state == PlayerAsFriendState.eRequestSent) QZ_GameEventHandler.Instance().OnSendOfFriendRequest?.Invoke(user.playerId);
            OnDone();
        });
    }

    void OnRemoveFriendBtnTapped()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // Set before the call starts, so that the check above turns a second tap away and
        // SetButtons disables the button.
        mIsBusy = true;
        SetButtons();
        Friendship.End(PlayerId, OnDone);
    }

    void OnBlocked(bool isDone)
    {
        if (!isDone) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        OnDone();
    }

    void OnDone()
    {
        mIsBusy = false;
        // The answer can arrive after the row is gone, so the buttons are touched only while it is
        // alive.
        if (this.IsAlive()) SetButtons();
    }

    void OnNewRequestRecieved(VLRequest request)
    {
        // The shown player is the sender of a new request, but the receiver of one that gets a
        // response. That is why the two handlers compare different ids.
        if (request.data.senderId == PlayerId) SetButtons();
    }

    void OnRequestResponseReceived(VLRequest request, bool didAccept)
    {
        // The request is removed right after this event.
        if (request.ReceiverId == PlayerId) Schedule(SetButtons, after: 0);
    }

    /// <summary>
    /// Not filtered by player: a change to somebody else's friendship just sets the same button
    /// state again.
    /// </summary>
    void OnFriendAdded(VLFriend friend) => SetButtons();
    void OnFriendRemoved(string friendId, bool didUserInitiate) => SetButtons();
}
