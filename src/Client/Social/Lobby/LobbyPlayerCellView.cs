using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The row of a player of my lobby, whom I can ask to be my friend.</summary>
public sealed class LobbyPlayerCellView : LobbyPersonCellView
{
    [Field] Node mSendRequestIcon = null!, m_requestSentIcon = null!, m_acceptRequestIcon = null!;

    PlayerAsFriendState mState;

    static VLRequestManager Requests => VLRequestManager.Instance;

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnSendOfFriendRequest += OnSendOfFriendRequest;
    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnSendOfFriendRequest -= OnSendOfFriendRequest;

    protected override void SetRowUI() => SetFriendRequestBtnUI();

    protected override void OnRowClicked()
    {
        if (mState == PlayerAsFriendState.eAddFriend) QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mSendRequestIcon, AudioClipHandler.ClickDefault, () => WhenUnblocked(SendRequest));
        else if (mState == PlayerAsFriendState.eRequestRecieved)
        {
            QZ_SoundManager.Instance.PlayButtonClickClip();
            WhenUnblocked(AcceptRequest);
        }
    }

    void OnSendOfFriendRequest(string playerId)
    {
        if (playerId == PlayerId || playerId == mCurrentPlayer?.Id) SetFriendRequestBtnUI();
    }

    void SetFriendRequestBtnUI() => SetFriendButton(
        mCurrentPlayer.IsMe() || VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, PlayerId) ? PlayerAsFriendState.eFriend
        : Requests.HasRecievedFriendRequestFrom(PlayerId) ? PlayerAsFriendState.eRequestRecieved
        : Requests.IsFriendRequestAlreadySentTo(PlayerId) ? PlayerAsFriendState.eRequestSent
        : PlayerAsFriendState.eAddFriend);

    void SetFriendButton(PlayerAsFriendState state)
    {
        mState = state;
        mSendRequestIcon.Active = state == PlayerAsFriendState.eAddFriend;
        m_requestSentIcon.Active = state == PlayerAsFriendState.eRequestSent;
        m_acceptRequestIcon.Active = state == PlayerAsFriendState.eRequestRecieved;
        m_rowBtn.Enabled = mSendRequestIcon.Active || m_acceptRequestIcon.Active;
    }

    void WhenUnblocked(Action action) => QZUIManager.CheckAndShowUnblockUserConfirmation(PlayerId, mayGoOn =>
    {
        if (mayGoOn && this.IsAlive()) action();
    });

    void SendRequest()
    {
        string asked = PlayerId;
        SetFriendButton(PlayerAsFriendState.eRequestSent);
        VLSDKManager.Instance.SendRequest(VLRequestType.FRIEND, mCurrentUser!, "", answer => OnAnswer(asked, answer.IsSuccess, RequestAction.Sent, PlayerAsFriendState.eRequestSent));
    }

    void AcceptRequest()
    {
        string asked = PlayerId;
        if (Requests.GetFriendRequestSentFrom(asked) is not { data: { } request }) return;
        VLSDKManager.Instance.AcceptRequest(VLConstants.ClientGameId, request.signature, VLRequestType.FRIEND, VLSDKManager.PlayerId,
            answer => OnAnswer(asked, answer.IsSuccess, RequestAction.Accepted, PlayerAsFriendState.eFriend));
    }

    /// <summary>What failed can be tried again.</summary>
    void OnAnswer(string asked, bool isSuccess, RequestAction action, PlayerAsFriendState state)
    {
        if (isSuccess) QZGameAnalyticsDataHandler.LogFriendInvite(action, asked, EventLocation.Lobby_Screen);
        if (!this.IsAlive() || asked != PlayerId) return;
        if (isSuccess) SetFriendButton(state);
        else SetFriendRequestBtnUI();
    }
}
