/*
 * Wraps a server offer as a purchase item whose price, currency and product come from its first
 * package. Fetch loads the offers into a static list, keeping only those that have a package and
 * don't cost real money. For then searches that list by the hero's unlock token, so it finds
 * nothing until a Fetch has succeeded.
 */
using System.Globalization;
using Api;

namespace Client;

/// <summary>An offer that brings a hero along.</summary>
public sealed class HeroOffer(OfferDetail detail) : IPurchaseItem
{
    const string kOffer = "offer";

    static readonly string[] sKinds = ["default"];

    static List<HeroOffer> sOffers = [];

    /// <summary>
    /// Needs at least one package, which Fetch ensures before it wraps an offer.
    /// </summary>
    OfferPackage Package => detail.Packages[0];

    public string Id => detail.OfferId;
    public string Name => detail.Attribute?.Title ?? "";
    public string Description => detail.Attribute?.Description ?? "";
    public string PurchaseItemType => "o";
    public string Image => "";
    public int Quantity => 1;
    public int PackContentQuantity => 1;
    public string ItemType => kOffer;
    public string Rarity => "";
    public string ProductId => Package.ProductId;
    public string DefaultCurrencyType => Package.Currency;
    /// <summary>
    /// The invariant culture reads "1.5" alike under all regional settings. Text that is no number
    /// gives 0.
    /// </summary>
    public double CurrentPrice => double.TryParse(Package.Cost, CultureInfo.InvariantCulture, out double cost) ? cost : 0;
    public bool IsInAppPurchase => GameElementCurrencyType.IsRealMoney(DefaultCurrencyType);

    public double GetCurrentPrice(string currencyType) => currencyType == DefaultCurrencyType ? CurrentPrice : 0;
    public string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false) => GameElementCurrency.RoundUp(GetCurrentPrice(currencyType));

    /// <summary>Asks the server what it offers today.</summary>
    public static async Task Fetch()
    {
        var response = await VLSDKManager.Instance.OfferPackService.GetOfferPacks(VLSDKManager.PlayerId, VLConstants.ClientGameId, [.. sKinds]);
        // Packages are counted before wrapping, because IsInAppPurchase reads the first one. After
        // a failed response the earlier offers stay.
        if (response is { IsSuccess: true, Response: { } offers }) sOffers = [.. offers.Where(offer => offer.Packages.Count > 0).Select(offer => new HeroOffer(offer)).Where(offer => !offer.IsInAppPurchase)];
    }

    /// <summary>None if the hero comes in crates only, or is there already.</summary>
    public static HeroOffer? For(IHeroConfig hero) => sOffers.Find(offer => offer.Brings(hero.UnlockToken));

    /// <summary>
    /// Only the first content entry is searched; an offer without contents brings nothing.
    /// </summary>
    bool Brings(string token) => detail.Contents is [var first, ..] && first.Rewards.Any(reward => reward.ItemId == token);
}
