using Api;

namespace VelMora.Core.Models;

/// <summary>Rows of a leaderboard: either a page, or the player's row and its neighbours.</summary>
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

    /// <summary>The player's own row, sent with each page of the leaderboard. Null if the reply contains the player's neighbours instead.</summary>
    public VLLeaderboardEntry? MyLeaderboardEntry { get; }
    public List<VLLeaderboardEntry> Standings { get; }
    public string? DataAsJson { get; }
    public long EndTime { get; }
}
