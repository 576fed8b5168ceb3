using Api;

namespace VelMora.Core.Models;

/// <summary>The rewards for a range of ranks.</summary>
public class VLLeaderboardReward
{
    public virtual int startingPosition { get; set; }
    public virtual int endingPosition { get; set; }
    public virtual List<Reward> rewards { get; set; } = [];
}
