using QZ.UI.Friends;
using Tarsel.Analytics;

namespace Client;

/// <summary>A banner that slides in from the top with one piece of news. A request can be answered on it; it leaves by itself.</summary>
public sealed class InAppNotificationPopUp : Component
{
    const float mInitailPos = 0, mFinalPosition = 500, mClosePopUpDuration = 8, kSlideTime = 0.4f, kBesideButtons = 14;
    const int kLongestMessage = 120;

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
        mPlace.Take();
        Say(details.Message, details.IsRequest);
        mInvitation = null;
        FollowRoom();
        var look = GameManager.GetInstance().HeroInRoom(details.SenderId)?.HeroAvatar ?? details.Avatar?.GetHeroAvatar();
        IconManager.Instance.SetHeroIcon(m_playerAvatar, look?.Image ?? "", isProfile: true);
        m_notificationBtn.Rect.Position = m_notificationBtn.Rect.Position with { Y = mFinalPosition };
        SlideTo(mInitailPos).With(Ease.OutBack);
        SecondPress.Ignore(Node, kSlideTime).Forget();
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    public void CloseNotification()
    {
        if (!Node.Active) return;
        mIsLeaving = true;
        SlideTo(mFinalPosition).With(Ease.InQuad).OnEnd(OnGone);
    }

    /// <summary>What opens now has something to tell: this waits, unless the player is answering it. An invitation that is taken back goes.</summary>
    protected override void OnFrame()
    {
        if (mIsLeaving || mNotificationDetail.IsRequest && !m_BtnHolder.Active) return;
        if (mNotificationDetail.NotificationType == InAppNotificationType.eMatchRequest && !InAppNotificationHandler.IsOpen(mNotificationDetail))
        {
            CloseNotification();
            return;
        }
        FollowRoom();
        if (!InAppNotificationHandler.IsQuietWanted) return;
        InAppNotificationHandler.Instance.Postpone(mNotificationDetail);
        CloseNotification();
    }

    /// <summary>An invitation also says what its room plays, which may have changed since it came.</summary>
    void FollowRoom()
    {
        if (mNotificationDetail is not { NotificationType: InAppNotificationType.eMatchRequest, Signature: var signature, Message: var words }
            || VLRequestManager.Instance.GetRequest(VLRequestType.MATCH, signature) is not { } asked || asked == mInvitation)
            return;
        mInvitation = asked;
        Say($"{InAppNotificationHandler.GetModeNameForGameRequest(asked)}\n{words}", true);
    }

    void Say(string words, bool canAnswer)
    {
        m_BtnHolder.Active = canAnswer;
        m_notificationMsg.Rect.OffsetMax = m_notificationMsg.Rect.OffsetMax with { X = canAnswer ? -m_BtnHolder.Rect!.Size.X - kBesideButtons : -28 };
        string message = Util.Cut(words, kLongestMessage);
        m_notificationMsg.Text = Label.Escape((Texts.Find(message) ?? message).ToUpperInvariant());
    }

    /// <summary>At home it leads to whoever sent it. Elsewhere news is put away, but beside its buttons nobody answers a request.</summary>
    void OnBannerTapped()
    {
        var type = mNotificationDetail.NotificationType;
        if (GameManager.GetInstance().gameState != SubState.None || mNotificationDetail.SenderId == "" || type == InAppNotificationType.eChat)
        {
            if (!mNotificationDetail.IsRequest) CloseNotification();
            return;
        }
        if (type == InAppNotificationType.eMatchRequest)
        {
            // others than friends have no talk there, and it would take the banner's place
            if (VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, mNotificationDetail.SenderId))
                QZPopUpManager.Instance?.ShowChatScreen(null, ChatScreenTab.Friends, mNotificationDetail.SenderId);
            return;
        }
        CloseNotification();
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        QZPopUpManager.Instance?.HideChatPopup();
        FriendScreenView.Open(atRequests: type == InAppNotificationType.eFriendRequestRecived);
    }

    void OnAccepted()
    {
        InAppNotificationDetail asked = mNotificationDetail;
        m_BtnHolder.Active = false;
        if (asked.NotificationType == InAppNotificationType.eMatchRequest) Follow(asked);
        else QZUIManager.CheckAndShowUnblockUserConfirmation(asked.SenderId, mayGoOn =>
        {
            if (mayGoOn) Friendship.Accept(asked.SenderId, EventLocation.InApp_Notification, state => OnFriendAccepted(asked, state));
            else OnFriendAccepted(asked, PlayerAsFriendState.eRequestRecieved);
        });
    }

    /// <summary>He may have been answered elsewhere: on his card in the lobby or after the match.</summary>
    void OnFriendAccepted(InAppNotificationDetail asked, PlayerAsFriendState state)
    {
        if (asked != mNotificationDetail || !Node.Active) return;
        if (state != PlayerAsFriendState.eFriend)
        {
            m_BtnHolder.Active = state == PlayerAsFriendState.eRequestRecieved;
            if (!m_BtnHolder.Active) CloseNotification();
            return;
        }
        mNotificationDetail = asked with { NotificationType = InAppNotificationType.eFriendRequestResponse };
        string name = VLRequestManager.Instance.GetSenderDetailsFor(asked.SenderId, VLRequestType.FRIEND).DisplayName;
        Say(ScriptLocalization.Format("IS_YOUR_FRIEND", name), false);
    }

    void Follow(InAppNotificationDetail asked)
    {
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        CloseNotification();
        InAppNotificationHandler.AcceptRequest(asked.SenderId, accepted =>
        {
            if (accepted == null) return;
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Inbox);
            InAppNotificationHandler.JoinLobbyViaDeeplinkJson(accepted.data.dataAsJson, asked.SenderId);
        });
    }

    Tween SlideTo(float height)
    {
        Unschedule(CloseNotification);
        Tween.StopAll(m_notificationBtn.Node);
        return m_notificationBtn.Rect.SlideTo(null, height, kSlideTime);
    }

    void OnGone()
    {
        Node.Active = false;
        QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
    }
}
