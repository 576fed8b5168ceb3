using System.Globalization;
using VelMora.Core;

namespace Client;

/// <summary>Whether the player has an item of the wardrobe, or else how to get it.</summary>
public enum PartOfferKind
{
    Equipped,
    Owned,
    GiftToday,
    GiftLater,
    LevelReward,
    Level,
    Wins,
    Locked,
    Price,
}

/// <summary>What the player can do about an item of the wardrobe, such as equip or buy it.</summary>
/// <param name="Number">The day of the login calendar or the level, both counted from 1, or the number of wins.</param>
public readonly record struct PartOffer(PartOfferKind Kind, int Number = 0)
{
    static GameManager Game => GameManager.GetInstance();
    static LevelManager Levels => LevelManager.Instance;

    /// <summary>Text for the button; empty if the button shows the price.</summary>
    public string Text => Kind switch
    {
        PartOfferKind.Equipped => QZ_UI_Screen_Strings.EQUIPPED,
        PartOfferKind.Owned => QZ_UI_Screen_Strings.EQUIP_THIS,
        PartOfferKind.GiftToday or PartOfferKind.LevelReward => QZ_UI_Screen_Strings.CLAIM,
        PartOfferKind.GiftLater => ScriptLocalization.Format("DAILY_LOGIN_DAY_UNLOCK", Number),
        PartOfferKind.Level => string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.UNLOCK_BY_LEVEL, Number),
        PartOfferKind.Wins => ScriptLocalization.Format("WIN_SQUID_TO_UNLOCK", Number),
        PartOfferKind.Locked => ScriptLocalization.Get("LOCKED"),
        _ => "",
    };

    /// <summary>True if the button does something.</summary>
    public bool HasAction => Kind is not (PartOfferKind.Equipped or PartOfferKind.GiftLater or PartOfferKind.Wins or PartOfferKind.Locked);

    public static PartOffer Of(PartInfo part, IEnumerable<VLCalendarRewardStatus> gifts)
    {
        if (OfOwnedItem(part) is { } owned) return owned;
        if (GetDailyRewardInfoFor(part.Id, gifts) is { } gift)
            return new(gift.IsAvailable ? PartOfferKind.GiftToday : PartOfferKind.GiftLater, gift.TimeUnit + 1);
        // The pretend store sells regardless of the player's level.
        if (part is { RequiresStorePurchase: true, HasBuyConditions: false }) return new(PartOfferKind.Price);
        if (!Levels.IsItemUnlockedForPlayerLevel(part.Id)) return new(PartOfferKind.Level, Levels.GetUnlockLevelFor(part.Id) + 1);
        if (Levels.HasUnlockedFreeReward(part.Id) && !Levels.IsRewardClaimedFor(part.Id)) return new(PartOfferKind.LevelReward);
        return OfUnownedItem(part);
    }

    static VLCalendarRewardStatus? GetDailyRewardInfoFor(string itemId, IEnumerable<VLCalendarRewardStatus> gifts)
    {
        if (!GameSettingsManager.ConfigDetails.ShowDailyLogin) return null;
        return gifts.FirstOrDefault(day => !day.Claimed && day.Rewards is [var first, ..] && first.ItemId == itemId);
    }

    /// <summary>Returns null if the player doesn't own the item, or has only rented it.</summary>
    public static PartOffer? OfOwnedItem(PartInfo part)
    {
        if (!IsPurchased(part.Id)) return null;
        return new PartOffer(CustomizationUtil.IsPartEquipped(part) ? PartOfferKind.Equipped : PartOfferKind.Owned);
    }

    static bool IsPurchased(string itemId) => Game.IsItemOwned(itemId) && !RentalManager.Instance.IsRented(itemId);

    /// <summary>What the player can do about an item that they don't own, regardless of their level.</summary>
    public static PartOffer OfUnownedItem(PartInfo part)
    {
        if (part.HasUnlockConditions && !Game.IsItemUnlocked(part.Id)) return new(PartOfferKind.Wins, part.UnlockCondition!.Value.GetSquidWinValue);
        return new(part.IsBuyConditionSatisfied ? PartOfferKind.Price : PartOfferKind.Locked);
    }
}
