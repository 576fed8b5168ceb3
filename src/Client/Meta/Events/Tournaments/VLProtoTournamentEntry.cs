/*
 * Presents a protobuf tournament message as the tournament model. Plain values are read from and
 * written to the message itself, so when VLTournamentManager sets isJoined, the message changes
 * too. Description, properties and rewards are instead wrapped on first read, and the wrappers are
 * kept.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>A tournament that reads its data from a protobuf message.</summary>
public sealed class VLProtoTournamentEntry(TournamentEntry entry) : VLTournamentEntry
{
    VLMultilineText? mDescription;

    public override string id { get => entry.Id; set => entry.Id = value; }
    public override TournamentType type { get => (TournamentType)entry.Type; set => entry.Type = (int)value; }
    public override string title { get => entry.Title; set => entry.Title = value; }
    public override VLMultilineText? description => mDescription ??= entry.Description is { } lines ? new VLProtoMultilineText(lines) : null;
    public override long startTime { get => entry.StartTime; set => entry.StartTime = value; }
    public override long graceTime { get => entry.GraceTime; set => entry.GraceTime = value; }
    public override long endTime { get => entry.EndTime; set => entry.EndTime = value; }
    public override bool isJoined { get => entry.IsJoined; set => entry.IsJoined = value; }
    public override int rank { get => entry.Rank; set => entry.Rank = value; }
    public override string dataAsJson => entry.DataAsJson;

    public override Dictionary<string, VLValue> properties
    {
        get => field ??= entry.Properties.ToDictionary(pair => pair.Key, VLValue (pair) => new VLProtoValue(pair.Value));
        set;
    }

    public override List<VLLeaderboardReward> rewards
    {
        // Built once from the message, so adding a reward to this list doesn't reach the message.
        // Setting a position on one of its items does, because each wrapper writes to its own
        // band.
        get => field ??= [.. entry.Rewards.Select(reward => new VLProtoLeaderboardReward(reward))];
        set;
    }
}
