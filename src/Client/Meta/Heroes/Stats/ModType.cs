namespace Client;

/// <summary>How a modifier changes the value of a stat.</summary>
public enum ModType { Flat = 1, PercentAdd, PercentMultiplier, PercentSubtract }
