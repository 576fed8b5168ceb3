namespace Server;

/// <summary>Which share of the trophies above a line stays for the next season.</summary>
public sealed record SeasonEndRules(int Above, double Keeps);
