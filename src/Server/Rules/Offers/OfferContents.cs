namespace Server;

/// <summary>What a pack holds.</summary>
public sealed record OfferContents(IReadOnlyList<OfferReward> Rewards);
