namespace Server;

/// <summary>How long a kind of crate stays shut and how its cards are dealt. What comes out of it is its <see cref="CratePromise"/>.</summary>
/// <param name="Stacks">Among so many heroes.</param>
public sealed record CrateContents(int UnlockSeconds, int Stacks, double ExtraItemChance);
