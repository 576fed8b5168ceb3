namespace Rules;

/// <summary>Rules for accounts that clients need to know as well.</summary>
/// <param name="Duplicates">What players get instead of an item that they already own: amounts by currency, for each rarity.</param>
[Table("players")]
public sealed record AccountRules(
    NameRules Names, ReferralRules Referral, RentalRules Rental, IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Duplicates);
