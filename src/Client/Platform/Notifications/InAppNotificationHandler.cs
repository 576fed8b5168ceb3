using Protocol.Rooms;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using Tarsel.Chat;
using Tarsel.Core;
using VelMora;

namespace Client;

/// <summary>Turns what other players ask and answer into banners, one after the other, whenever the player has eyes for them.</summary>
public sealed class InAppNotificationHandler : IDisposable
{
    /// <summary>Seconds after which a request is no news any more.</summary>
    const long kFresh = 120;

    /// <summary>The requests of the last banners: one that he left unanswered waits in his inbox, also after a new start.</summary>
    const string kTold = "told_requests";
    const int kToldKept = 20;

    static readonly PopUp.Id[] sUndisturbed =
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

    /// <summary>What is in front has something to tell itself.</summary>
    public static bool IsQuietWanted => UIManager.Instance.GetTopScreen() is { WantsQuiet: true } || HomeGreetings.IsBeingRead;

    public void CheckForQuequedNotifications(InAppNotificationUIType type)
    {
        // an invitation soon runs out
        if (type != InAppNotificationUIType.eFriend) ShowNext(mChatNotificationQueue, InAppNotificationUIType.eChat);
        if (type != InAppNotificationUIType.eChat) ShowNext(mFriendNotificationQueue, InAppNotificationUIType.eFriend);
    }

    /// <summary>It comes again as the first, when the player has eyes for it.</summary>
    public void Postpone(InAppNotificationDetail detail) => QueueOf(detail.NotificationUIType).Insert(0, detail);

    public void RemoveQueuedNotificationOfType(InAppNotificationUIType type) => QueueOf(type).Clear();

    /// <summary>Accepts the newest invitation of somebody; the callback gets it, or null when the player has been told why not.</summary>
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

    /// <summary>An invitation that the server does not know leads nowhere any more; all else says nothing about the room.</summary>
    static void Explain(Api.ErrorCode why) => QZPopUpManager.Instance?.ShowNotice(
        why == Api.ErrorCode.UnknownError ? ScriptLocalization.Get("GAME NOT FOUND") : VLSDKManager.Instance.SDK.GetErrorMessage(why));

    /// <summary>Follows a friend into the room of which his status tells.</summary>
    public void JoinLobbyViaStatus(string playerId)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(playerId)?.CurrFriendState?.statusMsg is { Length: > 0 } status)
            Join(status, JoinType.FROM_FRIEND_LIST, playerId);
    }

    /// <summary>Another player wrote it: it may only lead into a room.</summary>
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
        if (request.IsSentByMe || request.HasRespondedViaNotifications || request.IsExpired || VLSDKManager.ServerTimestamp - request.TimeStamp >= kFresh
            || Told.Contains(NameOf(request)))
            return;
        bool isMatch = request.Type == VLRequestType.MATCH;
        if (!isMatch && request.Type != VLRequestType.FRIEND) return;
        var sender = VLRequestManager.Instance.GetSenderDetailsFor(request.data.senderId, request.Type);
        if (sender.PlayerId == "" || (isMatch && !IsNews(request))) return;
        string words = ScriptLocalization.Format(isMatch ? "MATCH_REQUEST" : "SENT_FRIEND_REQUEST", sender.DisplayName);
        Queue(new(isMatch ? InAppNotificationType.eMatchRequest : InAppNotificationType.eFriendRequestRecived, words,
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

    /// <summary>Who won a friend hears what he gets for him, unless friends have brought him the most they can.</summary>
    void OnReferralAccepted(VLDeeplinkData friend)
    {
        var joined = Util.GetFormattedLocalisedString(QZ_UI_Screen_Strings.REFERRAL_JOINED_NOTIF_FORMAT, friend.SenderName);
        var reward = string.IsNullOrEmpty(friend.Item) ? "" : GameSettingsManager.ConfigDetails.FriendReferralSetting?.GetNotificationRewardMessage();
        Queue(new(InAppNotificationType.eReferralInviteAccepted, $"{joined} {reward}".TrimEnd(), null, friend.SenderId ?? ""));
    }

    public static string GetModeNameForGameRequest(VLRequest request) =>
        QZ.UI.Friends.GameRequestCellView.GetModeNameForGameRequest(new DeeplinkGameData(request.data.SubDataDict ?? []));

    /// <summary>Not into the room in which the player is, unless its host offers him a seat.</summary>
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

    /// <summary>Not what the player sees anyway, and not what he has muted.</summary>
    static bool CanQueueNotification(InAppNotificationDetail detail) =>
        StreamerModeManager.Instance.CanShowNotificationFor(detail.NotificationType) && detail.NotificationType switch
        {
            InAppNotificationType.eMatchRequest => QZPopUpManager.Instance?.IsChatPopupOpen() != true,
            InAppNotificationType.eReferralInviteAccepted => true,
            _ => !IsLookingAtFriends(),
        };

    static bool IsLookingAtFriends() => UIManager.Instance.GetTopScreen()?.id == ScreenId.FriendsScreenId;

    /// <summary>The lesson's end has no lesson any more, but still its scene.</summary>
    static bool IsLearning => Game.IsPWTutorial || QZ_UI_Screen_Strings.kQuorrelsFTUE.EndsWith($"/{Scenes.Active}", StringComparison.Ordinal);

    /// <summary>At home his first crate is explained to him. Who goes on from room to room leaves it closed, and hears his friends all the same.</summary>
    static bool IsCrateLessonNext => Game.gameState == SubState.None && Game.CanCrateFTUEPlay(true);

    static bool HasEyesForIt() =>
        Game.gameState is SubState.None or SubState.Lobby or SubState.GameStats && GameSettingsManager.ConfigDetails.AllowAddFriendInGame && !IsLearning
        && !Array.Exists(sUndisturbed, UIManager.Instance.IsOpen) && !IsCrateLessonNext
        && CrateTutorial.Instance?.IsTutorialPlaying() != true
        && TutorialManager.Instance?.IsTutorialInProgress() != true && !IsQuietWanted;

    void ShowNext(List<InAppNotificationDetail> queue, InAppNotificationUIType type)
    {
        // one at a time, of whichever kind
        if (queue.Count == 0 || QZPopUpManager.Instance is not { } popups || !popups.IsInGameNotificationActive() || !HasEyesForIt()) return;
        // an invitation can't wait
        if (type == InAppNotificationUIType.eFriend && HomeGreetings.IsCalmWanted) return;
        queue.RemoveAll(detail => detail.IsRequest && !IsOpen(detail));
        if (queue.Count == 0) return;
        int ofFriend = queue.FindIndex(detail => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, detail.SenderId));
        var next = queue[Math.Max(0, ofFriend)];
        queue.Remove(next);
        popups.ShowInAppNotificationPopUp(next);
        if (next.IsRequest && VLRequestManager.Instance.GetRequest(next.RequestType, next.Signature) is { } request)
            LocalStorage.Instance.SetStringArray(kTold, [.. Told.Append(NameOf(request)).TakeLast(kToldKept)]);
    }

    static string[] Told => LocalStorage.Instance.GetStringArray(kTold) ?? [];

    /// <summary>Who asks anew is heard anew.</summary>
    static string NameOf(VLRequest request) => $"{request.data.signature} {request.TimeStamp}";

    /// <summary>A request that still waits for an answer.</summary>
    public static bool IsOpen(InAppNotificationDetail detail) =>
        VLRequestManager.Instance.GetRequest(detail.RequestType, detail.Signature) is { HasRespondedViaNotifications: false, IsExpired: false } request
        && (request.Type != VLRequestType.MATCH || IsNews(request));

    List<InAppNotificationDetail> QueueOf(InAppNotificationUIType type) =>
        type == InAppNotificationUIType.eChat ? mChatNotificationQueue : mFriendNotificationQueue;
}
