using Api;

namespace VelMora.Core.Models;

/// <summary>One page of a ranking, with the player's own row.</summary>
public sealed class VLLeaderboardReply(LeaderboardReply reply)
{
    public VLLeaderboardEntry? MyLeaderboardEntry { get; } = reply.Self is null ? null : new(reply.Self);
    public List<VLLeaderboardEntry> Standings { get; } = [.. reply.Standings.Select(row => new VLLeaderboardEntry(row))];
    public string DataAsJson => reply.DataAsJson;
    public long EndTime => reply.EndTime;
}
