namespace Client;

/// <summary>For what a realtime server is wanted; what is empty does not matter.</summary>
public sealed record GameServerRequestArgs(
    string playerId, string gameId, string region, int gameMode, string roomCode = "", string lastHost = "", string eventId = "");
