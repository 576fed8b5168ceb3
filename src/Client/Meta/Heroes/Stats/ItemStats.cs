namespace Client;

/// <summary>A table of stats.</summary>
public sealed class ItemStats : IItemStats
{
    Dictionary<string, Stat> mStats = [];

    public void SetStat(string property, Stat stat) => mStats[property] = stat;
    public void SetStats(Dictionary<string, Stat> stats) => mStats = stats;
    public Stat GetStat(string property) => mStats.GetValueOrDefault(property) ?? Stat.Default(property);
    public Dictionary<string, Stat> GetAllStats() => mStats;

    /// <summary>Shares the stats of another table instead of copying them, so later changes show in both.</summary>
    public void Copy(IItemStats other) => mStats = other.GetAllStats();

    public void SetStatValueAsBase(IItemStats other)
    {
        foreach (var (key, stat) in other.GetAllStats()) mStats[key] = new Stat(stat.Property, stat.Value);
    }
}
