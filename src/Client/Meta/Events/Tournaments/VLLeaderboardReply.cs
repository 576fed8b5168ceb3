using Api;

namespace VelMora.Core.Models;

/// <summary>A page of a leaderboard with the player's own row, or the rows around it.</summary>
public sealed class VLLeaderboardReply
{
    public VLLeaderboardReply(LeaderboardReply reply)
        : this(reply.Status, reply.Standings)
    {
        MyLeaderboardEntry = reply.Self is null ? null : new VLProtoLeaderboardEntry(reply.Self);
        DataAsJson = reply.DataAsJson;
        EndTime = reply.EndTime;
    }

    public VLLeaderboardReply(StandingReply reply)
        : this(reply.Status, reply.Standings)
    {
    }

    VLLeaderboardReply(Status status, IEnumerable<LeaderboardEntry> standings)
    {
        ReplyStatus = status;
        Standings = [.. standings.Select(row => new VLProtoLeaderboardEntry(row))];
    }

    public Status ReplyStatus { get; }
    public VLLeaderboardEntry? MyLeaderboardEntry { get; }
    public List<VLLeaderboardEntry> Standings { get; }
    public string? DataAsJson { get; }
    public long EndTime { get; }
}
