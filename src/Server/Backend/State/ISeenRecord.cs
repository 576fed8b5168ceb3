namespace Server;

/// <summary>What others see of a player's record. Whoever only looks at him passes over all the rest, however long it is.</summary>
public interface ISeenRecord
{
    IReadOnlyDictionary<string, int> Statistics { get; }
    IReadOnlyList<string> Unlocked { get; }
    IReadOnlyList<string> Owned { get; }
    IReadOnlyDictionary<string, string> Equipped { get; }
    IReadOnlyDictionary<string, string> CustomInfo { get; }

    int Statistic(string key);
}
