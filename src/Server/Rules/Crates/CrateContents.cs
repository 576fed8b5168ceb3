namespace Server;

/// <summary>
/// How long a kind of crate takes to unlock, and how its cards are divided. What the crate contains is in <see cref="CratePromise"/>.
/// </summary>
/// <param name="Stacks">Number of heroes among whom the cards are divided.</param>
public sealed record CrateContents(int UnlockSeconds, int Stacks, double ExtraItemChance);
