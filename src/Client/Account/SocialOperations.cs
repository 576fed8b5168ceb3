/*
 * Adds the friend, block, contact and report calls to VLSDKManager as extension methods. Most
 * forward to SDK.Social and pass the resulting task to Answer, which awaits it and then runs the
 * callback on the main thread. The block calls also maintain facade.BlockedList as a local copy of
 * the backend's list: LoadBlockedList fills it after sign-in, a successful block or unblock edits
 * it, and IsUserBlocked reads it without a request.
 */
using Api;
using QZ.VoiceChat;
using static Client.VLSDKManager;

namespace Client;

/// <summary>Operations for friends, blocked players, friend suggestions, contacts and reports.</summary>
public static class SocialOperations
{
    /// <summary>
    /// Page size with which LoadBlockedList asks for everything in one request. Blocked players
    /// beyond this number are not requested.
    /// </summary>
    const int kMaxBlockedPlayers = 10_000;

    /// <summary>
    /// One shared list, which PlayerReportReasons hands out without copying. A caller that sorted
    /// or edited it would change it for everybody, so treat it as read-only.
    /// </summary>
    static readonly List<PlayerReportReason> reportReasons =
    [
        new(ReportReason.Harassment, "Harassment"),
        new(ReportReason.SuspectedHacker, "Suspected Hacker"),
        new(ReportReason.BadName, "Inappropriate Name"),
        new(ReportReason.AbusiveLanguage, "Abusive"),
        new(ReportReason.Spam, "Spammer"),
        new(ReportReason.Other, "Other"),
    ];

    /// <summary>
    /// PlayerId and Answer are static members of VLSDKManager, reached through the static using.
    /// PlayerId is therefore the signed-in player at the time of the call.
    /// </summary>
    extension(VLSDKManager facade)
    {
        /// <summary>Despite its name, fetches only the first page of the player's friends.</summary>
        public void GetAllMyFriends(string gameId, Action<VLAPIResponse<GetFriendResponse>>? callback, bool forceRefresh = false) =>
            facade.SDK.Social.GetAllMyFriends(gameId, callback, forceRefresh);

        // The callback travels inside the request here, so the SDK has to invoke it; Answer takes
        // no part.
        public void GetFriendList(string gameId, int count, int pageNum, Action<VLAPIResponse<GetFriendResponse>>? callback) =>
            facade.SDK.Social.GetPlayerFriends(new GetFriendRequest(PlayerId, gameId, count, pageNum, callback)).Forget();

        /// <summary>Removes a friend. The <see cref="VelMora.VLClientManagedDataManager"/> lists them as removed even if the call fails.</summary>
        public void RemoveFriend(string friendId, string gameId, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Social.RemoveFriend(friendId, gameId), response =>
            {
                // Comes before the callback, so a callback that consults the manager already finds
                // this friend among the removed ones.
                VelMora.VLClientManagedDataManager.Instance.AddToSoftDeletedFriends(friendId, shouldSave: true);
                callback?.Invoke(response);
            });

        // While the list is null, nobody counts as blocked.
        public bool IsUserBlocked(string userId) => facade.BlockedList?.Exists(user => user.playerId == userId) ?? false;

        // Changes only the local list. BlockUser calls it once the backend has agreed.
        public void AddToBlockList(VLUser user)
        {
            // Compares ids, not objects, so blocking the same player twice leaves a single entry.
            if (facade.IsUserBlocked(user.playerId))
                return;
            // The player may block somebody before the list has loaded. A later successful
            // GetBlockedList replaces the list started here.
            facade.BlockedList ??= [];
            facade.BlockedList.Add(user);
        }

        // Local counterpart of AddToBlockList; does nothing while the list is null.
        public void RemoveFromBlockList(string userId) => facade.BlockedList?.RemoveAll(user => user.playerId == userId);

        /// <summary>Blocks a player, ends the friendship and mutes the player's voice. The callback gets the success, a message and the player's id.</summary>
        public void BlockUser(string gameId, VLUser user, Action<bool, string, string>? callback) =>
            Answer(facade.SDK.Social.BlockUser(gameId, PlayerId, user), response =>
            {
                // List and voice change only after the backend has accepted the block, and before
                // the callback, which can thus rely on IsUserBlocked. After a failure both stay as
                // they were, and the callback still runs.
                if (response.IsSuccess)
                {
                    facade.AddToBlockList(user);
                    VoiceChatManager.GetInstance()?.MuteSpeaker(user.playerId, mute: true);
                }
                callback?.Invoke(response.IsSuccess, response.StatusMessage, user.playerId);
            });

        // Here playerId is the one who had blocked and blockedUserId the one to be freed. Both are
        // strings, so the compiler won't notice if they are swapped.
        public void UnblockUser(string gameId, string playerId, string blockedUserId, Action<bool, string, string>? callback) =>
            Answer(facade.SDK.Social.UnBlockUser(gameId, playerId, blockedUserId), response =>
            {
                if (response.IsSuccess)
                {
                    facade.RemoveFromBlockList(blockedUserId);
                    // Undoes the mute that BlockUser applied; skipped when there is no voice chat
                    // manager.
                    VoiceChatManager.GetInstance()?.MuteSpeaker(blockedUserId, mute: false);
                }
                callback?.Invoke(response.IsSuccess, response.StatusMessage, blockedUserId);
            });

        public void UnblockUser(string gameId, string playerId, VLUser user, Action<bool, string, string>? callback) =>
            facade.UnblockUser(gameId, playerId, user.playerId, callback);

        // The page received replaces BlockedList instead of being merged into it. With a count of
        // 50 and page 2, only the players on that second page count as blocked afterwards.
        public void GetBlockedList(string gameId, string playerId, int count, int pageNum, Action<VLAPIResponse<List<VLUser>>>? callback) =>
            Answer(facade.SDK.Social.GetBlockedList(gameId, playerId, count, pageNum), response =>
            {
                // A failed request keeps the previous list, so players already known as blocked
                // remain so.
                if (response.IsSuccess)
                    facade.BlockedList = response.Response;
                callback?.Invoke(response);
            });

        /// <summary>Loads the blocked players, all in one page.</summary>
        public void LoadBlockedList() =>
            facade.GetBlockedList(VLConstants.ClientGameId, PlayerId, kMaxBlockedPlayers, pageNum: 1, callback: null);

        public void SuggestFriends(string gameId, string playerId, Action<VLAPIResponse<List<VLPlayerDescriptions>>>? callback) =>
            Answer(facade.SDK.Social.SuggestFriends(gameId, playerId), callback);

        public void AcknowledgeSuggestionsRequest(string gameId, string playerId, IEnumerable<string> userIds, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Social.AcknowledgeSuggestionsRequest(gameId, playerId, userIds), callback);

        public void RemoveSuggestions(string gameId, string playerId, IReadOnlyCollection<string> userIds, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Social.RemoveSuggestions(gameId, playerId, userIds), callback);

        // Returns the task instead of taking a callback, so the caller awaits it and sees its
        // exceptions and cancellation.
        public Task SyncContacts(bool isNew, IEnumerable<Contact> contacts, CancellationToken cancellation) =>
            facade.SDK.Social.SyncContacts(contacts, isNew, cancellation);

        public void GetClientManagedData(string gameId, string playerId, Action<VLAPIResponse<string>>? callback) =>
            Answer(facade.SDK.Social.GetClientManagedData(gameId, playerId), callback);

        public void UpdateClientManagedData(string gameId, string playerId, string jsonData, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.Social.UpdateClientManagedData(gameId, playerId, jsonData), callback);

        public void DescribePlayers(string gameId, string playerId, int purpose, IEnumerable<string> players,
            Action<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>>? callback, IReadOnlyDictionary<string, object?>? context = null) =>
            Answer(facade.SDK.Social.DescribePlayers(gameId, playerId, purpose, players, context), callback);

        public void ReportPlayer(string userIdToReport, IEnumerable<ReportReason> reasons,
            string displayName, string message, Action<VLAPIResponse<bool>>? callback)
        {
            // The name and the message share one text field. Name "Ann" with message "cheats"
            // gives "Name:Ann,Msg:cheats", and with an empty message just "Name:Ann".
            var text = message == "" ? $"Name:{displayName}" : $"Name:{displayName},Msg:{message}";
            Answer(facade.SDK.Social.ReportPlayer(userIdToReport, reasons, text), callback);
        }

        public List<PlayerReportReason> PlayerReportReasons => reportReasons;

        public void PublishEvents(string gameId, string playerId, string eventType, string dataAsJson, Action<VLAPIResponse<bool>>? callback) =>
            Answer(facade.SDK.analyticsClient.PublishEvents(gameId, playerId, eventType, dataAsJson), callback);
    }
}
