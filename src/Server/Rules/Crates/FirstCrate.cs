namespace Server;

/// <summary>One of the crates that every player wins first, with fixed contents. `Free` means that opening it early costs nothing.</summary>
public sealed record FirstCrate(string Crate, int Seconds, IReadOnlyList<Goods> Rewards, bool Free = false);
