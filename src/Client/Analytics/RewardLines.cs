/*
 * Looks up the game element of each reward to derive the type, name and currency flag of its line,
 * and leaves out features, so rewards that are all features give an empty list rather than null.
 */
using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Turns rewards into the lines of a transaction.</summary>
static class RewardLines
{
    const string kRent = "RENT", kGold = "gold", kPassPoints = "bppt";

    public static bool IsCurrency(string? type) => type is kGold or GameElementType.Gem;

    /// <summary>Null without rewards.</summary>
    public static List<TransactionItem>? From(IEnumerable<Reward>? rewards, string transactionType)
    {
        List<TransactionItem>? lines = null;
        foreach (var reward in rewards ?? [])
        {
            lines ??= [];
            string id = transactionType == kRent ? reward.AppliedTo : reward.ItemId;
            string? known = GameElementManager.GetGameElementById(id)?.Type;
            bool isCurrency = IsCurrency(id) || IsCurrency(known);
            // Currencies, and ids without a known element, use the id itself as the type.
            string type = isCurrency ? id : known ?? id;
            if (type == GameElementType.Feature) continue;
            // Pass points count as 1 whatever the quantity: 50 of them still give an amount of 1.
            lines.Add(id == kPassPoints ? new(id, id, 1) : new(Name(id, type), type, reward.Quantity, isCurrency));
        }
        return lines;
    }

    static string Name(string id, string type) =>
        !IsCurrency(id) && GameManager.GetInstance().configData?.GetGameItemDetail(id, type)?.Name is { Length: > 0 } name ? name : id;
}
