namespace Rules;

/// <summary>Bonus for new players.</summary>
/// <param name="CrateAlsoOnLoss">Number of first matches that bring a crate even if the player loses.</param>
/// <param name="GoldTimes">Factor for the gold of the first matches.</param>
/// <param name="GoldTimesFor">Number of first matches to which `GoldTimes` applies.</param>
public sealed record FirstMatches(int CrateAlsoOnLoss, double GoldTimes, int GoldTimesFor);
