using Api;
using Client;

namespace QZ.Core;

/// <summary>A reward of the login calendar, with what the shop knows of it.</summary>
public readonly record struct CalendarItemDetails(Reward ItemReward)
{
    public GameElement? RewardElement => GameElementManager.GetGameElementById(ItemReward.ItemId);

    /// <summary>Money is its own kind.</summary>
    public string RewardType => RewardElement?.Type ?? (ItemReward.IsCurrencyType() ? ItemReward.ItemId : "");

    /// <summary>It can be put on in the wardrobe.</summary>
    public bool IsWorn => RewardType is StoreItemType.Skin or StoreItemType.Hat;

    /// <summary>It has still to hatch.</summary>
    public bool IsPod => RewardElement is { Type: "pod" } pod && Wearing.IsEquipped(pod) == false;
}
