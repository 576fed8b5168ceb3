/*
 * Holds the option lists that JSON supplies and turns one at a time into rows: the list is picked
 * by type, filtered by the current mode, then split in pairs.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The options on each tab of the match settings.</summary>
public sealed class GamePlaySettingDetail
{
    const int kColumns = 2;

    [JsonPropertyName("general")] public List<GamePlaySettingInfo> GeneralOptions { get; set; } = [];
    [JsonPropertyName("murder_mystery")] public List<GamePlaySettingInfo> MurderMysteryOptions { get; set; } = [];
    [JsonPropertyName("hide_seek")] public List<GamePlaySettingInfo> HideAndSeekOptions { get; set; } = [];
    [JsonPropertyName("cops_robber")] public List<GamePlaySettingInfo> CopsAndRobberOptions { get; set; } = [];
    [JsonPropertyName("strm_prv")] public List<GamePlaySettingInfo> StreamerPrivacyOptions { get; set; } = [];

    /// <summary>The rows of a tab, without options that the room's mode doesn't have.</summary>
    public List<GamePlaySettingInfo[]> GetPositiveRoleSetting(QZSettingType type)
    {
        var options = type switch
        {
            QZSettingType.eMurderMystery => MurderMysteryOptions,
            QZSettingType.eHideAndSeek => HideAndSeekOptions,
            QZSettingType.eCopsAndRobber => CopsAndRobberOptions,
            QZSettingType.eStreamerPrivacy => StreamerPrivacyOptions,
            _ => GeneralOptions,
        };
        // Filtering comes before the split, so a dropped option leaves no gap. The mode is read at
        // this moment, so the rows must be fetched again when it changes.
        var offered = options.FindAll(entry => GamePlaySettingManager.IsOffered(entry.SettingId));
        return GetOptionsinTwoColumnFormat(offered);
    }

    /// <summary>
    /// The order is kept and the last row may be short: five options give rows of 2, 2 and 1.
    /// </summary>
    public static List<GamePlaySettingInfo[]> GetOptionsinTwoColumnFormat(List<GamePlaySettingInfo> list) => [.. list.Chunk(kColumns)];
}
