namespace Protocol.Rooms;

/// <summary>Recognises bots by their player ids.</summary>
public static class GamePeople
{
    public const string IdPrefix = "bot";

    public static bool IsOne(string playerId) => playerId.StartsWith(IdPrefix, StringComparison.Ordinal);
}
