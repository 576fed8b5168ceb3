namespace VelMora.Voice;

/// <summary>Stores the participants of voice channels, as far as they have been reported.</summary>
public sealed class VoiceChannelManager
{
    readonly Dictionary<string, VoiceChannelDetails> channelRosterDict = [];

    public VoiceChannelDetails? GetChannelDetails(string channelId) => channelRosterDict.GetValueOrDefault(channelId);
    public IVoiceChannelParticipant? GetParticipant(string channelId, string playerId) => GetChannelDetails(channelId)?.GetParticipant(playerId);

    /// <summary>Adds a participant, and also the channel if it is new.</summary>
    public void AddParticipantToRoster(string channelId, IVoiceChannelParticipant participant)
    {
        if (!channelRosterDict.TryGetValue(channelId, out var channel))
        {
            channel = new VoiceChannelDetails(channelId);
            channelRosterDict[channelId] = channel;
        }
        channel.AddParticipant(participant);
    }

    public void RemoveParticipantFromRoster(string channelId, string playerId) => GetChannelDetails(channelId)?.RemoveParticipant(playerId);
    public void RemoveChannel(string channelId) => channelRosterDict.Remove(channelId);
}
