/*
 * Keeps one shared settings object, created by the first GetInstance call and replaced by each
 * Load. When neither text parses, Load builds a single default entry, and it then enables the
 * languages of the first entry. Parse turns an empty list into null, so ConfigDetails can index
 * entry 0.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Loads the remote settings, and gives access to them.</summary>
public sealed class GameSettingsManager
{
    static GameSettingsManager? sInstance;

    [JsonPropertyName(GameSettingsJSONFields.RootKey)] public List<GameSettingsConfig>? Items { get; set; }

    public static GameSettingsConfig ConfigDetails => GetInstance().Items![0];
    public static string RandomNickName => ConfigDetails.RandomNickName;

    public static GameSettingsManager GetInstance()
    {
        if (sInstance is null)
            Load();
        return sInstance!;
    }

    public static void Load()
    {
        // If the synced file is damaged, the one that came with the game is read.
        var loaded = Parse(Util.ReadTextFromFileOrResource(GameSettingsJSONFields.JSONFileName))
            ?? Parse(Util.ReadTextFromResource(GameSettingsJSONFields.JSONFileName))
            ?? new GameSettingsManager { Items = [new GameSettingsConfig()] };
        // Set before the languages are enabled, so a GetInstance call made from there wouldn't
        // load again.
        sInstance = loaded;
        ScriptLocalization.EnableLanguagesInDataSources(loaded.Items![0].GetAllLanguages());
    }

    /// <summary>
    /// A ConfigDetails object fetched earlier keeps its old values.
    /// </summary>
    public static void Reload()
    {
        Load();
        Store.GetInstance().Reload();
    }

    public static bool IsValidConfig(string fileContents) => Parse(fileContents) is not null;

    static GameSettingsManager? Parse(string? text) => ConfigFile.Parse<GameSettingsManager>(text) is { Items.Count: > 0 } settings ? settings : null;
}
