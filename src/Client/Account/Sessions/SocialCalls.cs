/*
 * Forwards social calls to the friend service or the player service, and brings local state into
 * line when the server agrees. Some methods first await sdk.GetRefusal, and a refusal then takes
 * the place of the server call; the others go straight to their client. RemoveFriend and BlockUser
 * update the VLFriendManager, and GetClientManagedData the VLClientManagedDataManager, in each
 * case only after a successful response, so a failed call leaves that local data as it was.
 */
using Api;

namespace Client;

/// <summary>Backend calls for friends, blocked players, friend suggestions, searches and reports.</summary>
public sealed class SocialCalls(VLSDK sdk, VLFriendClient friendClient)
{
    /// <summary>
    /// Page size for GetAllMyFriends. For a player with 250 friends, it asks for the first 100.
    /// </summary>
    const int kFriendsPerPage = 100;

    /// <summary>Despite its name, fetches only the first page. The <see cref="VLFriendManager"/> fetches the others.</summary>
    public void GetAllMyFriends(string gameId, Action<VLAPIResponse<GetFriendResponse>>? callback, bool forceRefresh) =>
        GetPlayerFriends(new GetFriendRequest(sdk.PlayerId, gameId, kFriendsPerPage, pageNum: 1, callback, forceRefresh)).Forget();

    /// <summary>
    /// The result comes through the request's callback, not through the task. The task ends once
    /// the refusal has been delivered or the fetch has been handed over, so awaiting it doesn't
    /// mean that the friends have arrived.
    /// </summary>
    public async Task GetPlayerFriends(GetFriendRequest friendRequest)
    {
        if (await sdk.GetRefusal<GetFriendResponse>(message: ErrorMessages.TOKEN_INVALID) is { } refusal)
            friendRequest.callback?.Invoke(refusal);
        else
            friendClient.FetchFriendList(friendRequest);
    }

    /// <summary>Removes a friend. Succeeds at once if the player isn't a friend.</summary>
    public async Task<VLAPIResponse<bool>> RemoveFriend(string friendId, string gameId)
    {
        // Asks the local friend list before anything else, so for a stranger there is no refusal
        // check, no server call and no refresh.
        if (!VLFriendManager.Instance.IsFriend(gameId, friendId))
            return new VLAPIResponse<bool>(ErrorCode.Success, message: "", response: true);
        if (await sdk.GetRefusal<bool>(message: ErrorMessages.TOKEN_INVALID) is { } refusal)
            return refusal;
        var response = await friendClient.RemoveFriend(sdk.PlayerId, friendId, gameId);
        if (response.IsSuccess)
        {
            VLFriendManager.Instance.RemoveFriend(gameId, friendId, didUserInitiate: true);
            VLFriendManager.Instance.Refresh(gameId);
        }
        return response;
    }

    /// <summary>
    /// The player who blocks is playerId, and the one who gets blocked is user.playerId. Blocking
    /// also ends a friendship locally; unlike RemoveFriend, it doesn't check first whether there
    /// was one.
    /// </summary>
    public async Task<VLAPIResponse<bool>> BlockUser(string gameId, string playerId, VLUser user)
    {
        var response = await friendClient.BlockUser(gameId, playerId, user.playerId);
        if (response.IsSuccess)
            VLFriendManager.Instance.RemoveFriend(gameId, user.playerId, didUserInitiate: true);
        return response;
    }

    public Task<VLAPIResponse<bool>> UnBlockUser(string gameId, string playerId, string blockedUserId) =>
        friendClient.UnBlockUser(gameId, playerId, blockedUserId);
    public Task<VLAPIResponse<List<VLUser>>> GetBlockedList(string gameId, string playerId, int count, int pageNum) =>
        friendClient.GetBlockedList(gameId, playerId, count, pageNum);
    public Task<VLAPIResponse<List<VLPlayerDescriptions>>> SuggestFriends(string gameId, string playerId) => friendClient.SuggestFriends(gameId, playerId);
    public Task<VLAPIResponse<bool>> AcknowledgeSuggestionsRequest(string gameId, string playerId, IEnumerable<string> userIds) =>
        friendClient.AcknowledgeSuggestionsRequest(gameId, playerId, userIds);
    public Task<VLAPIResponse<bool>> RemoveSuggestions(string gameId, string playerId, IReadOnlyCollection<string> userIds) =>
        friendClient.RemoveSuggestions(gameId, playerId, userIds);

    public Task<VLAPIResponse<List<VLPlayerProfile>>> SearchPlayers(string searchTerm,
        VLSearchType searchType, int pageNumber, int recordsPerPage, CancellationToken token, string gameId) =>
        sdk.playerClient.SearchPlayers(sdk.PlayerId, searchTerm, searchType, pageNumber, recordsPerPage, token, gameId);

    public Task<VLAPIResponse<bool>> SyncContacts(IEnumerable<Contact> contacts, bool isNew, CancellationToken token) =>
        sdk.playerClient.SyncContacts(sdk.PlayerId, contacts, isNew, token);

    /// <summary>
    /// Fetches the JSON document that the client stores on the server. The one for this game also goes to the <see cref="VelMora.VLClientManagedDataManager"/>.
    /// </summary>
    public async Task<VLAPIResponse<string>> GetClientManagedData(string gameId, string playerId)
    {
        if (await sdk.GetRefusal<string>() is { } refusal)
            return refusal;
        var response = await sdk.playerClient.GetClientManagedData(gameId, playerId);
        // The manager gets the document of this game, so one fetched for another game only goes to
        // the caller. A null response is stored as an empty string.
        if (gameId == VLConstants.ClientGameId && response.IsSuccess)
            VelMora.VLClientManagedDataManager.Instance.SetClientManagedDataJson(response.Response ?? "");
        return response;
    }

    /// <summary>
    /// GetRefusal gives null if the call may go ahead, and only then does ?? run its right side and
    /// send the update.
    /// </summary>
    public async Task<VLAPIResponse<bool>> UpdateClientManagedData(string gameId, string playerId, string jsonData) =>
        await sdk.GetRefusal<bool>() ?? await sdk.playerClient.UpdateClientManagedData(gameId, playerId, jsonData);

    public Task<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>> DescribePlayers(
        string gameId, string playerId, int purpose, IEnumerable<string> players, IReadOnlyDictionary<string, object?>? context) =>
        sdk.playerClient.DescribePlayers(gameId, playerId, purpose, players, context);

    public Task<VLAPIResponse<bool>> ReportPlayer(string userId, IEnumerable<ReportReason> reasons, string message) =>
        sdk.playerClient.ReportPlayer(VLConstants.ClientGameId, sdk.PlayerId, userId, reasons, message);
}
