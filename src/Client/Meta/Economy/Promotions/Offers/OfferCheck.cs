/*
 * Parses the table of offers into the same OfferPack objects that the game uses, then gathers the
 * faults as one message each. FindProblems compares ids across the table, while FindFaults looks
 * at one offer at a time.
 */
using System.Text.Json;
using Api;
using Google.Protobuf;

namespace Client;

/// <summary>Checks that each offer is listed once, that its product, texts and images exist, and that <c>turns</c> names only existing offers.</summary>
sealed class OfferCheck : IChecksContent
{
    const string kTable = "offers";

    static readonly JsonParser sParser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    public IEnumerable<string> FindProblems()
    {
        using var table = JsonDocument.Parse(MatchRules.TextOf(kTable));
        // A lookup accepts repeated ids, where a dictionary would throw. Two offers with the id
        // "a" form one group of 2, which gives a single message about the repetition, though both
        // are still checked for faults.
        var offersById = table.RootElement.GetProperty("offers").EnumerateArray().Select(Read).ToLookup(offer => offer.Id);
        var idsInTurns = table.RootElement.GetProperty("turns").EnumerateArray()
            .SelectMany(turn => turn.GetProperty("offers").EnumerateArray()).Select(id => id.GetString()!);
        var unknownIds = idsInTurns.Where(id => !offersById.Contains(id));
        var repeatedIds = offersById.Where(offers => offers.Count() > 1).Select(offers => offers.Key);
        var allOffers = offersById.SelectMany(offers => offers);
        // The queries over the turns are lazy and read from the JSON document, so they have to be
        // run into this list before the document is disposed at the end of the method.
        List<string> faults =
        [
            .. unknownIds.Select(id => $"{id} has its turn, but is no offer"),
            .. repeatedIds.Select(id => $"{id} stands there twice"),
            .. allOffers.SelectMany(FindFaults),
        ];
        return faults.ConvertAll(fault => $"content/rules/{kTable}.json: {fault}");
    }

    /// <summary>Reads an offer in the form in which the server sends it.</summary>
    static OfferPack Read(JsonElement offer)
    {
        var detail = sParser.Parse<OfferDetail>(offer.GetRawText());
        // The data is handed over as raw JSON text, apart from the parsed message. GetProperty
        // throws if "attribute" or "data" is missing, so such an entry ends the check instead of
        // adding a message.
        detail.Attribute.DataAsJson = offer.GetProperty("attribute").GetProperty("data").GetRawText();
        return new(detail);
    }

    static IEnumerable<string> FindFaults(OfferPack offer)
    {
        if (offer.IsInAppPurchase && Store.GetStoreItemByProductId(offer.ProductId) is null)
            yield return $"{offer.Id} is sold as {offer.ProductId}, which is no product of {Store.ResourceName}.json";
        foreach (string words in (string[])[offer.Title, offer.Description])
            if (Texts.Find(words) is null) yield return $"{offer.Id} says \"{words}\", which is no text";
        // An offer without custom data or a background element yields four null names, and each is
        // still looked up.
        var look = offer.PackCustomData?.BackgroundElement;
        foreach (string? picture in (string?[])[look?.Url, look?.IconUrl, look?.StoreBg, look?.StoreIcon])
            if (IconManager.Instance.GetIconSprite(picture) is null) yield return $"{offer.Id} has no picture {picture}";
    }
}
