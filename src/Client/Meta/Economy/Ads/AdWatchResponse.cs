using Api;

namespace Client;

/// <summary>How a clip ended, and what it pays.</summary>
/// <param name="adWatchToken">By this the reward is claimed; empty after a failure.</param>
public sealed record AdWatchResponse(AdStatus adStatus, string adWatchToken, string placementId, IReadOnlyList<Reward>? rewards = null, string purpose = "")
{
    /// <summary>Empty when there are several.</summary>
    public string GetRewardType() =>
        rewards is { Count: > 1 } ? "" : GetRewardElement()?.Type is { } type && rewards![0].ItemId != StoreItemType.Coins ? type : StoreItemType.Coins;

    public GameElement? GetRewardElement() => rewards is [var only] ? GameElementManager.GetGameElementById(only.ItemId) : null;

    public int QuantityOf(string itemId) => rewards?.Where(reward => reward.ItemId == itemId).Sum(reward => reward.Quantity) ?? 0;
}
