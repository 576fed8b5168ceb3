using Protocol.Rooms;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using Tarsel.Chat;
using Tarsel.Core;
using VelMora;

namespace Client;

/// <summary>Shows requests and answers of other players as banners, one at a time, while nothing else needs the attention of the player.</summary>
public sealed class InAppNotificationHandler : IDisposable
{
    /// <summary>Seconds for which a request counts as new.</summary>
    const long kMaxAge = 120;

    /// <summary>Storage key for the latest requests that have had a banner. They don't get another one after a restart, but wait in the inbox.</summary>
    const string kShownRequestsKey = "told_requests";
    const int kMaxShownRequests = 20;

    static readonly PopUp.Id[] sScreensWithoutBanners =
        [ScreenId.StarShopScreen, ScreenId.CardOpeningScreenId, ScreenId.CharacterRevealScreenId, ScreenId.AnnouncementPopUpId, ScreenId.MapUnlockedPopUpId];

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
        GameActionManager.ChatActions.OnFriendInviteDetailsReceived -= OnInvite;
        GameActionManager.SDKActions.OnFriendAcceptedReferral -= OnReferralAccepted;
        QZPopUpManager.Instance?.HideInAppNotification();
    }

    public static InAppNotificationHandler Instance => sInstance.Value;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while the screen in front shows something of its own, so that banners have to wait.</summary>
    public static bool MustBannersWait => UIManager.Instance.GetTopScreen() is { HoldsNotifications: true } || HomeGreetings.IsBeingRead;

    public void CheckForQuequedNotifications(InAppNotificationUIType type)
    {
        // Invitations come first, since they expire soon.
        if (type != InAppNotificationUIType.eFriend) ShowNext(mChatNotificationQueue, InAppNotificationUIType.eChat);
        if (type != InAppNotificationUIType.eChat) ShowNext(mFriendNotificationQueue, InAppNotificationUIType.eFriend);
    }

    /// <summary>Puts a notification back to the front of its queue, to show it again later.</summary>
    public void Postpone(InAppNotificationDetail detail) => QueueOf(detail.NotificationUIType).Insert(0, detail);

    public void RemoveQueuedNotificationOfType(InAppNotificationUIType type) => QueueOf(type).Clear();

    /// <summary>Accepts the newest invitation from a player. If that fails, the player is told why and the callback gets null.</summary>
    public static void AcceptRequest(string senderId, Action<VLRequest?> onAnswer, EventLocation place = EventLocation.InApp_Notification) =>
        QZUIManager.CheckAndShowUnblockUserConfirmation(senderId, mayGoOn =>
    {
        var request = VLRequestManager.Instance.GetMatchRequestSentFrom(senderId);
        if (!mayGoOn || request == null)
        {
            if (mayGoOn) Explain(Api.ErrorCode.UnknownError);
            onAnswer(null);
            return;
        }
        VLSDKManager.Instance.AcceptRequest(VLConstants.ClientGameId, request.data.signature, VLRequestType.MATCH, VLSDKManager.PlayerId, answer =>
        {
            if (answer.IsSuccess) QZGameAnalyticsDataHandler.LogGameRequest(RequestAction.Accepted, senderId, place);
            else Explain(ServerContact.IsThere ? answer.Status : Api.ErrorCode.ServiceUnavailable);
            onAnswer(answer.IsSuccess ? request : null);
        });
    });

    public static void JoinLobbyViaDeeplinkJson(string dataAsJson, string senderId) => Join(dataAsJson, JoinType.GAME_INVITE, senderId);

    /// <summary>Tells the player why an invitation couldn't be accepted. UnknownError means that the server no longer has it.</summary>
    static void Explain(Api.ErrorCode why) => QZPopUpManager.Instance?.ShowNotice(
        why == Api.ErrorCode.UnknownError ? ScriptLocalization.Get("GAME NOT FOUND") : VLSDKManager.Instance.SDK.GetErrorMessage(why));

    /// <summary>Joins the room that is named in a friend's status.</summary>
    public void JoinLobbyViaStatus(string playerId)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(playerId)?.CurrFriendState?.statusMsg is { Length: > 0 } status)
            Join(status, JoinType.FROM_FRIEND_LIST, playerId);
    }

    /// <summary>Joins the room of a link. The link was written by another player, so it is followed only into a room.</summary>
    static void Join(string json, JoinType type, string senderId)
    {
        var written = VLDeeplinkData.FromJSONString(json);
        if (string.IsNullOrEmpty(written.Room)) return;
        DeeplinkManager.ProcessDeeplinkData(new VLDeeplinkData
        {
            View = "join",
            Room = written.Room,
            SenderId = senderId,
            AdditionalData = new(written.AdditionalData ?? []) { [DeeplinkGameData.joinTypeKey] = (long)type },
        });
    }

    void OnNewRequest(VLRequest request)
    {
        if (request.IsSentByMe || request.HasRespondedViaNotifications || request.IsExpired) return;
        if (VLSDKManager.ServerTimestamp - request.TimeStamp >= kMaxAge || ShownRequests.Contains(KeyOf(request))) return;
        bool isMatch = request.Type == VLRequestType.MATCH;
        if (!isMatch && request.Type != VLRequestType.FRIEND) return;
        var sender = VLRequestManager.Instance.GetSenderDetailsFor(request.data.senderId, request.Type);
        if (sender.PlayerId == "" || (isMatch && !IsNews(request))) return;
        string text = ScriptLocalization.Format(isMatch ? "MATCH_REQUEST" : "SENT_FRIEND_REQUEST", sender.DisplayName);
        Queue(new(isMatch ? InAppNotificationType.eMatchRequest : InAppNotificationType.eFriendRequestRecived, text,
            BaseFriendData.AvatarOf(sender.PlayerGame), sender.PlayerId, request.data.signature));
    }

    void OnAnswer(VLRequest request, bool didAccept)
    {
        if (!didAccept || request.Type != VLRequestType.FRIEND) return;
        VLRequestManager.Instance.GetRequestAcceptedDetailsFor(request.ReceiverId, friend => Queue(new(InAppNotificationType.eFriendRequestResponse,
            ScriptLocalization.Format("IS_YOUR_FRIEND", friend.DisplayName), BaseFriendData.AvatarOf(friend.PlayerGame), friend.PlayerId)));
    }

    void OnInvite(FriendMessageDetails details) => Queue(new(InAppNotificationType.eInvite,
        details.senderMessage != "" ? details.senderMessage : ScriptLocalization.Format("MATCH_REQUEST", details.senderName), null, details.senderId));

    /// <summary>
    /// Called when a friend has accepted the player's invitation to the game. Names the reward, unless the player has already got the maximum.
    /// </summary>
    void OnReferralAccepted(VLDeeplinkData friend)
    {
        var joined = Util.GetFormattedLocalisedString(QZ_UI_Screen_Strings.REFERRAL_JOINED_NOTIF_FORMAT, friend.SenderName);
        var reward = string.IsNullOrEmpty(friend.Item) ? "" : GameSettingsManager.ConfigDetails.FriendReferralSetting?.GetNotificationRewardMessage();
        Queue(new(InAppNotificationType.eReferralInviteAccepted, $"{joined} {reward}".TrimEnd(), null, friend.SenderId ?? ""));
    }

    public static string GetModeNameForGameRequest(VLRequest request) =>
        QZ.UI.Friends.GameRequestCellView.GetModeNameForGameRequest(new DeeplinkGameData(request.data.SubDataDict ?? []));

    /// <summary>False for an invitation to the room that the player is in, unless they are only watching there and are offered a seat.</summary>
    static bool IsNews(VLRequest request)
    {
        if (!Game.InGame || request.data.SubDataDict?.GetValueOrDefault(VLRequestData.RoomKey) as string != Game.GameData.GetRoomCode()) return true;
        return Game.GameData.GetCurrentGamePlayer()?.IsSpectator ?? false;
    }

    void Queue(InAppNotificationDetail detail)
    {
        if (!CanQueueNotification(detail)) return;
        var queue = QueueOf(detail.NotificationUIType);
        if (detail.NotificationType == InAppNotificationType.eMatchRequest) queue.RemoveAll(other => other.SenderId == detail.SenderId);
        queue.Add(detail);
        CheckForQuequedNotifications(detail.NotificationUIType);
    }

    /// <summary>Whether to show a notification: not if the player has muted it, or sees the same on the current screen.</summary>
    static bool CanQueueNotification(InAppNotificationDetail detail) =>
        StreamerModeManager.Instance.CanShowNotificationFor(detail.NotificationType) && detail.NotificationType switch
        {
            InAppNotificationType.eMatchRequest => QZPopUpManager.Instance?.IsChatPopupOpen() != true,
            InAppNotificationType.eReferralInviteAccepted => true,
            _ => !IsLookingAtFriends(),
        };

    static bool IsLookingAtFriends() => UIManager.Instance.GetTopScreen()?.id == ScreenId.FriendsScreenId;

    /// <summary>True in the first tutorial and while a hero is tried out. At the end of the tutorial the flag is reset before its scene closes.</summary>
    static bool IsInTutorial => Game.IsPWTutorial || QZ_UI_Screen_Strings.kQuorrelsFTUE.EndsWith($"/{Scenes.Active}", StringComparison.Ordinal);

    /// <summary>True if the crate tutorial is due at home. Players who go on from room to room get their notifications all the same.</summary>
    static bool IsCrateTutorialDue => Game.gameState == SubState.None && Game.CanCrateFTUEPlay(true);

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
        if (!popups.IsInGameNotificationActive() || !CanShowBanner()) return;
        // Only news of friends can wait for a calm moment. An invitation would expire.
        if (type == InAppNotificationUIType.eFriend && HomeGreetings.IsCalmWanted) return;
        queue.RemoveAll(detail => detail.IsRequest && !IsOpen(detail));
        if (queue.Count == 0) return;
        int ofFriend = queue.FindIndex(detail => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, detail.SenderId));
        var next = queue[Math.Max(0, ofFriend)];
        queue.Remove(next);
        popups.ShowInAppNotificationPopUp(next);
        if (next.IsRequest && VLRequestManager.Instance.GetRequest(next.RequestType, next.Signature) is { } request)
            LocalStorage.Instance.SetStringArray(kShownRequestsKey, [.. ShownRequests.Append(KeyOf(request)).TakeLast(kMaxShownRequests)]);
    }

    static string[] ShownRequests => LocalStorage.Instance.GetStringArray(kShownRequestsKey) ?? [];

    /// <summary>Identifies a request in the storage. A repeated request has another time, so it is shown again.</summary>
    static string KeyOf(VLRequest request) => $"{request.data.signature} {request.TimeStamp}";

    /// <summary>Whether a request still waits for an answer.</summary>
    public static bool IsOpen(InAppNotificationDetail detail) =>
        VLRequestManager.Instance.GetRequest(detail.RequestType, detail.Signature) is { HasRespondedViaNotifications: false, IsExpired: false } request
        && (request.Type != VLRequestType.MATCH || IsNews(request));

    List<InAppNotificationDetail> QueueOf(InAppNotificationUIType type) =>
        type == InAppNotificationUIType.eChat ? mChatNotificationQueue : mFriendNotificationQueue;
}
