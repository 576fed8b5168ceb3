namespace Rules;

/// <summary>What holds for every account, and what its player is told of it.</summary>
/// <param name="Duplicates">What an item that the player already has pays instead, by its rarity.</param>
[Table("players")]
public sealed record AccountRules(
    NameRules Names, ReferralRules Referral, RentalRules Rental, IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Duplicates);
