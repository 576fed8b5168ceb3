namespace Protocol.Rooms;

/// <summary>Statistics and wallet of a player as the room shows them.</summary>
public interface IPlayerGame
{
    IReadOnlyDictionary<string, int>? Stats { get; }
    IReadOnlyDictionary<string, int>? Wallet { get; }
    int GetLevel();
}
