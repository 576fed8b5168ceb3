using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>All voice rules, as the settings file gives them.</summary>
public sealed class VoiceChatSettingsConfigManager : IJsonOnDeserialized
{
    public const string JSONFileName = "jsons/zor_voicechatsettings";

    /// <summary>Stands in for every mute setting that the file lacks.</summary>
    const string All = "all";

    [JsonPropertyName("zor_voicechatsettings")] public VoiceChatSettingsConfig[] Items { get; init; } = [];
    [JsonPropertyName("configs")] public Dictionary<string, VoiceMuteSettingConfig> Configs { get; init; } = [];
    [JsonPropertyName("allow_vc_spec")] public bool CanSpectatorsJoinVoiceChat { get; init; }
    [JsonPropertyName("vpr_cnt")] public int PrivateVoiceChatMinPlayerCount { get; init; } = 2;
    [JsonPropertyName("vpub_cnt")] public int PublicVoiceChatMinPlayerCount { get; init; } = 3;

    public VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(string id) => Array.Find(Items, item => item.Id == id);
    public VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(int settingType) => Array.Find(Items, item => item.SettingType == settingType);
    public VoiceMuteSettingConfig? GetMuteSettingConfig(string id) => Configs.GetValueOrDefault(id) ?? Configs.GetValueOrDefault(All);
    public int GetMinPlayerCountForVoiceChat(bool isRoomPublic) => isRoomPublic ? PublicVoiceChatMinPlayerCount : PrivateVoiceChatMinPlayerCount;

    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (VoiceChatSettingsConfig item in Items)
        {
            item.SpectateSetting = GetMuteSettingConfig(item.SpectateConfigId);
            foreach (VoiceGameStateConfig state in item.GameStates.Values) state.MuteSetting = GetMuteSettingConfig(state.SettingId);
        }
    }
}
