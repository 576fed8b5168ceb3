namespace Rules;

/// <summary>Reward for ranks up to `UpTo`.</summary>
public sealed record PlacePay(int UpTo, int Gold, int Xp, int Points, bool Crate);
