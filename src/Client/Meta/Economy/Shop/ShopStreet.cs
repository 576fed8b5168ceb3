using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Lists the stalls of the shop, tab by tab: offers, daily offers, crates, and gold and gems with the creator's stall.</summary>
static class ShopStreet
{
    public const string kOffer = "Offer", kDaily = "Daily", kCrate = "Crate", kResource = "Resource";

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    public static List<ItemInfoData> Build()
    {
        var shown = Game.GameOfferManager?.GetOfferToDisplay()?.FindAll(pack => pack.PackCustomData is { StoreShow: true }) ?? [];
        var stalls = new List<ItemInfoData>();
        foreach (var tab in (Settings.ShopTabList ?? []).OrderBy(tab => tab.index)) stalls.AddRange(StallsOf(tab.Type));
        return stalls;

        IEnumerable<ItemInfoData> StallsOf(string tab) => tab switch
        {
            kOffer => Offers(shown),
            kDaily => Carts(kDaily, shown.FindAll(IsFree)),
            kCrate => [.. Crates(Gem), .. Crates(Gold), .. Carts(kCrate, shown.FindAll(IsDailyCrate))],
            kResource => CurrencyStalls(),
            _ => [],
        };
    }

    /// <summary>Whether a daily offer or crate on the tab can be claimed now.</summary>
    public static bool HasNews(string tab)
    {
        return Game.GameOfferManager?.GetOfferToDisplay()?.Exists(pack => pack is { CanClaim: true, PackCustomData.StoreShow: true } && IsOnTab(pack)) == true;

        bool IsOnTab(OfferPack pack) => tab switch
        {
            kDaily => IsFree(pack),
            kCrate => IsDailyCrate(pack),
            _ => false,
        };
    }

    static IEnumerable<ItemInfoData> Offers(List<OfferPack> shown)
    {
        if (GetPremierPassOffer() is { Exists: true } pass) yield return new ItemInfoData(StallKind.PassBooth, kOffer, pass.Id);
        var offers = shown.FindAll(pack => pack.PackCustomData is { IsDailyCrateOffer: false, IsResourceOffer: false });
        var outfits = offers.FindAll(pack => pack.PackCustomData!.IsSkinOffer);
        var others = offers.FindAll(pack => !pack.PackCustomData!.IsSkinOffer);
        var forGameMoney = Sorted(others.FindAll(pack => !pack.IsInAppPurchase));
        var forRealMoney = Sorted(others.FindAll(pack => pack.IsInAppPurchase));
        // Separates exclusive offers from the others. Within both groups the order stays as it is.
        var exclusiveApart = Ordered(forRealMoney, pack => pack.PackCustomData!.IsExclusive ? 1 : 0, Settings.OfferByDescending);
        foreach (var (i, pack) in exclusiveApart.Concat(forGameMoney).Concat(Sorted(outfits)).Index())
        {
            bool isFirst = i == 0;
            yield return new ItemInfoData(isFirst ? StallKind.WideStall : StallKind.Stall, kOffer, pack.Id);
        }
    }

    /// <summary>The offer of the golden pass. If the pass isn't for sale or the player owns it, <see cref="OfferPack.Exists"/> is false.</summary>
    static OfferPack GetPremierPassOffer()
    {
        if (Game.BattlePassManager is not { Current.HasEnded: false, IsGoldPassUser: false } passes) return default;
        if (GameElementManager.GetGameElementByType(OfferPopupManager.bpId) is not { } pass) return default;
        return passes.GetPremierPassOffer(pass.Id);
    }

    static IEnumerable<ItemInfoData> Carts(string tab, List<OfferPack> packs) => Sorted(packs).Select(pack => new ItemInfoData(StallKind.Cart, tab, pack.Id));

    static IEnumerable<ItemInfoData> Crates(string currency)
    {
        var crates = (Game.CrateManager?.GetStoreCratesToDisplay() ?? []).Where(crate => crate.DefaultCurrencyType == currency);
        return Ordered(crates, crate => crate.CurrentPrice, Settings.CrateByDescending)
            .Select(crate => new ItemInfoData(StallKind.CrateStand, kCrate, crate.Id));
    }

    static IEnumerable<ItemInfoData> CurrencyStalls()
    {
        yield return Shelf(Gold);
        yield return Shelf(Gem);
        if (Settings.ShopShowCreatorTab) yield return new ItemInfoData(StallKind.Creator, kResource);
    }

    static ShopInfoData Shelf(string currency) => new(kResource, currency, [.. GetStoreTileDetails(currency)]);

    public static IEnumerable<StoreTileDetail> GetStoreTileDetails(string currency)
    {
        var store = CurrencyStoreConfig.GetInstance();
        int maxTiles = currency == Gem ? store.MaxGemPacksToDisplay : store.MaxGoldPacksToDisplay;
        return Tiles(currency).Take(maxTiles);
    }

    /// <summary>The tiles of a currency. A pack that belongs to an offer is only included while the offer runs, and may replace a later pack.</summary>
    static IEnumerable<StoreTileDetail> Tiles(string currency)
    {
        var replaced = new HashSet<string>();
        foreach (var item in CurrencyStoreConfig.GetInstance().GetStoreItems(currency))
        {
            if (replaced.Contains(item.Id)) continue;
            if (!item.HasOfferCondition)
            {
                yield return new StoreTileDetail(item);
            }
            else if (Game.GameOfferManager?.GetOfferPack(item.Id) is { IsExpired: false } pack)
            {
                replaced.Add(item.ItemIdToReplace);
                yield return new StoreTileDetail(item, pack);
            }
        }
    }

    static bool IsDailyCrate(OfferPack pack) =>
        pack.PackCustomData is { IsCrateOffer: true, IsDailyCrateOffer: true, IsResourceOffer: false, IsSkinOffer: false };

    /// <summary>Whether an offer costs nothing, or only an ad. Such offers are called resource offers.</summary>
    static bool IsFree(OfferPack pack) => pack.PackCustomData is { IsResourceOffer: true, IsCrateOffer: false, IsSkinOffer: false };

    static IEnumerable<OfferPack> Sorted(List<OfferPack> packs) => Ordered(packs, pack => pack.PackCustomData!.StoreSortOrder, Settings.OfferByDescending);
    static IEnumerable<T> Ordered<T>(IEnumerable<T> items, Func<T, double> key, bool descending) =>
        descending ? items.OrderByDescending(key) : items.OrderBy(key);
}
