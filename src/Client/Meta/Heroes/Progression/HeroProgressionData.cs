using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Client;

/// <summary>The kinds of upgrades, and the upgrade tree of each hero.</summary>
public sealed partial class HeroProgressionData
{
    public const string JSON_FILENAME = "jsons/upgrades", ROOT_KEY = "upgrades", VERSION_LABEL = "1.0";

    const string kTreeFile = "jsons/{0}", kMap = "map";

    /// <summary>Keys of the major upgrades, by the id of the hero level that they lead to.</summary>
    readonly Dictionary<string, string> mLevelMap = [];

    public Dictionary<string, HeroProgressionConfig> Configs { get; private set; } = [];
    public Dictionary<string, ModElement> Mods { get; private set; } = [];
    public Dictionary<string, Dictionary<string, UpgradeTreeElement>> TreeElements { get; } = [];

    /// <summary>Loads the data. If a file can't be read, what was loaded before is kept.</summary>
    public void Load(IEnumerable<HeroData?> heroes)
    {
        if (ConfigFile.Read<UpgradesFile>(JSON_FILENAME) is { Configs.Count: > 0 } read)
        {
            Configs = read.Configs;
            Mods = read.Mods;
        }
        foreach (var hero in heroes)
            if (hero is not null && GetTreeElements(hero.BaseId) is { } tree) TreeElements[hero.BaseId] = tree;
    }

    /// <summary>Reads a hero's upgrade tree from its file, and stores which upgrade leads to which level. Null if there is no valid file.</summary>
    public Dictionary<string, UpgradeTreeElement>? GetTreeElements(string baseId)
    {
        // The id comes from a downloaded file and becomes part of a file name, so it must not contain a path.
        if (!PlainName().IsMatch(baseId)) return null;
        var file = ConfigFile.Read<Dictionary<string, Dictionary<string, JsonElement>>>(string.Format(CultureInfo.InvariantCulture, kTreeFile, baseId));
        if (!file.TryGetValue(baseId, out var nodes) || !file.TryGetValue(kMap, out var map)) return null;
        if (map.Values.Any(key => key.ValueKind != JsonValueKind.String)) return null;
        var tree = new Dictionary<string, UpgradeTreeElement>();
        foreach (var (key, node) in nodes)
        {
            if (ConfigFile.Parse<UpgradeTreeElement>(node.GetRawText()) is not { } element) return null;
            element.NodeId = key;
            tree[key] = element;
        }
        foreach (var (level, key) in map) mLevelMap[level] = key.GetString()!;
        return tree;
    }

    public UpgradeTreeElement? GetTreeElement(string baseId, string levelId) =>
        TreeElements.GetValueOrDefault(baseId)?.GetValueOrDefault(GetMajorUpgradeId(levelId));
    public string GetMajorUpgradeId(string levelId) => mLevelMap.GetValueOrDefault(levelId, "");
    public ModElement? GetMod(string modId) => Mods.GetValueOrDefault(modId);

    [GeneratedRegex("^[A-Za-z0-9_-]+$")]
    private static partial Regex PlainName();

    /// <summary>Contents of the upgrades file, which all heroes share.</summary>
    sealed class UpgradesFile
    {
        [JsonPropertyName("upgrades")] public Dictionary<string, HeroProgressionConfig> Configs { get; set; } = [];
        [JsonPropertyName("mods")] public Dictionary<string, ModElement> Mods { get; set; } = [];
    }
}
