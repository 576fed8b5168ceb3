using Protocol.Rooms;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using Tarsel.Chat;
using Tarsel.Core;
using VelMora;

namespace Client;

/// <summary>Shows requests and responses of other players as banners, one at a time, while nothing else needs the player's attention.</summary>
public sealed class InAppNotificationHandler : IDisposable
{
    /// <summary>Seconds for which a request counts as new.</summary>
    const long kMaxAge = 120;

    /// <summary>Storage key for the latest requests that have had a banner. They don't get another one after a restart, but wait in the inbox.</summary>
    const string kShownRequestsKey = "told_requests";
    const int kMaxShownRequests = 20;

    static readonly PopUp.Id[] sScreensWithoutBanners =
    [
        ScreenId.StarShopScreen, ScreenId.CardOpeningScreenId, ScreenId.CharacterRevealScreenId,
        ScreenId.AnnouncementPopUpId, ScreenId.MapUnlockedPopUpId,
    ];

    static readonly PlayerOwned<InAppNotificationHandler> sInstance = new(() => new());

    readonly List<InAppNotificationDetail> mFriendNotificationQueue = [], mChatNotificationQueue = [];

    InAppNotificationHandler()
    {
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequest;
        VLRequestManager.Instance.OnRequestResponseReceived += OnAnswer;
        GameActionManager.ChatActions.OnFriendInviteDetailsReceived += OnInvite;
        GameActionManager.SDKActions.OnFriendAcceptedReferral += OnReferralAccepted;
    }

    public void Dispose()
    {
        // There is no need to unsubscribe from the request manager, since the next player gets a new one.
        GameActionManager.ChatActions.OnFriendInviteDetailsReceived -= OnInvite;
        GameActionManager.SDKActions.OnFriendAcceptedReferral -= OnReferralAccepted;
        QZPopUpManager.Instance?.HideInAppNotification();
    }

    public static InAppNotificationHandler Instance => sInstance.Value;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while banners have to wait until the player is done with the screen in front.</summary>
    public static bool MustBannersWait => UIManager.Instance.GetTopScreen() is { HoldsNotifications: true } || HomeGreetings.IsBeingRead;

    /// <summary>Shows the next notification of a kind, or of any kind for eNone. Does nothing while no banner can be shown.</summary>
    public void CheckForQuequedNotifications(InAppNotificationUIType type)
    {
        bool isAnyKind = type == InAppNotificationUIType.eNone;
        // The queue with chat messages and invitations comes before the one with friend requests, since invitations expire soon.
        if (isAnyKind || type == InAppNotificationUIType.eChat) ShowNext(mChatNotificationQueue, InAppNotificationUIType.eChat);
        if (isAnyKind || type == InAppNotificationUIType.eFriend) ShowNext(mFriendNotificationQueue, InAppNotificationUIType.eFriend);
    }

    /// <summary>Puts a notification back to the front of its queue, to show it again later.</summary>
    public void Postpone(InAppNotificationDetail detail) => QueueOf(detail.NotificationUIType).Insert(0, detail);

    public void RemoveQueuedNotificationOfType(InAppNotificationUIType type) => QueueOf(type).Clear();

    /// <summary>
    /// Accepts the newest invitation from another player. If the player has blocked the sender, first asks whether to unblock them, and does nothing on
    /// CANCEL. If accepting fails, shows the reason and calls back with null.
    /// </summary>
    public static void AcceptRequest(string senderId, Action<VLRequest?> onAnswer, EventLocation place = EventLocation.InApp_Notification) =>
        QZUIManager.CheckAndShowUnblockUserConfirmation(senderId, mayGoOn =>
        {
            if (mayGoOn) AcceptNewestInvitation(senderId, onAnswer, place);
            else onAnswer(null);
        });

    static void AcceptNewestInvitation(string senderId, Action<VLRequest?> onAnswer, EventLocation place)
    {
        if (VLRequestManager.Instance.GetMatchRequestSentFrom(senderId) is not { } request)
        {
            QZPopUpManager.Instance?.ShowNotice(InvitationGoneText);
            onAnswer(null);
            return;
        }
        VLSDKManager.Instance.AcceptRequest(VLConstants.ClientGameId, request.data.signature, VLRequestType.MATCH, VLSDKManager.PlayerId, response =>
        {
            if (response.IsSuccess)
            {
                QZGameAnalyticsDataHandler.LogGameRequest(RequestAction.Accepted, senderId, place);
                onAnswer(request);
                return;
            }
            QZPopUpManager.Instance?.ShowNotice(FailureText(response.Status));
            onAnswer(null);
        });
    }

    static string InvitationGoneText => ScriptLocalization.Get("GAME NOT FOUND");

    /// <summary>Says why an invitation couldn't be accepted.</summary>
    static string FailureText(Api.ErrorCode status)
    {
        var sdk = VLSDKManager.Instance.SDK;
        // UnknownError means that the invitation is gone, but it is also the status while the server can't be reached.
        if (!ServerContact.IsThere) return sdk.GetErrorMessage(Api.ErrorCode.ServiceUnavailable);
        bool isInvitationGone = status == Api.ErrorCode.UnknownError;
        return isInvitationGone ? InvitationGoneText : sdk.GetErrorMessage(status);
    }

    public static void JoinLobbyViaDeeplinkJson(string dataAsJson, string senderId) => Join(dataAsJson, JoinType.GAME_INVITE, senderId);

    /// <summary>Joins the room that is named in a friend's status.</summary>
    public void JoinLobbyViaStatus(string playerId)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(playerId)?.CurrFriendState?.statusMsg is { Length: > 0 } status)
            Join(status, JoinType.FROM_FRIEND_LIST, playerId);
    }

    /// <summary>Joins the room of a link. The link was written by another player, so it is followed only into a room.</summary>
    static void Join(string json, JoinType type, string senderId)
    {
        var link = VLDeeplinkData.FromJSONString(json);
        if (string.IsNullOrEmpty(link.Room)) return;
        DeeplinkManager.ProcessDeeplinkData(new VLDeeplinkData
        {
            View = QZDeeplinkConstants.JoinRoomView,
            Room = link.Room,
            SenderId = senderId,
            AdditionalData = new(link.AdditionalData ?? []) { [DeeplinkGameData.joinTypeKey] = (long)type },
        });
    }

    void OnNewRequest(VLRequest request)
    {
        if (!NeedsBanner(request)) return;
        var sender = VLRequestManager.Instance.GetSenderDetailsFor(request.data.senderId, request.Type);
        bool isSenderKnown = sender.PlayerId != "";
        if (!isSenderKnown) return;
        bool isMatch = request.Type == VLRequestType.MATCH;
        var type = isMatch ? InAppNotificationType.eMatchRequest : InAppNotificationType.eFriendRequestRecived;
        string term = isMatch ? "MATCH_REQUEST" : "SENT_FRIEND_REQUEST";
        string text = ScriptLocalization.Format(term, sender.DisplayName);
        Queue(new(type, text, BaseFriendData.AvatarOf(sender.PlayerGame), sender.PlayerId, request.data.signature));
    }

    /// <summary>Whether a request is an open one of another player that is new, and hasn't had a banner yet.</summary>
    static bool NeedsBanner(VLRequest request)
    {
        if (request.IsSentByMe || request.HasRespondedViaNotifications || request.IsExpired) return false;
        bool isOld = VLSDKManager.ServerTimestamp - request.TimeStamp >= kMaxAge;
        if (isOld || ShownRequests.Contains(KeyOf(request))) return false;
        return request.Type switch
        {
            VLRequestType.FRIEND => true,
            VLRequestType.MATCH => IsNews(request),
            _ => false,
        };
    }

    void OnAnswer(VLRequest request, bool didAccept)
    {
        if (!didAccept || request.Type != VLRequestType.FRIEND) return;
        VLRequestManager.Instance.GetRequestAcceptedDetailsFor(request.ReceiverId, friend =>
        {
            string text = ScriptLocalization.Format("IS_YOUR_FRIEND", friend.DisplayName);
            Queue(new(InAppNotificationType.eFriendRequestResponse, text, BaseFriendData.AvatarOf(friend.PlayerGame), friend.PlayerId));
        });
    }

    void OnInvite(FriendMessageDetails details)
    {
        string text = details.senderMessage;
        if (text == "") text = ScriptLocalization.Format("MATCH_REQUEST", details.senderName);
        Queue(new(InAppNotificationType.eInvite, text, SenderId: details.senderId));
    }

    /// <summary>
    /// Called when a friend has accepted the player's invitation to the game. The banner names the reward, unless the player got none because they had already
    /// reached the limit for such rewards.
    /// </summary>
    void OnReferralAccepted(VLDeeplinkData friend)
    {
        var joined = Util.GetFormattedLocalisedString(QZ_UI_Screen_Strings.REFERRAL_JOINED_NOTIF_FORMAT, friend.SenderName);
        // The server names an item only if the player was rewarded.
        bool wasRewarded = !string.IsNullOrEmpty(friend.Item);
        var reward = wasRewarded ? GameSettingsManager.ConfigDetails.FriendReferralSetting?.GetNotificationRewardMessage() : "";
        Queue(new(InAppNotificationType.eReferralInviteAccepted, $"{joined} {reward}".TrimEnd(), SenderId: friend.SenderId ?? ""));
    }

    public static string GetModeNameForGameRequest(VLRequest request) =>
        QZ.UI.Friends.GameRequestCellView.GetModeNameForGameRequest(new DeeplinkGameData(request.data.SubDataDict ?? []));

    /// <summary>Whether an invitation is new to the player: false if they already play in the room. Spectators of the room are offered a seat.</summary>
    static bool IsNews(VLRequest request)
    {
        var room = request.data.SubDataDict?.GetValueOrDefault(VLRequestData.RoomKey) as string;
        bool isInRoom = Game.InGame && room == Game.GameData.GetRoomCode();
        return !isInRoom || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true };
    }

    void Queue(InAppNotificationDetail detail)
    {
        if (!CanQueueNotification(detail)) return;
        var queue = QueueOf(detail.NotificationUIType);
        // In its queue, a new invitation replaces everything else from the same player.
        if (detail.NotificationType == InAppNotificationType.eMatchRequest) queue.RemoveAll(other => other.SenderId == detail.SenderId);
        queue.Add(detail);
        CheckForQuequedNotifications(detail.NotificationUIType);
    }

    /// <summary>Whether to show a notification: not if the player has muted it, or sees the same on the current screen.</summary>
    static bool CanQueueNotification(InAppNotificationDetail detail)
    {
        if (!StreamerModeManager.Instance.CanShowNotificationFor(detail.NotificationType)) return false;
        return detail.NotificationType switch
        {
            InAppNotificationType.eMatchRequest => QZPopUpManager.Instance?.IsChatPopupOpen() != true,
            InAppNotificationType.eReferralInviteAccepted => true,
            _ => !IsLookingAtFriends(),
        };
    }

    static bool IsLookingAtFriends() => UIManager.Instance.GetTopScreen()?.id == ScreenId.FriendsScreenId;

    /// <summary>
    /// True in an offline shooter scene, such as a tutorial. Also checks the open scene, since the tutorial resets IsPWTutorial before its scene closes.
    /// </summary>
    static bool IsInTutorial => Game.IsPWTutorial || QZ_UI_Screen_Strings.kQuorrelsFTUE.EndsWith($"/{Scenes.Active}", StringComparison.Ordinal);

    /// <summary>True if the crate tutorial is due at home. Players who go on from room to room get their notifications all the same.</summary>
    static bool IsCrateTutorialDue => Game.gameState == SubState.None && Game.CanCrateFTUEPlay(checkCrate: true);

    static bool CanShowBanner()
    {
        if (Game.gameState is not (SubState.None or SubState.Lobby or SubState.GameStats)) return false;
        if (!GameSettingsManager.ConfigDetails.AllowAddFriendInGame || IsInTutorial) return false;
        if (Array.Exists(sScreensWithoutBanners, UIManager.Instance.IsOpen) || IsCrateTutorialDue) return false;
        if (CrateTutorial.Instance?.IsTutorialPlaying() == true || TutorialManager.Instance?.IsTutorialInProgress() == true) return false;
        return !MustBannersWait;
    }

    void ShowNext(List<InAppNotificationDetail> queue, InAppNotificationUIType type)
    {
        if (queue.Count == 0 || QZPopUpManager.Instance is not { } popups) return;
        // Only one banner is shown at a time, of either kind.
        if (popups.IsBannerShown || !CanShowBanner()) return;
        // Only banners about friends wait for a calm moment, since invitations would expire.
        if (type == InAppNotificationUIType.eFriend && HomeGreetings.IsCalmWanted) return;
        queue.RemoveAll(detail => detail.IsRequest && !IsOpen(detail));
        if (queue.Count == 0) return;
        // Notifications from friends come first.
        int firstOfFriend = queue.FindIndex(detail => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, detail.SenderId));
        var next = firstOfFriend >= 0 ? queue[firstOfFriend] : queue[0];
        queue.Remove(next);
        popups.ShowInAppNotificationPopUp(next);
        if (next.IsRequest && VLRequestManager.Instance.GetRequest(next.RequestType, next.Signature) is { } request) StoreAsShown(request);
    }

    static string[] ShownRequests => LocalStorage.Instance.GetStringArray(kShownRequestsKey) ?? [];

    static void StoreAsShown(VLRequest request)
    {
        var latest = ShownRequests.Append(KeyOf(request)).TakeLast(kMaxShownRequests);
        LocalStorage.Instance.SetStringArray(kShownRequestsKey, [.. latest]);
    }

    /// <summary>Identifies a request in the storage. A repeated request has another time, so it is shown again.</summary>
    static string KeyOf(VLRequest request) => $"{request.data.signature} {request.TimeStamp}";

    /// <summary>Whether a request still waits for the player's response.</summary>
    public static bool IsOpen(InAppNotificationDetail detail)
    {
        var request = VLRequestManager.Instance.GetRequest(detail.RequestType, detail.Signature);
        if (request is not { HasRespondedViaNotifications: false, IsExpired: false }) return false;
        return request.Type != VLRequestType.MATCH || IsNews(request);
    }

    List<InAppNotificationDetail> QueueOf(InAppNotificationUIType type) =>
        type == InAppNotificationUIType.eChat ? mChatNotificationQueue : mFriendNotificationQueue;
}
