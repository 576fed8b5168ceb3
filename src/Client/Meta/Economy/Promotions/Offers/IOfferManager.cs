using Api;

namespace Client;

/// <summary>Gives access to the current offers and buys them.</summary>
public interface IOfferManager
{
    /// <summary>Called when offers have been fetched, the most important one first.</summary>
    Action<List<OfferPack>>? OnOffersFetched { get; set; }

    /// <inheritdoc cref="OfferPackManager.IsOld"/>
    bool IsOld { get; }

    /// <summary>Fetches the offers for the first time.</summary>
    void Init();

    /// <summary>Fetches the offers again. Without a response, returns the offers that are known already; null if there are none.</summary>
    /// <param name="offerTypes">Types of the offers to fetch; null for the usual ones.</param>
    /// <param name="refreshOfferTimers">True to fetch the tasks behind the offers first, for example after an offer has ended.</param>
    Task<List<OfferPack>?> RefreshOffers(List<string>? offerTypes = null, bool refreshOfferTimers = false);

    /// <summary>Loads the configuration of the crates. Offers that are paid for with video ads need it, since it names the task that counts the ads.</summary>
    void RefreshConfigs();

    /// <summary>The offers that can be shown; null if none are known.</summary>
    List<OfferPack>? GetOfferToDisplay();
    bool HasOfferPack();
    bool HasHeroOffer(IHeroConfig hero);

    /// <summary>The offer with tokens of a hero. If there is none, <see cref="OfferPack.Exists"/> is false.</summary>
    OfferPack GetHeroOfferPack(IHeroConfig hero);

    /// <summary>The offer with an id. If there is none, <see cref="OfferPack.Exists"/> is false.</summary>
    OfferPack GetOfferPack(string offerId);

    /// <summary>The rarity that suits a price: legendary if it is high, otherwise rare. Unused: offers are shown with the rarity in their data.</summary>
    string GetOfferRarirty(double price);

    /// <summary>Buys an offer, and calls back once. After a success, fetches the offers again before it calls back.</summary>
    void PurchaseOffer(OfferPack offerPack, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null);
    bool HasFreeOfferToClaim();
    List<OfferPack> GetFreeDailyOffersToClaim();
    List<OfferPack> GetFreeDailyOffers();
}
