namespace VelMora.Voice;

/// <summary>Somebody in a voice channel, as he is known here.</summary>
public interface IVoiceChannelParticipant
{
    string GetPlayerId();

    /// <summary>He has switched his own microphone off.</summary>
    bool DidMuteMic();
    void SetMicMuted(bool isMuted);

    /// <summary>He is not heard here, because this player does not want to.</summary>
    bool IsSpeakerMuted();
    void SetSpeakerMuted(bool isMuted);
}
