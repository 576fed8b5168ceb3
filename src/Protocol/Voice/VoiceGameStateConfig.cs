using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>The voice rules of one state of a match.</summary>
public sealed class VoiceGameStateConfig
{
    [JsonPropertyName("setting")] public string SettingId { get; init; } = "";
    [JsonPropertyName("unmute_spk")] public VoiceTalkState ForceUnmuteSpeaker { get; init; }
    [JsonPropertyName("unmute_mic")] public VoiceTalkState ForceUnmuteMic { get; init; }

    /// <summary>Found by its id when the file is read.</summary>
    [JsonIgnore] public VoiceMuteSettingConfig? MuteSetting { get; internal set; }
    [JsonIgnore] public VoiceTalkState MicState => MuteSetting?.MicState ?? VoiceTalkState.None;
    [JsonIgnore] public VoiceTalkState SpeakerState => MuteSetting?.SpeakerState ?? VoiceTalkState.None;

    /// <summary>Whether somebody's microphone or loudspeaker is switched on whatever he has chosen himself.</summary>
    public bool ForcesUnmute(bool isMic, bool isAlive) => (isMic ? ForceUnmuteMic : ForceUnmuteSpeaker) switch
    {
        VoiceTalkState.All => true,
        VoiceTalkState.AliveOnly => isAlive,
        VoiceTalkState.DeadOnly => !isAlive,
        _ => false,
    };
}
