/*
 * Holds two mute flags; setting them changes no sound, which VoiceChatSDKManager controls through
 * the voice client.
 */
namespace VelMora.Voice;

/// <summary>State of a player in a voice channel.</summary>
public sealed class VoiceParticipant(string playerId, bool isMicMuted) : IVoiceChannelParticipant
{
    /// <summary>
    /// The speaker flag starts as false.
    /// </summary>
    bool mIsMicMuted = isMicMuted, mIsSpeakerMuted;

    public string GetPlayerId() => playerId;
    public bool DidMuteMic() => mIsMicMuted;
    public void SetMicMuted(bool isMuted) => mIsMicMuted = isMuted;
    public bool IsSpeakerMuted() => mIsSpeakerMuted;
    public void SetSpeakerMuted(bool isMuted) => mIsSpeakerMuted = isMuted;
}
