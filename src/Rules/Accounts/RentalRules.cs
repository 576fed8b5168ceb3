namespace Rules;

/// <summary>Seconds for which a player can rent an outfit, and how many times a day the player can rent the same outfit.</summary>
public sealed record RentalRules(int Seconds, int Daily);
