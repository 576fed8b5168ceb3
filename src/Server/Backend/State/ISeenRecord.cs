namespace Server;

/// <summary>The part of a game record that other players see. Reading only this part skips all the rest, however long it is.</summary>
public interface ISeenRecord
{
    IReadOnlyDictionary<string, int> Statistics { get; }
    IReadOnlyList<string> Unlocked { get; }
    IReadOnlyList<string> Owned { get; }
    IReadOnlyDictionary<string, string> Equipped { get; }
    IReadOnlyDictionary<string, string> CustomInfo { get; }

    int Statistic(string key);
}
