using Api;

namespace Server;

/// <summary>Sells items. Prices come from the server's tables, whatever the client says that it paid.</summary>
public sealed class Purchases(
    Catalogue catalogue, Grants grants, Crates crates, Upgrades upgrades, Offers offers, PretendTill till, Tasks tasks, Levels levels, SeasonPass pass,
    Storefront storefront)
{
    /// <summary>Currency in requests that pay neither gold nor gems, such as for free offers and for crates that are unlocked with keys.</summary>
    const string kCustomCurrency = "custom";
    const string kReset = "IGB-RS";
    const string kFreeReset = "IGB-RSF";
    const string kResetTicket = "IGB-RCT";

    /// <summary>Task that counts and limits how often the player makes the daily crate of the shop available again.</summary>
    const string kResetTask = "TSK-RESET-SLOT";

    /// <summary>Task of the shop's daily crate, which a reset makes available again.</summary>
    const string kDailyCrateTask = "TSK-DAILY-CRATE";

    public ErrorCode BuyOnce(PlayerCall call, GameRecord game, MakePurchaseRequest request, Grant grant)
    {
        string order = request.Context.TryGetValue("order", out var value) ? value.StringValue : "";
        return Orders.Once(game, order, request.ItemId, grant, () => Buy(call, game, request, grant));
    }

    ErrorCode Buy(PlayerCall call, GameRecord game, MakePurchaseRequest request, Grant grant)
    {
        string item = request.ItemId;
        string currency = request.Currency;
        long now = call.Now;
        // -1 if the request names no crate slot.
        var slot = request.Context.TryGetValue("slotIndex", out var index) && index.HasIntValue ? index.IntValue : -1;
        if (request.CostId == PretendTill.kCostId)
            return till.Deliver(game, request, now, grant);
        if (offers.Find(item) is { } offer)
            return BuyOffer(game, offer, currency, now, grant);
        if (item == crates.Rules.SpeedUp.GemItem)
            return SkipWaiting(game, slot, now);
        if (currency == kCustomCurrency && slot >= 0)
            return UnlockWithKeys(game, slot, key: item, now);
        if (item is kReset or kFreeReset)
            return ResetShop(game, item, now);
        if (catalogue.FindUpgrade(item) is { } step)
            return upgrades.Buy(game, step, currency);
        return BuyItem(game, item, currency, now, grant);
    }

    ErrorCode BuyItem(GameRecord game, string id, string currency, long now, Grant grant)
    {
        if (catalogue.Find(id) is not { } item || !storefront.Shows(id) || !IsOpenTo(game, item))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        if (grants.IsDuplicate(game, id))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        // Items of the kind "bpts" are levels of the season pass.
        if (item.Kind == "bpts")
        {
            pass.UpdateSeason(game, now);
            if (pass.IsAtTop(game))
                return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        }
        if (currency is not (Grants.kGold or Grants.kGem) || item.PriceIn(currency) is not { } price)
            return ErrorCode.PurchaseMakePurchaseInvalidCost;
        if (item.Kind == "crate")
            price = Discounted(game, price);
        if (!Charge(game, currency, price))
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        grants.Give(game, [new Goods(id, 1)], now, grant);
        return ErrorCode.Success;
    }

    ErrorCode BuyOffer(GameRecord game, OfferPack offer, string currency, long now, Grant grant)
    {
        if (!offers.IsForSale(game, offer, now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        // -1 if the offer isn't sold in this currency.
        var price = Offers.CostIn(offer, currency);
        if (price < 0 || currency is not (Grants.kGold or Grants.kGem or kCustomCurrency))
            return ErrorCode.PurchaseMakePurchaseInvalidCost;
        if (!Charge(game, currency, price))
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        grants.Give(game, offer.Goods, now, grant);
        offers.NoteSale(game, offer, now);
        return ErrorCode.Success;
    }

    /// <summary>Makes a crate ready at once, for gems in proportion to the time left. Some of the first crates cost nothing.</summary>
    ErrorCode SkipWaiting(GameRecord game, int index, long now)
    {
        if (Crates.SlotWith(game, index) is not { } slot || slot.IsReady(now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        var speedUp = catalogue.Find(crates.Rules.SpeedUp.GemItem)!;
        var gemsPerSpeedUp = speedUp.PriceIn(Grants.kGem)!.Value;
        var secondsPerSpeedUp = speedUp.Value;
        // Parts of a gem are rounded up.
        var (price, rest) = Math.DivRem(Crates.SecondsLeft(slot, now) * gemsPerSpeedUp, secondsPerSpeedUp);
        if (rest > 0)
            price++;
        if (!crates.OpensEarlyForFree(slot) && !Charge(game, Grants.kGem, (int)price))
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        slot.AvailableAt = now;
        return ErrorCode.Success;
    }

    /// <summary>Makes a crate ready at once, for as many keys as it costs.</summary>
    ErrorCode UnlockWithKeys(GameRecord game, int index, string key, long now)
    {
        if (Crates.SlotWith(game, index) is not { } slot || slot.IsReady(now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        if (catalogue.Find(slot.Crate)!.PriceIn(key) is not { } keys)
            return ErrorCode.PurchaseMakePurchaseInvalidCost;
        if (!Charge(game, key, keys))
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        slot.AvailableAt = now;
        return ErrorCode.Success;
    }

    /// <summary>Makes the daily crate of the shop available again, for gems or a ticket.</summary>
    ErrorCode ResetShop(GameRecord game, string item, long now)
    {
        var isForTicket = item == kFreeReset;
        var currency = isForTicket ? kResetTicket : Grants.kGem;
        var price = isForTicket ? 1 : catalogue.Find(kReset)!.PriceIn(Grants.kGem)!.Value;
        // Nobody should pay for a crate that is still available.
        if (!tasks.IsClaimed(game, kDailyCrateTask, now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        if (game.Coins(currency) < price)
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        // Counts this reset, unless the player has used up all that are allowed.
        if (!tasks.Step(game, kResetTask, now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        Charge(game, currency, price);
        Tasks.Renew(game, kDailyCrateTask);
        return ErrorCode.Success;
    }

    static bool Charge(GameRecord game, string currency, int price)
    {
        if (game.Coins(currency) < price)
            return false;
        // Free offers name the currency "custom", for which the wallet needs no entry.
        if (price > 0)
            game.Add(currency, -price);
        return true;
    }

    /// <summary>Whether the player has reached what the item requires, such as a level, a hero or a number of wins.</summary>
    bool IsOpenTo(GameRecord game, Item item)
    {
        if (!levels.IsForSale(game, item.Id))
            return false;
        if (item.Kind == "skin" && !item.For.All(hero => HeroRules.IsUnlocked(game, hero)))
            return false;
        return item.Conditions.All(condition => IsMet(game, item, condition));
    }

    static bool IsMet(GameRecord game, Item item, ItemCondition condition)
    {
        if (condition.Key is not null)
            return game.Statistic(condition.Key) >= condition.Value;
        return item.For.All(hero => HeroRules.LevelOf(game, hero) >= condition.HeroLevel);
    }

    static int Discounted(GameRecord game, int price)
    {
        var percent = game.Mods.Find(mod => mod.Item == KnownItems.CrateDiscount)?.Quantity ?? 0;
        // The client rounds in the same way, so that it shows the price that is charged.
        return (int)Math.Round(price * (100 - percent) / 100.0, MidpointRounding.ToEven);
    }
}
