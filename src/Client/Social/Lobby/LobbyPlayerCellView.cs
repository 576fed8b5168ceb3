/*
 * Maps the friendship with the row's participant to one of three icons and to what a tap does.
 * SetFriendButton stores the state that OnRowClicked reads later, so the icons and the action stay
 * in step. A tap passes the unblock check before SendRequest or AcceptRequest runs, and both
 * report back through OnAnswer. The row may show another player by the time a callback arrives, so
 * callbacks compare the id captured at the start with the current PlayerId.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Row for a participant in the lobby, with a button to send or accept a friend request.</summary>
public sealed class LobbyPlayerCellView : LobbyPersonCellView
{
    [Field] Node mSendRequestIcon = null!, m_requestSentIcon = null!, m_acceptRequestIcon = null!;

    PlayerAsFriendState mState;

    /// <summary>
    /// Subscribed only while the row is enabled. OnDisabled must remove the same method, or the
    /// handler would go on calling a disabled row.
    /// </summary>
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

    void SetFriendRequestBtnUI() => SetFriendButton(Friendship.StateWith(PlayerId));

    void SetFriendButton(PlayerAsFriendState state)
    {
        mState = state;
        mSendRequestIcon.Active = state == PlayerAsFriendState.eAddFriend;
        m_requestSentIcon.Active = state == PlayerAsFriendState.eRequestSent;
        m_acceptRequestIcon.Active = state == PlayerAsFriendState.eRequestRecieved;
        // Leaves the row tappable only in the two states that OnRowClicked handles.
        m_rowBtn.Enabled = mSendRequestIcon.Active || m_acceptRequestIcon.Active;
    }

    void WhenUnblocked(Action action)
    {
        string playerId = PlayerId;
        QZUIManager.CheckAndShowUnblockUserConfirmation(playerId, mayGoOn =>
        {
            if (mayGoOn && this.IsAlive() && playerId == PlayerId) action();
        });
    }

    void SendRequest()
    {
        string playerId = PlayerId;
        // Set before the answer comes, which also disables the row, so a second tap can't send the
        // request again meanwhile.
        SetFriendButton(PlayerAsFriendState.eRequestSent);
        Friendship.SendRequest(mCurrentUser!, EventLocation.Lobby_Screen, state => OnAnswer(playerId, state));
    }

    void AcceptRequest()
    {
        string playerId = PlayerId;
        Friendship.Accept(playerId, EventLocation.Lobby_Screen, state => OnAnswer(playerId, state));
    }

    /// <summary>Shows the result of a request, unless the row is about another player by now.</summary>
    void OnAnswer(string playerId, PlayerAsFriendState state)
    {
        if (this.IsAlive() && playerId == PlayerId) SetFriendButton(state);
    }
}
