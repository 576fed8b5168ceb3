using System.Globalization;
using VelMora.Core;

namespace Client;

/// <summary>How the player stands to a thing of the wardrobe.</summary>
public enum PartWay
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

/// <summary>What the player has to do for a thing: the same answer on every screen.</summary>
/// <param name="Number">The day, the level or the wins, as players count them.</param>
public readonly record struct PartOffer(PartWay Way, int Number = 0)
{
    static GameManager Game => GameManager.GetInstance();
    static LevelManager Levels => LevelManager.Instance;

    /// <summary>The words for the button; none for a price.</summary>
    public string Text => Way switch
    {
        PartWay.Equipped => QZ_UI_Screen_Strings.EQUIPPED,
        PartWay.Owned => QZ_UI_Screen_Strings.EQUIP_THIS,
        PartWay.GiftToday or PartWay.LevelReward => QZ_UI_Screen_Strings.CLAIM,
        PartWay.GiftLater => ScriptLocalization.Format("DAILY_LOGIN_DAY_UNLOCK", Number),
        PartWay.Level => string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.UNLOCK_BY_LEVEL, Number),
        PartWay.Wins => ScriptLocalization.Format("WIN_SQUID_TO_UNLOCK", Number),
        PartWay.Locked => ScriptLocalization.Get("LOCKED"),
        _ => "",
    };

    /// <summary>Something happens when the button is pressed.</summary>
    public bool LeadsOn => Way is not (PartWay.Equipped or PartWay.GiftLater or PartWay.Wins or PartWay.Locked);

    public static PartOffer Of(PartInfo part, IEnumerable<VLCalendarRewardStatus> gifts)
    {
        if (OfOwner(part) is { } worn) return worn;
        if (GetDailyRewardInfoFor(part.Id, gifts) is { } gift) return new(gift.IsAvailable ? PartWay.GiftToday : PartWay.GiftLater, gift.TimeUnit + 1);
        // no level stands before the pretend shop
        if (part is { RequiresStorePurchase: true, HasBuyConditions: false }) return new(PartWay.Price);
        if (!Levels.IsItemUnlockedForPlayerLevel(part.Id)) return new(PartWay.Level, Levels.GetUnlockLevelFor(part.Id) + 1);
        if (Levels.HasUnlockedFreeReward(part.Id) && !Levels.IsRewardClaimedFor(part.Id)) return new(PartWay.LevelReward);
        return AtTheTill(part);
    }

    static VLCalendarRewardStatus? GetDailyRewardInfoFor(string itemId, IEnumerable<VLCalendarRewardStatus> gifts) =>
        !GameSettingsManager.ConfigDetails.ShowDailyLogin ? null
            : gifts.FirstOrDefault(day => !day.Claimed && day.Rewards is [var first, ..] && first.ItemId == itemId);

    /// <summary>Null for what is not the player's for good.</summary>
    public static PartOffer? OfOwner(PartInfo part) =>
        IsPurchased(part.Id) ? new(CustomizationUtil.IsPartEquipped(part) ? PartWay.Equipped : PartWay.Owned) : null;

    static bool IsPurchased(string itemId) => Game.IsItemOwned(itemId) && !RentalManager.Instance.IsRented(itemId);

    /// <summary>Whatever level the player has.</summary>
    public static PartOffer AtTheTill(PartInfo part)
    {
        if (part.HasUnlockConditions && !Game.IsItemUnlocked(part.Id)) return new(PartWay.Wins, part.UnlockCondition!.Value.GetSquidWinValue);
        return new(part.IsBuyConditionSatisfied ? PartWay.Price : PartWay.Locked);
    }
}
