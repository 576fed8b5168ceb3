namespace Client;

/// <summary>A player's statistics for one round, by key.</summary>
public class VLRoundStats
{
    public virtual string roundId { get; set; } = "";
    public virtual Dictionary<string, VLValue> stats { get; set; } = [];

    public virtual void AddStat(string key, object? value)
    {
        if (stats.TryGetValue(key, out VLValue? existing)) existing.valueObject = value;
        else stats[key] = new VLProtoValue(value);
    }

    /// <summary>Replaces all statistics.</summary>
    public virtual void SetStats(Dictionary<string, VLValue> map) => stats = map;

    /// <summary>Adds statistics. Those with the same key are replaced, all others stay.</summary>
    public void SetStatsFromDictionary(IReadOnlyDictionary<string, object?> map)
    {
        foreach (var (key, value) in map) AddStat(key, value);
    }
}
