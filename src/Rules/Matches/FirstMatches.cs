namespace Rules;

/// <summary>A warmer welcome for new players.</summary>
public sealed record FirstMatches(int CrateAlsoOnLoss, double GoldTimes, int GoldTimesFor);
