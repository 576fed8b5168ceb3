namespace Client;

/// <summary>What a realtime server is needed for. Empty values don't matter.</summary>
public sealed record GameServerRequestArgs(
    string playerId, string gameId, string region, int gameMode, string roomCode = "", string lastHost = "", string eventId = "");
