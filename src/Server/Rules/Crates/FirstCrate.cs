namespace Server;

/// <summary>One of the crates that every player wins first, with fixed contents.</summary>
/// <param name="Seconds">Seconds that unlocking it takes.</param>
/// <param name="Free">True if opening it early costs nothing.</param>
public sealed record FirstCrate(string Crate, int Seconds, IReadOnlyList<Goods> Rewards, bool Free = false);
