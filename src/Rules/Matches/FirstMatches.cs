namespace Rules;

/// <summary>Bonus for new players: up to match `CrateAlsoOnLoss` a loss brings a crate, too, up to match `GoldTimesFor` their gold is multiplied.</summary>
public sealed record FirstMatches(int CrateAlsoOnLoss, double GoldTimes, int GoldTimesFor);
