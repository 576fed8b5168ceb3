namespace Server;

/// <summary>What a new player starts with, and the rules that hold for every account.</summary>
public sealed record PlayerRules
{
    public required NewPlayer NewPlayer { get; init; }
    public required NameRules Names { get; init; }
    public required HeroUnlock HeroUnlock { get; init; }
    public required IReadOnlyList<string> CreatorCodes { get; init; }
    public required ReferralRules Referral { get; init; }
    public required RentalRules Rental { get; init; }

    /// <summary>What an item that the player already has pays instead, by its rarity.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Duplicates { get; init; }

    /// <summary>Seconds between asking for an account's deletion and its end.</summary>
    public required int DeletionWaits { get; init; }
}

/// <summary>The record that a player is registered with.</summary>
public sealed record NewPlayer(
    IReadOnlyDictionary<string, int> Wallet,
    IReadOnlyList<string> Unlocked,
    IReadOnlyList<string> Owned,
    IReadOnlyDictionary<string, string> Equipped,
    IReadOnlyDictionary<string, int> Statistics,
    IReadOnlyList<string> ClaimedLevelRewards);

/// <summary>Which names are allowed; `Max` holds for those that players type for their pets, `Longest` for their own.</summary>
public sealed record NameRules(int Min, int Max, string Pattern, int Longest);

/// <summary>What comes along with a hero: `{hero}` is its id, `{n}` its number.</summary>
public sealed record HeroUnlock(IReadOnlyList<string> Unlocks, IReadOnlyList<string> Owns);

/// <summary>What both sides of a referral get.</summary>
public sealed record ReferralRules(string Item, int Quantity, int MostInTotal, int CodeLength);

/// <summary>How long something is rented for and how often a day.</summary>
public sealed record RentalRules(int Seconds, int Daily);
