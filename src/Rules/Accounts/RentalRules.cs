namespace Rules;

/// <summary>How long a player can rent an outfit, in seconds, and how often a day the same one.</summary>
public sealed record RentalRules(int Seconds, int Daily);
