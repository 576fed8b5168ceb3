namespace Rules;

/// <summary>Reward for a new player and for the friend who invited them. For all their invitations together, a player gets at most `MostInTotal`.</summary>
public sealed record ReferralRules(string Item, int Quantity, int MostInTotal);
