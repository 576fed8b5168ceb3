using System.Globalization;
using Protocol;

namespace Client;

/// <summary>The player's statistics at the end of a match. Nested records are flattened, so that each value has its own entry.</summary>
public sealed class PlayerMatchEndStats : CoreEvent
{
    /// <summary>
    /// Names of the records about power-ups. In <see cref="stats"/>, the keys of their entries begin with the name of the record. In
    /// <see cref="powerStats"/>, each record is a single text.
    /// </summary>
    static readonly HashSet<string> sPowerKeys = ["uspu", "eqpu", "eqpl"];

    public readonly Dictionary<string, object?> stats = [];
    public readonly Dictionary<string, object?> powerStats = [];

    public PlayerMatchEndStats(KeyValues? sfsObj)
    {
        if (sfsObj is null) return;
        foreach (string key in sfsObj.Keys) Store(key, sfsObj.Get(key));
    }

    void Store(string key, object? value)
    {
        if (value is not KeyValues record)
        {
            stats[key] = value;
            return;
        }
        bool isPower = sPowerKeys.Contains(key);
        if (isPower && record.Count > 0)
        {
            var entries = record.Keys.Select(name => string.Create(CultureInfo.InvariantCulture, $"{name}:{record.Get(name)}"));
            powerStats[key] = string.Join(',', entries);
        }
        foreach (string name in record.Keys)
        {
            string fullName = isPower ? $"{key}_{name}" : name;
            Store(fullName, record.Get(name));
        }
    }
}
