/*
 * Pairs a microphone rule with a loudspeaker rule; game states use both, while spectators take
 * only MicState from theirs.
 */
using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>Who may talk and who may listen.</summary>
public sealed class VoiceMuteSettingConfig
{
    [JsonPropertyName("mic")] public VoiceTalkState MicState { get; init; }
    [JsonPropertyName("spk")] public VoiceTalkState SpeakerState { get; init; }
    [JsonPropertyName("unmute")] public VoiceTalkState ForceUnmute { get; init; }
}
