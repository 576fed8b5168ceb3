namespace Client;

/// <summary>Describes the match for which a realtime server is needed. Texts that are unknown or don't matter are empty.</summary>
public sealed record GameServerRequestArgs(
    string playerId, string gameId, string region, int gameMode, string roomCode = "", string lastHost = "", string eventId = "");
