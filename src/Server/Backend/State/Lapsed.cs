namespace Server;

/// <summary>Something of a player's that time has ended. It comes back should the date have been wrong.</summary>
public sealed class Lapsed
{
    /// <summary>When it was taken from him.</summary>
    public long At { get; init; }

    public AppliedMod? Mod { get; init; }
    public HeldReward? Reward { get; init; }
    public MissionProgress? Mission { get; init; }
    public LeagueCut? Cut { get; init; }
}
