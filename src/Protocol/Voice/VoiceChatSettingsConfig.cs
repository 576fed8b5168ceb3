using System.Globalization;
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace VelMora.Core;

/// <summary>One way to handle voices: who may talk and listen in each state of a match.</summary>
public sealed class VoiceChatSettingsConfig
{
    [JsonPropertyName("id")] public string Id { get; init; } = "";
    [JsonPropertyName("type")] public int SettingType { get; init; }
    [JsonPropertyName("ctype")] public VoiceChannelConnectionType ConnectionType { get; init; }
    [JsonPropertyName("nm")] public string NameNonLocalized { get; init; } = "";
    [JsonPropertyName("desc")] public string DescNonLocalized { get; init; } = "";
    [JsonPropertyName("gamestates")] public OrderedDictionary<string, VoiceGameStateConfig> GameStates { get; init; } = [];
    [JsonPropertyName("nm_loc")] public string NameLocalizedKey { get; init; } = "";
    [JsonPropertyName("desc_loc")] public string DescLocalizedKey { get; init; } = "";
    [JsonPropertyName("spec")] public string SpectateConfigId { get; init; } = "";

    /// <summary>Found by its id when the file is read.</summary>
    [JsonIgnore] public VoiceMuteSettingConfig? SpectateSetting { get; internal set; }

    /// <summary>A state that the file leaves out is handled like its first one.</summary>
    public VoiceGameStateConfig? GetVoiceGameStateConfig(SubState gameState) =>
        GameStates.TryGetValue(((int)gameState).ToString(CultureInfo.InvariantCulture), out VoiceGameStateConfig? named) ? named
            : GameStates.Values.FirstOrDefault();

    /// <summary>Whether somebody's microphone may be open. Client and server both ask here.</summary>
    public bool LetsTalk(SubState gameState, bool isAlive, bool isSpectator) =>
        IsAudioAllowed(GetVoiceTalkStateForMic(GetVoiceGameStateConfig(gameState), isSpectator), isAlive);

    /// <summary>Whether somebody may hear the others.</summary>
    public bool LetsListen(SubState gameState, bool isAlive) =>
        IsAudioAllowed(GetVoiceTalkStateForSpeaker(GetVoiceGameStateConfig(gameState)), isAlive);

    VoiceTalkState GetVoiceTalkStateForMic(VoiceGameStateConfig? gameStateConfig, bool isSpectator) => gameStateConfig is null ? VoiceTalkState.None
        : isSpectator ? SpectateSetting?.MicState ?? VoiceTalkState.None
        : gameStateConfig.MicState;

    /// <summary>Who only watches hears what the players do.</summary>
    static VoiceTalkState GetVoiceTalkStateForSpeaker(VoiceGameStateConfig? gameStateConfig) => gameStateConfig?.SpeakerState ?? VoiceTalkState.None;

    static bool IsAudioAllowed(VoiceTalkState voiceTalkState, bool isAlive) => voiceTalkState switch
    {
        VoiceTalkState.None => false,
        VoiceTalkState.AliveOnly => isAlive,
        VoiceTalkState.DeadOnly => !isAlive,
        _ => true,
    };
}
