namespace Client;

/// <summary>A level of a pass, with the state of its free and its golden reward.</summary>
public readonly record struct BattlePassLevelDetails(BattlePass Pass, BattlePassLevelInfo LevelInfo)
{
    public int Level => LevelInfo.Level;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    public bool IsUnlocked() => Passes.IsBattlePassLevelUnlocked(Pass, LevelInfo);

    /// <summary>Whether the reward can be claimed now.</summary>
    public bool CanClaimReward(BattlePassTierType tier) =>
        GetRewardDetails(tier) != null && Passes.CanClaimBattlePassReward(Pass.Id, tier, LevelInfo);

    public bool IsRewardClaimed(BattlePassTierType tier) =>
        GetRewardDetails(tier) != null && Passes.IsBattlePassLevelRewardClaimed(Pass, tier, LevelInfo);

    /// <summary>Whether the player has reached the reward. Golden ones also require the golden pass.</summary>
    public bool IsReached(BattlePassTierType tier) => IsUnlocked() && (tier == BattlePassTierType.FREE || Pass.BattlePassStats.IsGoldPassUser);

    /// <summary>The level's free or golden reward; null if there is none, or if the client doesn't know the item.</summary>
    public BattlePassRewardDetails? GetRewardDetails(BattlePassTierType tier)
    {
        if (LevelInfo.GetReward(tier) is not { } reward) return null;
        bool isKnown = reward.ToReward().IsCurrencyType() || GameElementManager.GetGameElementById(reward.ItemId)?.IsSupportedByClient == true;
        return isKnown ? new(Pass.Id, Level, tier, reward) : null;
    }
}
