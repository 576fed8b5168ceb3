namespace Server;

/// <summary>
/// How long a kind of crate takes to unlock, how its cards are divided, and how likely it contains an extra item. The other contents are in
/// <see cref="CratePromise"/>.
/// </summary>
/// <param name="Stacks">Greatest number of heroes among whom the cards are divided.</param>
public sealed record CrateContents(int UnlockSeconds, int Stacks, double ExtraItemChance);
