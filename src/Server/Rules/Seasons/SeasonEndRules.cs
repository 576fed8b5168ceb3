namespace Server;

/// <summary>What happens to trophies when a season ends: of those above `Above`, the player keeps the share `Keeps`.</summary>
/// <param name="Letter">Id of the message for players who lose some.</param>
public sealed record SeasonEndRules(int Above, double Keeps, string Letter);
