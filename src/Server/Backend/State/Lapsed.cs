namespace Server;

/// <summary>
/// A modifier, reward or mission of a player that has expired, or trophies that a new season has taken. Restored if the date turns out to have been wrong.
/// </summary>
public sealed class Lapsed
{
    /// <summary>When the server noticed the end, in Unix seconds. The end itself may have been days earlier.</summary>
    public long At { get; init; }

    public AppliedMod? Mod { get; init; }
    public HeldReward? Reward { get; init; }
    public MissionProgress? Mission { get; init; }
    public LeagueCut? Cut { get; init; }
}
