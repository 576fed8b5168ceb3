/*
 * Maps player ids to the participants of one channel. It stores the objects it is given, so mute
 * changes made here show wherever the same object is held.
 */
namespace VelMora.Voice;

/// <summary>A voice channel and its participants.</summary>
public sealed class VoiceChannelDetails(string channelId)
{
    readonly Dictionary<string, IVoiceChannelParticipant> participants = [];

    /// <summary>
    /// This is a live view; adding a new player while looping over it makes the loop throw.
    /// </summary>
    public IEnumerable<IVoiceChannelParticipant> GetParticipants() => participants.Values;
    public string GetChannelId() => channelId;
    public bool ContainsParticipant(string participantId) => participants.ContainsKey(participantId);
    public IVoiceChannelParticipant? GetParticipant(string participantId) => participants.GetValueOrDefault(participantId);
    /// <summary>
    /// A player who is already listed is replaced, along with their mute state.
    /// </summary>
    public void AddParticipant(IVoiceChannelParticipant participant) => participants[participant.GetPlayerId()] = participant;
    public void RemoveParticipant(string playerId) => participants.Remove(playerId);
    public void SetMicMutedForParticipant(string participantId, bool isMuted) => GetParticipant(participantId)?.SetMicMuted(isMuted);
    public void SetSpeakerMutedForParticipant(string participantId, bool isMuted) => GetParticipant(participantId)?.SetSpeakerMuted(isMuted);

    /// <summary>
    /// Passing false also clears players silenced individually, so VoiceChatSDKManager marks those
    /// again afterwards.
    /// </summary>
    public void SetSpeakerMutedForOthersExceptPlayer(string excludePlayerId, bool isMuted)
    {
        foreach (var (id, participant) in participants)
            if (id != excludePlayerId) participant.SetSpeakerMuted(isMuted);
    }
}
