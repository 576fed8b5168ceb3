namespace Client;

/// <summary>Hears what the server offers.</summary>
public interface IOfferEventHandler
{
    /// <summary>The most important one first.</summary>
    void HandleOfferFetched(List<OfferPack> offerPacks);

    /// <summary>Fetches the tasks that say when offers can be taken again.</summary>
    Task FetchOfferTimers();
}
