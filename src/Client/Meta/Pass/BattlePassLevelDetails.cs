namespace Client;

/// <summary>A level of a pass, with where the player stands on either side of it.</summary>
public readonly record struct BattlePassLevelDetails(BattlePass Pass, BattlePassLevelInfo LevelInfo)
{
    public int Level => LevelInfo.Level;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    public bool IsUnlocked() => Passes.IsBattlePassLevelUnlocked(Pass, LevelInfo);

    /// <summary>Its reward waits.</summary>
    public bool CanClaimReward(BattlePassTierType tier) =>
        GetRewardDetails(tier) != null && Passes.CanClaimBattlePassReward(Pass.Id, tier, LevelInfo);

    public bool IsRewardClaimed(BattlePassTierType tier) =>
        GetRewardDetails(tier) != null && Passes.IsBattlePassLevelRewardClaimed(Pass, tier, LevelInfo);

    /// <summary>The golden side opens only with the golden pass.</summary>
    public bool IsReached(BattlePassTierType tier) => IsUnlocked() && (tier == BattlePassTierType.FREE || Pass.BattlePassStats.IsGoldPassUser);

    /// <summary>Null where that side of the level gives nothing, or something that this client doesn't know.</summary>
    public BattlePassRewardDetails? GetRewardDetails(BattlePassTierType tier) =>
        LevelInfo.GetReward(tier) is { } reward
            && (reward.ToReward().IsCurrencyType() || GameElementManager.GetGameElementById(reward.ItemId)?.IsSupportedByClient == true)
            ? new(Pass.Id, Level, tier, reward)
            : null;
}
