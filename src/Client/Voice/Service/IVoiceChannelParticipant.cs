namespace VelMora.Voice;

/// <summary>A player in a voice channel.</summary>
public interface IVoiceChannelParticipant
{
    string GetPlayerId();

    /// <summary>Whether the player's microphone is muted.</summary>
    bool DidMuteMic();
    void SetMicMuted(bool isMuted);

    /// <summary>Whether the player can't be heard on this device, because they are silenced or the speaker is muted.</summary>
    bool IsSpeakerMuted();
    void SetSpeakerMuted(bool isMuted);
}
