namespace Client;

/// <summary>How a modifier changes a number.</summary>
public enum ModType { Flat = 1, PercentAdd, PercentMultiplier, PercentSubtract }
