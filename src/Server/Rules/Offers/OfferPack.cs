namespace Server;

/// <summary>One pack: how it looks, what it costs, what is in it and who may see it.</summary>
public sealed record OfferPack(string OfferId, OfferLook Attribute, IReadOnlyList<OfferPrice> Packages, IReadOnlyList<OfferContents> Contents, OfferTerms Rules)
{
    /// <summary>Paid for with a clip, never at the till.</summary>
    public bool IsForClip => Attribute.Data.TryGetProperty("isad", out var isForClip) && isForClip.GetBoolean();

    public IEnumerable<Goods> Goods => Contents[0].Rewards.Select(reward => new Goods(reward.ItemId, reward.Quantity));
}
