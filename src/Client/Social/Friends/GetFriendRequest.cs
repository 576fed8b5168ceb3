using Client;

namespace VelMora.Core;

/// <summary>Request for a page of friends.</summary>
public readonly record struct GetFriendRequest(
    string playerId, string gameId, int count, int pageNum, Action<VLAPIResponse<GetFriendResponse>>? callback, bool forceRefresh = false);
