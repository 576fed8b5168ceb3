using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace QZ.UI.Friends;

/// <summary>Row for a friend request. After the request is accepted, the row shows the new friend's status.</summary>
public sealed class RequestCellViewRow : FriendBaseCellViewRow
{
    [Field] Node mAnswer = null!;
    [Field] Button mAccept = null!, mDecline = null!;
    [Field] Node mPuff = null!;

    RequestRowData? mRequest;
    Action<bool>? mRefresh;

    protected override void OnCreated()
    {
        base.OnCreated();
        mAccept.Tapped += OnAcceptReqBtnTap;
        mDecline.Tapped += OnDeclineReqBtnTap;
    }

    protected override void OnEnabled()
    {
        GameActionManager.FriendActions.OnFriendAdded += ShowInviteChatInfo;
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
        QZ_GameEventHandler.Instance().OnAllFriendRequestAccepted += ShowFriendRequestAcceptedState;
    }

    protected override void OnDisabled()
    {
        GameActionManager.FriendActions.OnFriendAdded -= ShowInviteChatInfo;
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;
        QZ_GameEventHandler.Instance().OnAllFriendRequestAccepted -= ShowFriendRequestAcceptedState;
    }

    /// <param name="refresh">Called when the request is answered or no longer exists, with true if the row shows the sender as a friend now.</param>
    public void SetData(RequestRowData request, Action<bool> refresh)
    {
        mRequest = request;
        mRefresh = refresh;
        playerGame = request.GameDetails;
        SetData(request, request.FriendId);
        SetInfoButton(false);
        string age = GetRequestSentTimeAndSetNewBadge(request.RequestTimeStamp);
        SetRequestRowDetails(request.DisplayName, request.Avatar, GetRowDesc(age));
        // The first description contains the friends in common.
        int mutualFriendCount = request.PlayerDescriptions is [{ MutualFriendList: { } mutual }, ..] ? mutual.Count : 0;
        ShowMutualFriendContext(mutualFriendCount);
        bool isFriend = KnownFriend != null;
        // Hides the buttons first if the sender is a friend already. The welcome effect is only played while they are visible.
        ShowAcceptRejectRowButtons(!isFriend);
        if (isFriend) ShowFriendRequestAcceptedState(mPlayerId);
    }

    /// <param name="age">Time since the request was sent; empty if unknown.</param>
    static string GetRowDesc(string age) => age != "" ? Dark(age + ScriptLocalization.Get("AGO")) : "";

    string GetRequestSentTimeAndSetNewBadge(long sendTimeStamp)
    {
        if (sendTimeStamp < 1)
        {
            SetNewBadge(false);
            return "";
        }
        var age = TimeSpan.FromSeconds(Math.Max(1, VLSDKManager.ServerTimestamp - sendTimeStamp));
        SetNewBadge(age.TotalDays < 1);
        return Util.GetShortTimeDurationString(age);
    }

    void ShowAcceptRejectRowButtons(bool show)
    {
        mAnswer.Active = show;
        if (show) HideFriendActionBtns();
    }

    void ShowFriendRequestAcceptedState(string friendId)
    {
        if (friendId != mPlayerId || mRequest == null) return;
        if (mAnswer.Active)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Player_Joined");
            // Plays the effect from its beginning.
            mPuff.Active = false;
            mPuff.Active = true;
        }
        ShowAcceptRejectRowButtons(false);
        SetRowDesc(Dark(Label.Escape(ScriptLocalization.Format("IS_YOUR_FRIEND", mRequest.DisplayName))));
        SetNewBadge(false);
        ShowMutualFriendContext(mutualFriendCount: 0);
        ShowFriendDetailsOnTheRow();
    }

    void ShowFriendDetailsOnTheRow()
    {
        OnlineStatus status = KnownFriend?.CurrOnlineStatus ?? OnlineStatus.Offline;
        ShowButtonsBasedOnOnlineState(status);
        ShowFigure(isFriend: true, status);
        ShowOnlineStatusIndicator(status, KnownFriend?.LastSignInTime ?? 0);
    }

    void OnAcceptReqBtnTap()
    {
        string playerId = mPlayerId;
        QZUIManager.CheckAndShowUnblockUserConfirmation(playerId, mayGoOn =>
        {
            if (mayGoOn) Accept(playerId);
        });
    }

    void Accept(string playerId) => Friendship.Accept(playerId, EventLocation.Friends_Tab, state =>
    {
        // A request that is still open can be answered again.
        if (state == PlayerAsFriendState.eRequestRecieved || !this.IsAlive()) return;
        bool isFriend = state == PlayerAsFriendState.eFriend;
        if (isFriend) ShowFriendRequestAcceptedState(playerId);
        mRefresh?.Invoke(isFriend);
    });

    void OnDeclineReqBtnTap() => Friendship.Decline(mPlayerId, isDone =>
    {
        if (isDone && this.IsAlive()) mRefresh?.Invoke(false);
    });

    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg)
    {
        if (userId == mPlayerId && !mAnswer.Active) ShowFriendDetailsOnTheRow();
    }

    /// <summary>Called when the player has a new friend, who may be the sender of this request.</summary>
    void ShowInviteChatInfo(VLFriend addedFriend) => ShowFriendRequestAcceptedState(addedFriend.playerId);

    static string Dark(string words) => $"<color=#273559>{words}</color>";
}
