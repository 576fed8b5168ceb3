using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>Rules for the voice chat in one state of a match.</summary>
public sealed class VoiceGameStateConfig
{
    [JsonPropertyName("setting")] public string SettingId { get; init; } = "";
    [JsonPropertyName("unmute_spk")] public VoiceTalkState ForceUnmuteSpeaker { get; init; }
    [JsonPropertyName("unmute_mic")] public VoiceTalkState ForceUnmuteMic { get; init; }

    /// <summary>Who may talk and listen. Set when the file is read, from <see cref="SettingId"/>.</summary>
    [JsonIgnore] public VoiceMuteSettingConfig? MuteSetting { get; internal set; }
    [JsonIgnore] public VoiceTalkState MicState => MuteSetting?.MicState ?? VoiceTalkState.None;
    [JsonIgnore] public VoiceTalkState SpeakerState => MuteSetting?.SpeakerState ?? VoiceTalkState.None;

    /// <summary>Whether this state of the match switches on the microphone or loudspeaker of a player who has muted it in an earlier room.</summary>
    public bool ForcesUnmute(bool isMic, bool isAlive)
    {
        VoiceTalkState unmuted = isMic ? ForceUnmuteMic : ForceUnmuteSpeaker;
        return unmuted switch
        {
            VoiceTalkState.All => true,
            VoiceTalkState.AliveOnly => isAlive,
            VoiceTalkState.DeadOnly => !isAlive,
            _ => false,
        };
    }
}
