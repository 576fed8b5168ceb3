namespace Rules;

/// <summary>Account rules that the clients use as well as the server.</summary>
/// <param name="Duplicates">What players get instead of an item that they already own: amounts by currency, for each rarity.</param>
[Table("players")]
public sealed record AccountRules(
    NameRules Names, ReferralRules Referral, RentalRules Rental, IReadOnlyDictionary<string, IReadOnlyDictionary<string, int>> Duplicates);
