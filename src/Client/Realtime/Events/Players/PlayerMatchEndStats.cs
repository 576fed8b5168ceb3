using System.Globalization;
using Protocol;

namespace Client;

/// <summary>What the player did in a match, flat: nested records give one entry a value.</summary>
public sealed class PlayerMatchEndStats : CoreEvent
{
    /// <summary>Records about power-ups keep their name before each entry, and are also told as one text.</summary>
    static readonly HashSet<string> sPowerKeys = ["uspu", "eqpu", "eqpl"];

    public readonly Dictionary<string, object?> stats = [];
    public readonly Dictionary<string, object?> powerStats = [];

    public PlayerMatchEndStats(KeyValues? sfsObj)
    {
        foreach (string key in sfsObj?.Keys ?? []) Store(key, sfsObj!.Get(key));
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
            powerStats[key] = string.Join(',', record.Keys.Select(k => string.Create(CultureInfo.InvariantCulture, $"{k}:{record.Get(k)}")));
        foreach (string inner in record.Keys) Store(isPower ? $"{key}_{inner}" : inner, record.Get(inner));
    }
}
