/*
 * Holds the voice chat rules read from JSON and looks them up by id, setting type or room
 * visibility. After reading, OnDeserialized turns the setting ids in the items and their game
 * states into references, which MayTalk and MayListen depend on.
 */
using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>All rules for the voice chat, from the settings file.</summary>
public sealed class VoiceChatSettingsConfigManager : IJsonOnDeserialized
{
    [JsonPropertyName(VoiceChatSettingsJSONFields.RootKey)] public VoiceChatSettingsConfig[] Items { get; init; } = [];
    [JsonPropertyName(VoiceChatSettingsJSONFields.ConfigsKey)] public Dictionary<string, VoiceMuteSettingConfig> Configs { get; init; } = [];
    [JsonPropertyName(VoiceChatSettingsJSONFields.CanSpectatorsJoinVoiceChatKey)] public bool CanSpectatorsJoinVoiceChat { get; init; }
    [JsonPropertyName(VoiceChatSettingsJSONFields.PrivateVoiceChatMinPlayerCountKey)] public int PrivateVoiceChatMinPlayerCount { get; init; } = 2;
    [JsonPropertyName(VoiceChatSettingsJSONFields.PublicVoiceChatMinPlayerCountKey)] public int PublicVoiceChatMinPlayerCount { get; init; } = 3;

    public VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(string id) => Array.Find(Items, item => item.Id == id);
    public VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(int settingType) => Array.Find(Items, item => item.SettingType == settingType);
    /// <summary>
    /// An id that is missing from Configs gets the "all" entry instead; the result is null only if
    /// that is missing too.
    /// </summary>
    public VoiceMuteSettingConfig? GetMuteSettingConfig(string id) => Configs.GetValueOrDefault(id) ?? Configs.GetValueOrDefault(VoiceConfigValues.All);
    public int GetMinPlayerCountForVoiceChat(bool isRoomPublic) => isRoomPublic ? PublicVoiceChatMinPlayerCount : PrivateVoiceChatMinPlayerCount;

    /// <summary>
    /// Runs once the properties are filled, so Configs is complete wherever its key stands in the
    /// file.
    /// </summary>
    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (VoiceChatSettingsConfig item in Items)
        {
            item.SpectateSetting = GetMuteSettingConfig(item.SpectateConfigId);
            // Without this link, MicState and SpeakerState would be None, and nobody could talk or
            // listen in that state.
            foreach (VoiceGameStateConfig state in item.GameStates.Values) state.MuteSetting = GetMuteSettingConfig(state.SettingId);
        }
    }
}
