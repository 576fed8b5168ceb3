namespace Protocol.Rooms;

/// <summary>Queries about the current room that work for both kinds of room.</summary>
public static class GameDataExtensions
{
    public static string GetRoomCode(this GameData data) => data.Game?.Code ?? Settings(data)?.code ?? "";

    public static List<IPlayer>? GetInGamePlayers(this GameData data)
    {
        if (data.Game is not null) return [.. data.Game.Players];
        // An actor-component room has only this one list of players.
        return data.GetAllGamePlayersInclGameEnd();
    }

    /// <summary>Number of seats in the room; 0 if it is not known.</summary>
    public static int GetMaxNeeded(this GameData data) => data.Game?.GameSettings?.MaxPlayers ?? Settings(data)?.maxPlayers ?? 0;

    /// <summary>Whether the room has no seat left for another player.</summary>
    public static bool IsFull(this GameData data)
    {
        int seats = data.GetMaxNeeded();
        int players = data.GetInGamePlayers()?.Count ?? 0;
        return seats > 0 && players >= seats;
    }

    public static string GetEventId(this GameData data) => data.EventId;

    /// <summary>Whether a classic room is locked. Always false in an actor-component room.</summary>
    public static bool GetLockRoom(this GameData data) => data.Game?.GameSettings?.LockRoom ?? false;
    public static string GetMatchId(this GameData data) => data.Game?.MatchId ?? Settings(data)?.MatchId ?? "";

    /// <summary>Always empty. Not in use.</summary>
    public static string GetMatchSessionId(this GameData data) => "";
    public static int GetMinPlayerCount(this GameData data) => data.Game?.GameSettings?.MinPlayers ?? Settings(data)?.minNeeded ?? 0;

    /// <summary>Latency in milliseconds from which a player's character would be slowed down. Not in use.</summary>
    public static int GetLatencyThresholdForSpeedCompensation(this GameData data) =>
        Positive(Settings(data)?.latencyThresholdForSpeedCompensation, fallback: 1000);

    public static float GetMinLatencySpeedMultiplier(this GameData data) => Positive(Settings(data)?.minLatencySpeedMultiplier, fallback: 1f);
    public static int GetLatencySpeedFactor(this GameData data) => Positive(Settings(data)?.latencySpeedFactor, fallback: 300);

    /// <summary>Latency in milliseconds below which the client also reports its hits as a component.</summary>
    public static int GetRegisterKillLatency(this GameData data) => Positive(Settings(data)?.registerKillLatencyThreshold, fallback: 300);

    public static int GetBulletFireCompensationLatency(this GameData data) =>
        Positive(Settings(data)?.bulletFireCompensationLatency, fallback: 50);

    public static float GetAutoAimRangeMultiplier(this GameData data) => Positive(Settings(data)?.AutoAimRangeMultiplier, fallback: 1f);

    static GeneralSettings? Settings(GameData data) =>
        data.State?.Cache?.GameActor.FindOne<GeneralSettings>(Types.GENERAL_SETTINGS);

    static int Positive(int? value, int fallback) => value > 0 ? value.Value : fallback;
    static float Positive(float? value, float fallback) => value > 0 ? value.Value : fallback;
}
