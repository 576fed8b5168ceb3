/*
 * Holds map bundles and mode settings read from one JSON file, and looks them up by text keys made
 * from the enums. Load must run first; before it, both tables are empty and lookups return null.
 */
using System.Globalization;
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>Content addresses of the maps, and settings of some modes.</summary>
public sealed class GameDataConfig : IConfigData
{
    public const string TRY_KEY = "try";
    // Both tutorials are played on the same map.
    public const string TUT_KEY = "ftue_map";
    public const string RUMBLE_KEY = "ftue_map";

    [JsonIgnore] public string FileName => "jsons/gamedata";
    [JsonIgnore] public string RootKey => "gamedata";
    [JsonPropertyName("bundles")] public Dictionary<string, BundleInfoConfig> Bundles { get; set; } = [];
    [JsonPropertyName("mdset")] public Dictionary<string, GameModeSettingConfig> ModeSettings { get; set; } = [];

    public void Load()
    {
        // Reads into a second instance and takes over its dictionaries, so references to the old
        // ones go stale.
        var read = ConfigFile.Read<GameDataConfig>(FileName);
        Bundles = read.Bundles;
        ModeSettings = read.ModeSettings;
    }

    public BundleInfoConfig? GetBundleInfoConfig(string key) => Bundles.GetValueOrDefault(key);
    /// <summary>
    /// Keys of maps must be in lower case in the file.
    /// </summary>
    public BundleInfoConfig? GetBundleInfoConfig(GameMap map) => GetBundleInfoConfig(map.ToString().ToLowerInvariant());
    /// <summary>
    /// Modes are keyed by number: a mode with value 3 is found under "3".
    /// </summary>
    public GameModeSettingConfig? GetModeSetting(GameMode mode) => ModeSettings.GetValueOrDefault(((int)mode).ToString(CultureInfo.InvariantCulture));
}
