/*
 * Reads the options and their layout from a JSON config file into one shared instance. GetInstance
 * loads it on first use, while Reload replaces it and then has QZGamePlaySettingDetail, which
 * keeps its own reference to the layout list, take the new one.
 */
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>The file that defines all options of the match settings and their layout.</summary>
public sealed class QZGameSettingDetails
{
    public const string ServerKey = "zor_gameSettingsUI";
    const string JSONFileName = "jsons/" + ServerKey;
    const string gameSettingRootKey = "zor_gamesettings_UI", gameSettingUILayoutRootKey = "zor_setting_layout";

    static QZGameSettingDetails? _instance;

    [JsonPropertyName(gameSettingRootKey)] public List<QZGameSettingItem>? GameSettingDetails { get; set; }
    [JsonPropertyName(gameSettingUILayoutRootKey)] public List<GamePlaySettingDetail>? GameSettingUILayoutDetails { get; set; }

    public static QZGameSettingDetails GetInstance() => _instance ?? Load();

    /// <summary>
    /// Called alone, this leaves QZGamePlaySettingDetail on the old layout while option lookups
    /// already use the new file.
    /// </summary>
    public static QZGameSettingDetails Load()
    {
        _instance = ConfigFile.Read<QZGameSettingDetails>(JSONFileName);
        return _instance;
    }

    public static void Reload()
    {
        Load();
        QZGamePlaySettingDetail.GetInstance().Reload();
    }

    public Sprite? GetInfoIconFor(string name) => IconManager.Instance.GetIconSprite(name);
    /// <summary>
    /// Null if the list or the option is missing; of duplicates, the first counts.
    /// </summary>
    public QZGameSettingItem? GetSettingDetailFor(GameSettingOption option) => GameSettingDetails?.Find(item => item.GameSettingOption == option);
    public List<QZGameSettingItem>? GetAvaiableGameSettingsFor(GameMode mode) => GameSettingDetails?.FindAll(item => item.AppliesTo(mode));
}
