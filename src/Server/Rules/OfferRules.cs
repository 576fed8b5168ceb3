using System.Text.Json;

namespace Server;

/// <summary>All packs that are ever on sale; `Endless` is the end of those without one.</summary>
public sealed record OfferRules(long Endless, IReadOnlyList<OfferPack> Offers);

/// <summary>One pack: how it looks, what it costs, what is in it and who may see it.</summary>
public sealed record OfferPack(string OfferId, OfferLook Attribute, IReadOnlyList<OfferPrice> Packages, IReadOnlyList<OfferContents> Contents, OfferTerms Rules)
{
    /// <summary>Paid for with a clip, never at the till.</summary>
    public bool IsForClip => Attribute.Data.TryGetProperty("isad", out var isForClip) && isForClip.GetBoolean();

    public IEnumerable<Goods> Goods => Contents[0].Rewards.Select(reward => new Goods(reward.ItemId, reward.Quantity));
}

/// <summary>Texts and pictures of a pack; `Data` is the client's own.</summary>
public sealed record OfferLook(string Title, string Description, string Type, string SelectionMode, int Priority, bool IsConsumable, JsonElement Data);

/// <summary>What a pack costs in one currency.</summary>
public sealed record OfferPrice(string Currency, string Cost, string ProductId, int Quantity);

/// <summary>What a pack holds.</summary>
public sealed record OfferContents(IReadOnlyList<OfferReward> Rewards);

/// <summary>So many of one item of a pack.</summary>
public sealed record OfferReward(string ItemId, int Quantity);

/// <summary>When a pack appears and when it goes.</summary>
/// <param name="Lasts">Seconds that it stays once it has appeared; 0 for ever.</param>
/// <param name="Once">It goes when it has been bought.</param>
/// <param name="Task">The task that it can be taken once a round of.</param>
public sealed record OfferTerms(OfferFrom? From, OfferUntil? Until, int Lasts, bool Once, string? Task);

/// <summary>How many matches a player needs to see a pack.</summary>
public sealed record OfferFrom(int Matches);

/// <summary>The item that makes a pack pointless.</summary>
public sealed record OfferUntil(string Unlocked);
