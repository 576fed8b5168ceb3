using System.Globalization;
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace VelMora.Core;

/// <summary>A voice chat setting that rooms can have: who may talk and listen in each state of a match.</summary>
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

    /// <summary>Decides whether spectators may talk. Set when the file is read, from <see cref="SpectateConfigId"/>.</summary>
    [JsonIgnore] public VoiceMuteSettingConfig? SpectateSetting { get; internal set; }

    /// <summary>Rules for a state of the match. States that are missing in the file have the same rules as the first state there.</summary>
    public VoiceGameStateConfig? GetVoiceGameStateConfig(SubState gameState)
    {
        string number = ((int)gameState).ToString(CultureInfo.InvariantCulture);
        return GameStates.TryGetValue(number, out VoiceGameStateConfig? rules) ? rules : GameStates.Values.FirstOrDefault();
    }

    /// <summary>Whether a player may talk. Client and server both check this.</summary>
    public bool MayTalk(SubState gameState, bool isAlive, bool isSpectator)
    {
        VoiceGameStateConfig? rules = GetVoiceGameStateConfig(gameState);
        VoiceTalkState whoMayTalk = GetVoiceTalkStateForMic(rules, isSpectator);
        return IsAudioAllowed(whoMayTalk, isAlive);
    }

    /// <summary>Whether a player may hear the others.</summary>
    public bool MayListen(SubState gameState, bool isAlive)
    {
        VoiceTalkState whoMayListen = GetVoiceTalkStateForSpeaker(GetVoiceGameStateConfig(gameState));
        return IsAudioAllowed(whoMayListen, isAlive);
    }

    VoiceTalkState GetVoiceTalkStateForMic(VoiceGameStateConfig? gameStateConfig, bool isSpectator)
    {
        if (gameStateConfig is null) return VoiceTalkState.None;
        if (!isSpectator) return gameStateConfig.MicState;
        return SpectateSetting?.MicState ?? VoiceTalkState.None;
    }

    /// <summary>Who may listen. Spectators hear the same as players.</summary>
    static VoiceTalkState GetVoiceTalkStateForSpeaker(VoiceGameStateConfig? gameStateConfig) => gameStateConfig?.SpeakerState ?? VoiceTalkState.None;

    static bool IsAudioAllowed(VoiceTalkState voiceTalkState, bool isAlive) => voiceTalkState switch
    {
        VoiceTalkState.None => false,
        VoiceTalkState.AliveOnly => isAlive,
        VoiceTalkState.DeadOnly => !isAlive,
        _ => true,
    };
}
