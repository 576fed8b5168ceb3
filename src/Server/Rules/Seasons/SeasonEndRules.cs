namespace Server;

/// <summary>Which share of the trophies above a line stays for the next season.</summary>
/// <param name="Letter">The message that tells it to whoever loses some.</param>
public sealed record SeasonEndRules(int Above, double Keeps, string Letter);
