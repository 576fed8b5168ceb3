using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The row of a player of my lobby, whom I can ask to be my friend.</summary>
public sealed class LobbyPlayerCellView : LobbyPersonCellView
{
    [Field] Node mSendRequestIcon = null!, m_requestSentIcon = null!, m_acceptRequestIcon = null!;

    PlayerAsFriendState mState;

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnSendOfFriendRequest += OnSendOfFriendRequest;
    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnSendOfFriendRequest -= OnSendOfFriendRequest;

    protected override void SetRowUI() => SetFriendRequestBtnUI();

    protected override void OnRowClicked()
    {
        if (mState == PlayerAsFriendState.eAddFriend)
            QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mSendRequestIcon, AudioClipHandler.ClickDefault, () => WhenUnblocked(SendRequest));
        else if (mState == PlayerAsFriendState.eRequestRecieved)
        {
            QZ_SoundManager.Instance.PlayButtonClickClip();
            WhenUnblocked(AcceptRequest);
        }
    }

    void OnSendOfFriendRequest(string playerId)
    {
        if (playerId == PlayerId) SetFriendRequestBtnUI();
    }

    void SetFriendRequestBtnUI() => SetFriendButton(Friendship.With(PlayerId));

    void SetFriendButton(PlayerAsFriendState state)
    {
        mState = state;
        mSendRequestIcon.Active = state == PlayerAsFriendState.eAddFriend;
        m_requestSentIcon.Active = state == PlayerAsFriendState.eRequestSent;
        m_acceptRequestIcon.Active = state == PlayerAsFriendState.eRequestRecieved;
        m_rowBtn.Enabled = mSendRequestIcon.Active || m_acceptRequestIcon.Active;
    }

    void WhenUnblocked(Action action)
    {
        string asked = PlayerId;
        QZUIManager.CheckAndShowUnblockUserConfirmation(asked, mayGoOn =>
        {
            if (mayGoOn && this.IsAlive() && asked == PlayerId) action();
        });
    }

    void SendRequest()
    {
        string asked = PlayerId;
        SetFriendButton(PlayerAsFriendState.eRequestSent);
        Friendship.Ask(mCurrentUser!, EventLocation.Lobby_Screen, state => OnAnswer(asked, state));
    }

    void AcceptRequest()
    {
        string asked = PlayerId;
        Friendship.Accept(asked, EventLocation.Lobby_Screen, state => OnAnswer(asked, state));
    }

    /// <summary>The row may show somebody else by now.</summary>
    void OnAnswer(string asked, PlayerAsFriendState state)
    {
        if (this.IsAlive() && asked == PlayerId) SetFriendButton(state);
    }
}
