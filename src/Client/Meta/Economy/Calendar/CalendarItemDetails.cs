using Api;
using Client;

namespace QZ.Core;

/// <summary>A reward of the login calendar, with details from the item catalogue.</summary>
public readonly record struct CalendarItemDetails(Reward ItemReward)
{
    public GameElement? RewardElement => GameElementManager.GetGameElementById(ItemReward.ItemId);

    /// <summary>Type of the rewarded item or currency; empty if it is unknown.</summary>
    public string RewardType => RewardElement?.Type ?? (ItemReward.IsCurrencyType() ? ItemReward.ItemId : "");

    /// <summary>True if the reward can be worn: an outfit or a hat.</summary>
    public bool IsWearable => RewardType is StoreItemType.Skin or StoreItemType.Hat;

    /// <summary>True if the reward is a pod that the player can hatch.</summary>
    public bool IsHatchable => RewardElement is { } item && Wearing.CanHatch(item);
}
