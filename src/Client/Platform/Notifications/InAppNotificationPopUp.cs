using QZ.UI.Friends;
using Tarsel.Analytics;

namespace Client;

/// <summary>A banner with a notification, which slides in from the top and closes by itself after some time. Requests can be accepted on it.</summary>
public sealed class InAppNotificationPopUp : Component
{
    /// <summary>Vertical position of the banner while it is visible, and while it is hidden above the screen.</summary>
    const float mInitailPos = 0, mFinalPosition = 500;

    /// <summary>Seconds for which the banner is visible, and in which it slides in or out.</summary>
    const float mClosePopUpDuration = 8, kSlideTime = 0.4f;

    /// <summary>Space to the right of the message: before the buttons, and before the edge of a banner without buttons.</summary>
    const float kButtonGap = 14, kEdgeGap = 28;

    const int kMaxMessageLength = 120;

    [Field] Label m_notificationMsg = null!;
    [Field] Button m_notificationBtn = null!;
    [Field] Image m_playerAvatar = null!;
    [Field] Node m_BtnHolder = null!;
    [Field] Button m_PositiveBtn = null!, m_NegativeBtn = null!;
    [Field] QuietPlace mPlace = null!;

    readonly PlayerOwned<InAppNotificationDetail> mShown = new();
    VLRequest? mInvitation;
    bool mIsLeaving;

    InAppNotificationDetail mNotificationDetail { get => mShown.Value; set => mShown.Value = value; }

    protected override void OnCreated()
    {
        m_notificationBtn.Tapped += OnBannerTapped;
        m_PositiveBtn.Tapped += OnAccepted;
        m_NegativeBtn.Tapped += CloseNotification;
    }

    public void ShowNotification(InAppNotificationDetail details)
    {
        mNotificationDetail = details;
        mIsLeaving = false;
        Node.Active = true;
        mPlace.MoveToBestPosition();
        ShowMessage(details.Message, details.IsRequest);
        mInvitation = null;
        FollowRoom();
        var look = GameManager.GetInstance().HeroInRoom(details.SenderId)?.HeroAvatar ?? details.Avatar?.GetHeroAvatar();
        IconManager.Instance.SetHeroIcon(m_playerAvatar, look?.Image ?? "", isProfile: true);
        m_notificationBtn.Rect.Position = m_notificationBtn.Rect.Position with { Y = mFinalPosition };
        // The notification before this one may have scheduled its closing.
        Unschedule(CloseNotification);
        SlideTo(mInitailPos).With(Ease.OutBack);
        SecondPress.Ignore(Node, kSlideTime).Forget();
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    public void CloseNotification()
    {
        if (!Node.Active) return;
        mIsLeaving = true;
        Unschedule(CloseNotification);
        SlideTo(mFinalPosition).With(Ease.InQuad).OnEnd(OnGone);
    }

    /// <summary>
    /// Closes the banner of an invitation that is no longer open. Postpones the notification if the player must first be done with the screen in front. Does
    /// nothing while the player's response is being sent.
    /// </summary>
    protected override void OnFrame()
    {
        bool isResponding = mNotificationDetail.IsRequest && !m_BtnHolder.Active;
        if (mIsLeaving || isResponding) return;
        if (mNotificationDetail.NotificationType == InAppNotificationType.eMatchRequest && !InAppNotificationHandler.IsOpen(mNotificationDetail))
        {
            CloseNotification();
            return;
        }
        FollowRoom();
        if (!InAppNotificationHandler.MustBannersWait) return;
        InAppNotificationHandler.Instance.Postpone(mNotificationDetail);
        CloseNotification();
    }

    /// <summary>Adds the mode of the room to the text of an invitation, and updates the text when the mode has changed.</summary>
    void FollowRoom()
    {
        if (mNotificationDetail.NotificationType != InAppNotificationType.eMatchRequest) return;
        var request = VLRequestManager.Instance.GetRequest(VLRequestType.MATCH, mNotificationDetail.Signature);
        if (request is null || request == mInvitation) return;
        mInvitation = request;
        ShowMessage($"{InAppNotificationHandler.GetModeNameForGameRequest(request)}\n{mNotificationDetail.Message}", canAnswer: true);
    }

    void ShowMessage(string text, bool canAnswer)
    {
        m_BtnHolder.Active = canAnswer;
        float spaceOnRight = canAnswer ? m_BtnHolder.Rect!.Size.X + kButtonGap : kEdgeGap;
        m_notificationMsg.Rect.OffsetMax = m_notificationMsg.Rect.OffsetMax with { X = -spaceOnRight };
        string message = Util.Cut(text, kMaxMessageLength);
        // A message that is a term is shown as its text.
        m_notificationMsg.Text = Label.Escape((Texts.Find(message) ?? message).ToUpperInvariant());
    }

    /// <summary>
    /// Called when the player taps the banner. In the menus, opens the screen that belongs to the notification, if there is one. Otherwise, closes the banner
    /// unless it shows a request.
    /// </summary>
    void OnBannerTapped()
    {
        var type = mNotificationDetail.NotificationType;
        bool hasScreen = type != InAppNotificationType.eChat && mNotificationDetail.SenderId != "";
        if (!hasScreen || GameManager.GetInstance().gameState != SubState.None)
        {
            if (!mNotificationDetail.IsRequest) CloseNotification();
            return;
        }
        if (type == InAppNotificationType.eMatchRequest)
        {
            // The player can chat only with friends. For other senders the chat screen would only cover the banner.
            if (VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, mNotificationDetail.SenderId))
                QZPopUpManager.Instance?.ShowChatScreen(deeplinkData: null, ChatScreenTab.Friends, mNotificationDetail.SenderId);
            return;
        }
        CloseNotification();
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        QZPopUpManager.Instance?.HideChatPopup();
        FriendScreenView.Open(atRequests: type == InAppNotificationType.eFriendRequestRecived);
    }

    void OnAccepted()
    {
        InAppNotificationDetail request = mNotificationDetail;
        m_BtnHolder.Active = false;
        if (request.NotificationType == InAppNotificationType.eMatchRequest)
        {
            AcceptInvitation(request);
            return;
        }
        QZUIManager.CheckAndShowUnblockUserConfirmation(request.SenderId, mayGoOn =>
        {
            if (mayGoOn) Friendship.Accept(request.SenderId, EventLocation.InApp_Notification, state => ShowOutcome(request, state));
            else ShowOutcome(request, PlayerAsFriendState.eRequestRecieved);
        });
    }

    /// <summary>
    /// Shows the outcome of an attempt to accept a friend request: that the sender is a friend now, or the buttons again if the request is still open. Closes
    /// the banner if the request no longer exists.
    /// </summary>
    void ShowOutcome(InAppNotificationDetail request, PlayerAsFriendState state)
    {
        if (request != mNotificationDetail || !Node.Active) return;
        if (state != PlayerAsFriendState.eFriend)
        {
            m_BtnHolder.Active = state == PlayerAsFriendState.eRequestRecieved;
            if (!m_BtnHolder.Active) CloseNotification();
            return;
        }
        mNotificationDetail = request with { NotificationType = InAppNotificationType.eFriendRequestResponse };
        string name = VLRequestManager.Instance.GetSenderDetailsFor(request.SenderId, VLRequestType.FRIEND).DisplayName;
        ShowMessage(ScriptLocalization.Format("IS_YOUR_FRIEND", name), canAnswer: false);
    }

    void AcceptInvitation(InAppNotificationDetail request)
    {
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        CloseNotification();
        InAppNotificationHandler.AcceptRequest(request.SenderId, accepted =>
        {
            if (accepted == null) return;
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Inbox);
            InAppNotificationHandler.JoinLobbyViaDeeplinkJson(accepted.data.dataAsJson, request.SenderId);
        });
    }

    /// <summary>Slides the banner in or out.</summary>
    Tween SlideTo(float height)
    {
        Tween.StopAll(m_notificationBtn.Node);
        return m_notificationBtn.Rect.SlideTo(x: null, height, kSlideTime);
    }

    void OnGone()
    {
        Node.Active = false;
        // Despite its name, the event is also raised with true when a banner has closed.
        QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
    }
}
