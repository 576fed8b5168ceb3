namespace Server;

/// <summary>What happens to trophies when a season ends: of those above `Above`, the player keeps the share `Keeps`.</summary>
/// <param name="Letter">Id of the inbox message for players who lose trophies.</param>
public sealed record SeasonEndRules(int Above, double Keeps, string Letter);
