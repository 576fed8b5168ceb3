namespace Protocol.Rooms;

/// <summary>Tells the game's own people, who fill the rooms, from players.</summary>
public static class GamePeople
{
    public const string IdPrefix = "bot";

    public static bool IsOne(string playerId) => playerId.StartsWith(IdPrefix, StringComparison.Ordinal);
}
