using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Converts rewards to items of a transaction.</summary>
static class RewardItems
{
    const string kRent = "RENT", kGold = "gold", kPassPoints = "bppt";

    public static bool IsCurrency(string? type) => type is kGold or GameElementType.Gem;

    /// <summary>Converts the rewards, except features; null without rewards.</summary>
    public static List<TransactionItem>? From(IEnumerable<Reward>? rewards, string transactionType)
    {
        List<TransactionItem>? items = null;
        foreach (var reward in rewards ?? [])
        {
            items ??= [];
            // In the reward for a rental, AppliedTo is the id of the rented item.
            string id = transactionType == kRent ? reward.AppliedTo : reward.ItemId;
            string? elementType = GameElementManager.GetGameElementById(id)?.Type;
            bool isCurrency = IsCurrency(id) || IsCurrency(elementType);
            // Currencies, and items that the game doesn't know, have their id as the type.
            string type = isCurrency || elementType is null ? id : elementType;
            if (type == GameElementType.Feature) continue;
            // Pass points are logged as a single item, however many they are.
            if (id == kPassPoints) items.Add(new(id, id, amount: 1));
            else items.Add(new(Name(id, type), type, reward.Quantity, isCurrency));
        }
        return items;
    }

    static string Name(string id, string type)
    {
        if (IsCurrency(id)) return id;
        string? name = GameManager.GetInstance().configData?.GetGameItemDetail(id, type)?.Name;
        return string.IsNullOrEmpty(name) ? id : name;
    }
}
