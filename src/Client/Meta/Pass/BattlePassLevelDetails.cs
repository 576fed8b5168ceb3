namespace Client;

/// <summary>A level of a pass, with where the player stands on either side of it.</summary>
public readonly record struct BattlePassLevelDetails(BattlePass Pass, BattlePassLevelInfo LevelInfo)
{
    public int Level => LevelInfo.Level;
    public bool IsUnlocked() => Pass.Level >= Level;

    /// <summary>Its reward waits.</summary>
    public bool CanClaimReward(BattlePassTierType tier) =>
        GetRewardDetails(tier) is { } details && GameManager.GetInstance().BattlePassManager.CanClaimBattlePassReward(details);

    public bool IsRewardClaimed(BattlePassTierType tier) => IsReached(tier) && GetRewardDetails(tier) != null && !CanClaimReward(tier);

    /// <summary>The golden side opens only with the golden pass.</summary>
    public bool IsReached(BattlePassTierType tier) => IsUnlocked() && (tier == BattlePassTierType.FREE || Pass.IsGold);

    /// <summary>Null where that side of the level gives nothing, or something that this client doesn't know.</summary>
    public BattlePassRewardDetails? GetRewardDetails(BattlePassTierType tier) =>
        LevelInfo.GetReward(tier) is { } reward
            && (reward.ToReward().IsCurrencyType() || GameElementManager.GetGameElementById(reward.ItemId)?.IsSupportedByClient == true)
            ? new(Pass.Id, Level, tier, reward)
            : null;
}
