using Api;

namespace Client;

/// <summary>What is on offer, and how to take it.</summary>
public interface IOfferManager
{
    /// <summary>Called with every list that the server sends, the most important offer first.</summary>
    Action<List<OfferPack>>? OnOffersFetched { get; set; }

    /// <inheritdoc cref="OfferPackManager.IsOld"/>
    bool IsOld { get; }

    /// <summary>Starts the first load.</summary>
    void Init();

    /// <param name="refreshOfferTimers">An offer has run out: fetch the tasks behind the offers first.</param>
    Task<List<OfferPack>?> RefreshOffers(List<string>? offerTypes = null, bool refreshOfferTimers = false);
    void RefreshConfigs();

    /// <summary>Null as long as the server has not answered.</summary>
    List<OfferPack>? GetOfferToDisplay();
    bool HasOfferPack();
    bool HasHeroOffer(IHeroConfig hero);

    /// <summary>Here and below: one that does not exist if there is none.</summary>
    OfferPack GetHeroOfferPack(IHeroConfig hero);
    OfferPack GetOfferPack(string offerId);
    string GetOfferRarirty(double price);

    /// <summary>The callback is called once, when the offers are those of after the purchase.</summary>
    void PurchaseOffer(OfferPack offerPack, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null);
    bool HasFreeOfferToClaim();
    List<OfferPack> GetFreeDailyOffersToClaim();
    List<OfferPack> GetFreeDailyOffers();
}
