namespace Server;

/// <summary>A pack that is sold: its look, its prices, its contents and the conditions for it.</summary>
public sealed record OfferPack(string OfferId, OfferLook Attribute, IReadOnlyList<OfferPrice> Packages, IReadOnlyList<OfferContents> Contents, OfferTerms Rules)
{
    /// <summary>True if the pack is paid for with a video ad. Then it can't be bought.</summary>
    public bool IsForAd => Attribute.Data.TryGetProperty("isad", out var isForAd) && isForAd.GetBoolean();

    // Each pack has exactly one entry in Contents.
    public IEnumerable<Goods> Goods => Contents[0].Rewards.Select(reward => new Goods(reward.ItemId, reward.Quantity));
}
