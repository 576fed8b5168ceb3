using System.Globalization;
using System.Text.Json;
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
    const string kWins = "srW", kHasIt = "io";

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
        if (GameSettingsManager.ConfigDetails.ShowDailyLogin
            && gifts.FirstOrDefault(day => !day.Claimed && day.Rewards is [var first, ..] && first.ItemId == part.Id) is { } gift)
            return new(gift.IsAvailable ? PartWay.GiftToday : PartWay.GiftLater, gift.TimeUnit + 1);
        if (!Levels.IsItemUnlockedForPlayerLevel(part.Id)) return new(PartWay.Level, Levels.GetUnlockLevelFor(part.Id) + 1);
        if (Levels.HasUnlockedFreeReward(part.Id) && !Levels.IsRewardClaimedFor(part.Id)) return new(PartWay.LevelReward);
        return AtTheTill(part);
    }

    /// <summary>Null for what is not the player's for good.</summary>
    public static PartOffer? OfOwner(PartInfo part) => !Game.IsItemOwned(part.Id) || RentalManager.Instance.IsRented(part.Id) ? null
        : new(CustomizationUtil.IsPartEquipped(part) ? PartWay.Equipped : PartWay.Owned);

    /// <summary>Whatever level the player has.</summary>
    public static PartOffer AtTheTill(PartInfo part)
    {
        var item = part.GetGameElement;
        if (Find(item?.UnlockConditions, kWins) is { } wins && !Game.IsItemUnlocked(part.Id)) return new(PartWay.Wins, wins.GetInt32());
        return new(Find(item?.BuyConditions, kHasIt) is { ValueKind: JsonValueKind.True } ? PartWay.Locked : PartWay.Price);
    }

    static JsonElement? Find(List<JsonElement>? conditions, string key)
    {
        foreach (var condition in conditions ?? [])
            if (condition.ValueKind == JsonValueKind.Object && condition.TryGetProperty("key", out var name) && name.GetString() == key
                && condition.TryGetProperty("value", out var value))
                return value;
        return null;
    }
}
