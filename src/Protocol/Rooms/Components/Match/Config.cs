/*
 * Carries a text dictionary nested under the key "d", which the constructor unpacks and ToSFS
 * packs again.
 */
namespace Protocol.Rooms;

/// <summary>Numbers for the clients in a room, by key. Each is sent as text.</summary>
public sealed class Config : CompData
{
    public const string TIME_DURATION = "td";
    public const string DAMAGE_OVER_TIME_DURATION = "dotd";
    public const string SIZE = "sz";

    readonly Dictionary<string, string> stats = [];

    public Config()
    {
    }

    public Config(KeyValues sfsObj)
    {
        // Without the nested object, the dictionary stays empty, not null.
        if (sfsObj.GetObject("d") is not { } d) return;
        foreach (string key in d.Keys) stats[key] = d.GetText(key) ?? "";
    }

    /// <summary>
    /// Callers get the live dictionary, so entries they add go out with the next ToSFS.
    /// </summary>
    public Dictionary<string, string> Stats => stats;

    public KeyValues ToSFS()
    {
        var d = new KeyValues(stats.Count);
        foreach (var (key, value) in stats) d.PutUtf(key, value);
        return new KeyValues(capacity: 1).PutObject("d", d);
    }
}
