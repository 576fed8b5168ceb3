using Api;

namespace VelMora.Core.Models;

/// <summary>Rewards that are read from a protobuf message. The list is a copy.</summary>
public sealed class VLProtoLeaderboardReward(LeaderboardReward band) : VLLeaderboardReward
{
    public override int startingPosition { get => band.StartingPosition; set => band.StartingPosition = value; }
    public override int endingPosition { get => band.EndingPosition; set => band.EndingPosition = value; }
    public override List<Reward> rewards => [.. band.Rewards];
}
