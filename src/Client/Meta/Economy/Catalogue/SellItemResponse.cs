using Api;

namespace Client;

/// <summary>Result of selling an item.</summary>
public readonly record struct SellItemResponse(IEnumerable<Reward>? rewards, SoldItem? soldItem);
