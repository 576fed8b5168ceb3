using System.Text.Json.Serialization;

namespace Client;

/// <summary>Which options stand on which tab of the match settings.</summary>
public sealed class GamePlaySettingDetail
{
    const int kColumns = 2;

    [JsonPropertyName("general")] public List<GamePlaySettingInfo> GeneralOptions { get; set; } = [];
    [JsonPropertyName("murder_mystery")] public List<GamePlaySettingInfo> MurderMysteryOptions { get; set; } = [];
    [JsonPropertyName("hide_seek")] public List<GamePlaySettingInfo> HideAndSeekOptions { get; set; } = [];
    [JsonPropertyName("cops_robber")] public List<GamePlaySettingInfo> CopsAndRobberOptions { get; set; } = [];
    [JsonPropertyName("strm_prv")] public List<GamePlaySettingInfo> StreamerPrivacyOptions { get; set; } = [];

    /// <summary>The rows of a tab. Options that the room's mode does not know leave no holes.</summary>
    public List<GamePlaySettingInfo[]> GetPositiveRoleSetting(QZSettingType type) => GetOptionsinTwoColumnFormat((type switch
    {
        QZSettingType.eMurderMystery => MurderMysteryOptions,
        QZSettingType.eHideAndSeek => HideAndSeekOptions,
        QZSettingType.eCopsAndRobber => CopsAndRobberOptions,
        QZSettingType.eStreamerPrivacy => StreamerPrivacyOptions,
        _ => GeneralOptions,
    }).FindAll(entry => GamePlaySettingManager.IsOffered(entry.SettingId)));

    public static List<GamePlaySettingInfo[]> GetOptionsinTwoColumnFormat(List<GamePlaySettingInfo> list) => [.. list.Chunk(kColumns)];
}
