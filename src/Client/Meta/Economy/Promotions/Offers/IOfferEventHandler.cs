namespace Client;

/// <summary>Receives the offers of the server.</summary>
public interface IOfferEventHandler
{
    /// <summary>Called with the fetched offers, the most important one first.</summary>
    void HandleOfferFetched(List<OfferPack> offerPacks);

    /// <summary>Fetches the tasks that say when offers can be claimed again.</summary>
    Task FetchOfferTimers();
}
