/*
 * Sends friend and match requests, answers them, and sends the push notifications that go with
 * them, as extension methods of VLSDKManager. Server calls are started on the SDK's Requests
 * client, and Answer receives the task together with the caller's callback. Pokes, match
 * invitations and accepted referrals each build a link and go through Notify, which turns down an
 * empty receiver; SendFCMPushNotification then packs the content as JSON for SendPush. Accepting
 * and rejecting pass through OnRequestAnswered, which stores a flag before the caller hears the
 * result. SendInviteRequest stands apart: it uses chat, and its callback carries no result.
 */
using Protocol;
using Tarsel.Chat;
using Tarsel.Core;
using static Client.VLSDKManager;

namespace Client;

/// <summary>Operations for requests to other players, and for the push notifications that go with them.</summary>
public static class RequestOperations
{
    const string kVisiblePushTemplate = "REQUEST-MSG";
    const string kSilentPushTemplate = "ZOR-GENERIC-SILENT-MSG";

    /// <summary>Stored once the player has answered a request. Nothing reads it at present.</summary>
    const string kDidAnswerRequest = "did_resp_frnd_req";

    /// <summary>
    /// An extension block has no implicit receiver, so members of the instance need the facade
    /// prefix. Unqualified names such as PlayerId and Answer are static members.
    /// </summary>
    extension(VLSDKManager facade)
    {
        /// <summary>Sends a request to another player. Invitations to a match expire after two minutes.</summary>
        public void SendRequest(VLRequestType requestType, VLUser user, string jsonData, Action<VLAPIResponse<VLRequest>>? callback, string matchId = "") =>
            Answer(facade.SDK.Requests.SendRequest(user, jsonData, matchId, ExpiryOf(requestType, forOtherTypes: 0), requestType), callback);

        // The caller's expiryTimeStamp counts only for types other than MATCH, where 0 means no
        // expiry. For MATCH, ExpiryOf replaces it: with a server time of 1000 and an
        // expiryTimeStamp of 5000, the request expires at 1120. A push asked for with sendPush is
        // left to this call and doesn't pass through Notify.
        public void SendRequest(VLRequestType requestType, string friendId, string jsonData, Action<VLAPIResponse<VLRequest>>? callback,
            string matchId = "", bool sendPush = false, string pushMsg = "", long expiryTimeStamp = 0) =>
            Answer(facade.SDK.Requests.SendRequest(PlayerId, friendId, VLConstants.ClientGameId, requestType,
                jsonData, matchId, ExpiryOf(requestType, expiryTimeStamp), sendPush, pushMsg), callback);

        public void AddFriend(VLUser friend, Action<VLAPIResponse<VLRequest>>? callback) => Answer(facade.SDK.Requests.AddFriend(friend), callback);

        // Goes through AddFriend and not SendRequest, so no expiry is worked out for it.
        public void SendFriendRequest(VLUser friend, Action<VLAPIResponse<VLRequest>>? callback) => facade.AddFriend(friend, callback);

        public void AcceptRequest(string gameId, string signature, VLRequestType requestType, string actorId, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Requests.AcceptRequest(gameId, signature, requestType, actorId), response => OnRequestAnswered(response, callback));

        // Shares OnRequestAnswered with AcceptRequest, so a rejection counts as an answer too.
        public void RejectRequest(string gameId, string signature, VLRequestType requestType, string actorId, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Requests.RejectRequest(gameId, signature, requestType, actorId), response => OnRequestAnswered(response, callback));

        /// <summary>The callback gets the requests, keyed by signature.</summary>
        public void GetPendingRequests(string receiverId, string gameId, VLRequestType type, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
            Answer(facade.SDK.Requests.GetPendingRequests(receiverId, gameId, type), callback);

        public void SendPush(string gameId, string playerId, IEnumerable<string> receiverIds,
            string templateId, string dataAsJson, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Requests.SendPush(gameId, playerId, receiverIds, templateId, dataAsJson), callback);

        /// <summary>Sends a push notification. Our server writes the text itself, and only sends pokes, match invitations and accepted referrals.</summary>
        public void SendFCMPushNotification(string templatedId, string sound, string title, string body, List<string> receiverIds, string groupId, long expiry,
            Dictionary<string, object?> deeplinkData, Action<VLAPIResponse<bool>>? callback)
        {
            var notification = new Dictionary<string, object?> { ["title"] = title, ["body"] = body, ["data"] = deeplinkData, ["sound"] = sound };
            // Optional keys are left out instead of being sent as 0 or an empty string. A poke
            // passes 0 and so has no "expiry" key, while an empty title is still sent as "".
            if (expiry > 0)
                notification["expiry"] = expiry;
            // The tag groups notifications: pokes use the sender's id, so those from one player
            // share a tag, and match notifications use the request's signature.
            if (groupId != "")
                notification["tag"] = groupId;
            facade.SendPush(VLConstants.ClientGameId, PlayerId, receiverIds, templatedId, Json.Write(notification), callback);
        }

        public void SendPokeNotification(string friendId, VLDeeplinkData? deeplinkData, string title, string msg, Action<VLAPIResponse<bool>>? callback)
        {
            // Without link data, the poke still carries a link that has just the poke type set.
            var link = VLDeeplinkData.ToDictionary(deeplinkData ?? new VLDeeplinkData { DeeplinkType = DeeplinkConstants.PokeType });
            // Listeners are told before the push is sent, so this reports an attempt and not a
            // delivery. They get the same dictionary that is serialized afterwards, so a change to
            // it would end up in the push. An empty friendId skips them, and Notify then answers
            // with an error.
            if (friendId != "")
                Safely.Call(GameActionManager.SDKActions.OnPokeSent, link);
            facade.Notify(kVisiblePushTemplate, title, msg, receiver: friendId, group: PlayerId, expiry: 0, link, callback);
        }

        public void SendMatchRequestNotification(VLRequest request, Dictionary<string, object?> additionalData, Action<VLAPIResponse<bool>>? callback) =>
            facade.NotifyOfMatch(kVisiblePushTemplate, request, additionalData, request.expireAt, callback);

        /// <summary>Tells an invited player silently that the invitation has ended. Our server doesn't support that, and nothing calls it.</summary>
        public void SendMatchRequestEndNotification(VLRequest request, Dictionary<string, object?> additionalData, Action<VLAPIResponse<bool>>? callback) =>
            facade.NotifyOfMatch(kSilentPushTemplate, request, additionalData, expiry: 0, callback);

        public void SendFriendReferralAcceptNotification(string friendId, Dictionary<string, object?>? additionalData, Action<VLAPIResponse<bool>>? callback)
        {
            // Without a current record the avatar is null, and the notification is sent all the
            // same.
            var link = new VLDeeplinkData
            {
                DeeplinkType = DeeplinkConstants.ReferralAcceptType,
                SenderId = PlayerId,
                SenderName = PlayerDisplayName,
                SenderAvatar = CurrentPlayerGame?.EquippedDict,
                AdditionalData = additionalData,
            };
            var body = ScriptLocalization.Format("Congratulations! {0} has joined {1} through your invite", PlayerDisplayName, QZ.QZConstants.AppName);
            facade.Notify(kVisiblePushTemplate, title: "", body, receiver: friendId, group: friendId, expiry: 0, VLDeeplinkData.ToDictionary(link), callback);
        }

        /// <summary>Invites a friend with a chat message.</summary>
        public void SendInviteRequest(string friendId, Action? callback, VLDeeplinkData? deeplinkData)
        {
            // The message needs both a signed-in player and their record, for the name and the
            // equipped items. If either is missing, nothing is sent.
            if (CurrentPlayer is not null && CurrentPlayerGame is { } record)
            {
                var text = ScriptLocalization.Format("INVITE_MSG", PlayerDisplayName);
                var action = deeplinkData is null ? null : VLDeeplinkData.ToDictionary(deeplinkData);
                ChatManager.Instance?.SendInviteRequest(friendId, new(PlayerDisplayName, PlayerId, text, record.EquippedDict, action));
            }
            // Runs in every case, even if no message was sent, so callers can't take it as proof
            // of an invitation.
            callback?.Invoke();
        }

        void NotifyOfMatch(string template, VLRequest request,
            Dictionary<string, object?> additionalData, long expiry, Action<VLAPIResponse<bool>>? callback)
        {
            var title = ScriptLocalization.Format("MATCH_REQUEST", PlayerDisplayName);
            var body = ScriptLocalization.Format("MATCH_REQ_BODY", QZ.QZConstants.AppName);
            var link = VLDeeplinkData.ToDictionary(VLRequestManager.GetMatchRequestDataForNotification(request, additionalData));
            // The signature serves as the group, so an invitation and the notification of its end
            // get the same tag.
            facade.Notify(template, title, body, request.ReceiverId, request.data.signature, expiry, link, callback);
        }

        void Notify(string template, string title, string body, string receiver, string group,
            long expiry, Dictionary<string, object?> link, Action<VLAPIResponse<bool>>? callback)
        {
            // An empty receiver is answered at once with an error and never reaches the server.
            // With a null callback, nobody is told.
            if (receiver == "")
                callback?.Invoke(new VLAPIResponse<bool>(Api.ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE));
            else
                facade.SendFCMPushNotification(template, sound: "", title, body, [receiver], group, expiry, link, callback);
        }
    }

    /// <summary>Time at which a request expires, in seconds since 1970; 0 if it doesn't expire.</summary>
    static long ExpiryOf(VLRequestType type, long forOtherTypes) => type == VLRequestType.MATCH ? ServerTimestamp + REQUEST_EXPIRY_DUR : forOtherTypes;

    static void OnRequestAnswered(VLAPIResponse<bool> response, Action<VLAPIResponse<bool>>? callback)
    {
        // Stored whatever the response says, and before the callback, so that the callback already
        // finds the flag set.
        LocalStorage.Instance.SetBool(kDidAnswerRequest, true);
        callback?.Invoke(response);
    }
}
