namespace VelMora.Voice;

/// <summary>Who is in which voice channel, as far as this player is told.</summary>
public sealed class VoiceChannelManager
{
    readonly Dictionary<string, VoiceChannelDetails> channelRosterDict = [];

    public VoiceChannelDetails? GetChannelDetails(string channelId) => channelRosterDict.GetValueOrDefault(channelId);
    public IVoiceChannelParticipant? GetParticipant(string channelId, string playerId) => GetChannelDetails(channelId)?.GetParticipant(playerId);

    /// <summary>The first one opens the channel.</summary>
    public void AddParticipantToRoster(string channelId, IVoiceChannelParticipant participant)
    {
        if (!channelRosterDict.TryGetValue(channelId, out var channel)) channelRosterDict[channelId] = channel = new VoiceChannelDetails(channelId);
        channel.AddParticipant(participant);
    }

    public void RemoveParticipantFromRoster(string channelId, string playerId) => GetChannelDetails(channelId)?.RemoveParticipant(playerId);
    public void RemoveChannel(string channelId) => channelRosterDict.Remove(channelId);
}
