using Api;

namespace VelMora.Core.Models;

/// <summary>What a range of places wins.</summary>
public class VLLeaderboardReward
{
    public virtual int startingPosition { get; set; }
    public virtual int endingPosition { get; set; }
    public virtual List<Reward> rewards { get; set; } = [];
}
