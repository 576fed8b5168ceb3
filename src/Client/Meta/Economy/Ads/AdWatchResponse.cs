using Api;

namespace Client;

/// <summary>Result of an ad: how it ended, and its reward.</summary>
/// <param name="adWatchToken">Escrow id with which the reward is claimed; empty if the ad failed or was skipped.</param>
public sealed record AdWatchResponse(AdStatus adStatus, string adWatchToken, string placementId, IReadOnlyList<Reward>? rewards = null, string purpose = "")
{
    /// <summary>Type of the rewarded item; gold if there is none, and empty for several rewards.</summary>
    public string GetRewardType()
    {
        if (rewards is { Count: > 1 }) return "";
        return GetRewardElement()?.Type ?? StoreItemType.Coins;
    }

    public GameElement? GetRewardElement() => rewards is [var only] ? GameElementManager.GetGameElementById(only.ItemId) : null;

    public int QuantityOf(string itemId) => rewards?.Where(reward => reward.ItemId == itemId).Sum(reward => reward.Quantity) ?? 0;
}
