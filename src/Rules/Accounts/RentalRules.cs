namespace Rules;

/// <summary>How long something is rented for and how often a day.</summary>
public sealed record RentalRules(int Seconds, int Daily);
