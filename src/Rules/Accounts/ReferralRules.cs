namespace Rules;

/// <summary>Reward for a new player and for the friend who invited them. A friend gets at most `MostInTotal` for all invitations together.</summary>
public sealed record ReferralRules(string Item, int Quantity, int MostInTotal);
