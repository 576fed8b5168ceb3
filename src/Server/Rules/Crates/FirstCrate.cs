namespace Server;

/// <summary>One of the crates that every player gets first, with fixed contents.</summary>
public sealed record FirstCrate(string Crate, int Seconds, IReadOnlyList<Goods> Rewards, bool Free = false);
