namespace Rules;

/// <summary>What both sides of a referral get.</summary>
public sealed record ReferralRules(string Item, int Quantity, int MostInTotal);
