using Api;

namespace Client;

/// <summary>What a sale brought.</summary>
public readonly record struct SellItemResponse(IEnumerable<Reward>? rewards, SoldItem? soldItem);
