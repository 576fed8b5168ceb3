namespace Rules;

/// <summary>What places up to `UpTo` get.</summary>
public sealed record PlacePay(int UpTo, int Gold, int Xp, int Points, bool Crate);
