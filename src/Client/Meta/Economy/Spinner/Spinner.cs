using Api;
using Client;

namespace QZ.Core;

/// <summary>A prize wheel from a reply of the backend. Leaves out items that this version of the game doesn't support.</summary>
public sealed class Spinner(SpinnerRewardReply reply) : ISpinner
{
    public SpinnerType SpinnerType => reply.spinnerType;
    public SpinnerStatus CurrentSpinStatus { get; private set; } = new(reply.spinInfo);
    public bool HasWatchedClip { get; set; }

    /// <summary>The reward of the next spin. The backend can send a second one for clients that don't support the first.</summary>
    public IReadOnlyList<Reward> GetRewardsToClaim() =>
        reply.finalRewards is [var first, var second, ..] ? [IsKnown(first) ? first : second] : reply.finalRewards;

    public IReadOnlyList<SpinnerItem> GetSpinnerItems()
    {
        var won = GetRewardsToClaim().FirstOrDefault();
        int place = won == null ? -1 : reply.rewards.FindIndex(reward => reward.ItemId == won.ItemId && reward.Quantity == won.Quantity);
        return [.. reply.rewards.Index().Where(piece => IsKnown(piece.Item))
            .Select(piece => new SpinnerItem(piece.Item, piece.Index == place, RarityOf(piece.Index)))];
    }

    public void UpdateSpinStatus(IEnumerable<SpinStatus> spinInfo) => CurrentSpinStatus = new([.. spinInfo]);

    public IReadOnlyDictionary<string, float>? GetDistribution() => reply.GetDistribution();

    /// <summary>Rarity of a piece. Taken from the custom data if possible, as the rewards themselves have fewer rarities.</summary>
    string RarityOf(int piece) =>
        reply.CustomInfo?.GetValueOrDefault("rty") is IList<object?> rarities && piece < rarities.Count && rarities[piece] is string rarity
        ? rarity
        : reply.rewards[piece].Rarity.ToString().ToLowerInvariant();

    static bool IsKnown(Reward reward) => reward.IsCurrencyType() || GameElementManager.GetGameElementById(reward.ItemId)?.IsSupportedByClient == true;
}
