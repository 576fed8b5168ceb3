using Api;
using Client;

namespace QZ.Core;

/// <summary>A prize wheel from a reply of the backend. Leaves out items that this version of the game doesn't support.</summary>
public sealed class Spinner(SpinnerRewardReply reply) : ISpinner
{
    public SpinnerType SpinnerType => reply.spinnerType;
    public SpinnerStatus CurrentSpinStatus { get; private set; } = new(reply.spinInfo);
    public bool HasWatchedClip { get; set; }

    /// <summary>The reward of the next spin. If the backend sends two, the second is for clients that don't know the first; today it sends only one.</summary>
    public IReadOnlyList<Reward> GetRewardsToClaim()
    {
        if (reply.finalRewards is not [var first, var second, ..]) return reply.finalRewards;
        return [IsKnown(first) ? first : second];
    }

    public IReadOnlyList<SpinnerItem> GetSpinnerItems()
    {
        var won = GetRewardsToClaim().FirstOrDefault();
        int wonIndex = won == null ? -1 : reply.rewards.FindIndex(reward => reward.ItemId == won.ItemId && reward.Quantity == won.Quantity);
        List<SpinnerItem> items = [];
        foreach (var (index, reward) in reply.rewards.Index())
            if (IsKnown(reward)) items.Add(new SpinnerItem(reward, IsActualReward: index == wonIndex, RarityOf(index)));
        return items;
    }

    public void UpdateSpinStatus(IEnumerable<SpinStatus> spinInfo) => CurrentSpinStatus = new([.. spinInfo]);

    public IReadOnlyDictionary<string, float>? GetDistribution() => reply.GetDistribution();

    /// <summary>Rarity of a piece. Taken from the custom data if possible, as the rewards themselves have fewer rarities.</summary>
    string RarityOf(int piece)
    {
        var rarities = reply.CustomInfo?.GetValueOrDefault("rty") as IList<object?>;
        if (rarities?.ElementAtOrDefault(piece) is string rarity) return rarity;
        return reply.rewards[piece].Rarity.ToString().ToLowerInvariant();
    }

    static bool IsKnown(Reward reward) => reward.IsCurrencyType() || GameElementManager.GetGameElementById(reward.ItemId)?.IsSupportedByClient == true;
}
