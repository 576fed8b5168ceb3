namespace Server;

/// <summary>What a kind of crate holds; `Cards` hero tokens in `Stacks` piles.</summary>
public sealed record CrateContents(
    int UnlockSeconds,
    int Gold,
    int Gems,
    int Cards,
    int Stacks,
    IReadOnlyDictionary<string, double> Shares,
    IReadOnlyDictionary<string, int> Guaranteed,
    double ExtraItemChance);
