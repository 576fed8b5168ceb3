namespace Protocol.Rooms;

/// <summary>Recognises bots by their player ids.</summary>
public static class BotIds
{
    public const string IdPrefix = "bot";

    public static bool IsBot(string playerId) => playerId.StartsWith(IdPrefix, StringComparison.Ordinal);
}
