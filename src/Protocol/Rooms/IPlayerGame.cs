namespace Protocol.Rooms;

/// <summary>Statistics, wallet and level of a player in a room.</summary>
public interface IPlayerGame
{
    IReadOnlyDictionary<string, int>? Stats { get; }
    IReadOnlyDictionary<string, int>? Wallet { get; }
    int GetLevel();
}
