using Api;
using Client;
using QZ.Core.Maps;

namespace VelMora.Core;

/// <summary>Knows the player levels: how much XP they need, what they unlock, and which rewards the player has claimed.</summary>
public sealed class LevelManager
{
    static LevelManager? sInstance;

    readonly PlayerOwned<List<string>> mClaimed = new(() => []);

    LevelManager()
    {
        LevelConfigData.Load();
        if (VLSDKManager.CurrentPlayerGame != null) RestoreClaimedRewardsStatus(done: null);
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
    }

    public static LevelManager Instance => sInstance ??= new LevelManager();

    public LevelConfigData LevelConfigData { get; } = new();

    /// <summary>Ids of the free rewards that the player has claimed.</summary>
    public List<string> ClaimedRewards => mClaimed.Value;

    static ProfileStats Stats => ProfileStats.Mine;
    static int PlayerLevel => Stats.GetPlayerLevel();

    public void RefreshLevelData() => LevelConfigData.Load();

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester)
    {
        if (!didCreate) RestoreClaimedRewardsStatus(done: null);
    }

    public int GetLevelForXP(int xp)
    {
        var levels = LevelConfigData.LevelInfo;
        if (levels.Length > 0 && xp >= levels[^1].EndValue) return levels[^1].Level;
        return Array.Find(levels, level => level.StartValue <= xp && xp <= level.EndValue)?.Level ?? 0;
    }

    /// <summary>Share of the current level that is completed at the given XP, from 0 to 1. It is 1 only beyond the last level.</summary>
    public float GetLevelProgressPercentFor(int xp)
    {
        int level = GetLevelForXP(xp);
        int start = LevelConfigData.GetStartXPValueFor(level), end = LevelConfigData.GetEndXPValueFor(level);
        // The end value still belongs to the level.
        int needed = end - start + 1;
        return Math.Min(1, (xp - start) / (float)needed);
    }

    /// <summary>XP gained within a level and XP that the level needs, such as "40 / 120".</summary>
    public string DescribeProgress(int level, int xp)
    {
        int start = LevelConfigData.GetStartXPValueFor(level), end = LevelConfigData.GetEndXPValueFor(level);
        int needed = Math.Max(1, end - start + 1);
        return $"{Math.Clamp(xp - start, 0, needed)} / {needed}";
    }

    /// <summary>Whether the last gain of XP has taken the player to a new level. The player's data must already include it.</summary>
    public bool DidPlayerLevelUp(int xpGained) => GetLevelForXP(Stats.GetXPPoints()) != GetLevelForXP(Stats.GetXPPoints() - xpGained);

    public LevelData? GetLevelDataForUnlockedItem(string itemId) =>
        Array.Find(LevelConfigData.LevelInfo,
            level => level.RewardData is { } rewards && (rewards.FreeRewards.Contains(itemId) || rewards.PaidRewards.Contains(itemId)));

    /// <summary>The level that unlocks an item, or -1 if none does.</summary>
    public int GetUnlockLevelFor(string itemId) => GetLevelDataForUnlockedItem(itemId)?.Level ?? -1;

    public int GetUnlockXPPointsFor(string itemId) => GetLevelDataForUnlockedItem(itemId)?.StartValue ?? 0;
    public bool IsFreeReward(string rewardId) => IsFreeReward(rewardId, GetUnlockLevelFor(rewardId));
    public bool HasUnlockedFreeReward(string rewardId) => IsFreeReward(rewardId) && IsItemUnlockedForPlayerLevel(rewardId);

    /// <summary>Whether the player has reached the level that unlocks an item. True also for items that no level unlocks.</summary>
    public bool IsItemUnlockedForPlayerLevel(string itemId) => PlayerLevel >= GetUnlockLevelFor(itemId);
    public bool IsFreeReward(string rewardId, int level) => LevelConfigData.GetFreeRewardsFor(level)?.Contains(rewardId) ?? false;
    public bool IsRewardClaimedFor(string rewardId) => ClaimedRewards.Contains(rewardId);

    /// <summary>Number of free rewards that the player can claim for the levels reached so far. Modes and maps don't count, since they need no claim.</summary>
    public int CountRewardsToClaim() => Enumerable.Range(0, PlayerLevel + 1)
        .SelectMany(level => LevelConfigData.GetFreeRewardsFor(level) ?? [])
        .Where(id => !IsRewardClaimedFor(id) && !Stats.IsItemOwned(id))
        .Count(id => GameElementManager.GetGameElementById(id) is { Type: not GameElementType.Feature });

    /// <summary>Calls the callback with the text for the button of a wardrobe item, and the currency whose icon is shown beside it (null for none).</summary>
    public void GetPurchaseButtonInfo(int level, PartInfo partInfo, Action<string, string?> onButtonInfoObtained)
    {
        var offer = GetOffer(level, partInfo);
        if (offer.Kind != PartOfferKind.Price) onButtonInfoObtained(offer.Text, null);
        else if (partInfo.RequiresStorePurchase) onButtonInfoObtained(QZ_UI_Screen_Strings.BUY_AT + partInfo.CurrentPriceStr, null);
        else onButtonInfoObtained(partInfo.CurrentPriceStr, partInfo.GetGameElement?.DefaultCurrencyType ?? GameElementCurrencyType.Gold);
    }

    PartOffer GetOffer(int level, PartInfo partInfo)
    {
        if (IsFreeReward(partInfo.Id, level)) return new(PartOfferKind.LevelReward);
        return PartOffer.OfOwnedItem(partInfo) ?? PartOffer.OfUnownedItem(partInfo);
    }

    public static Sprite? GetRewardIconFor(string rewardId) => Content.Get<Sprite>(GameElementManager.GetGameElementById(rewardId)?.Image ?? "");

    /// <summary>Short name of a piece of furniture; null for other items.</summary>
    public static string? GetShortNameFor(string rewardId) => LobbyPropManager.Instance.GetLobbyPropInfoFor(rewardId)?.ShortName;

    public void RestoreClaimedRewardsStatus(Action? done) => VLSDKManager.Instance.GetLevelProgressionClaimStatus(response =>
    {
        if (response is { IsSuccess: true, Response: { } status }) mClaimed.Value = [.. status.ClaimedRewards];
        done?.Invoke();
    });

    /// <summary>
    /// Claims a free reward, and reports whether the player has it. After an error, the player's data is fetched to find out whether only the response
    /// was lost.
    /// </summary>
    public void ClaimLevelReward(GameElement element, Action<bool> callback)
    {
        VLSDKManager.Instance.ClaimItem(element.Id, ClaimType.Progression, response =>
        {
            if (response.IsSuccess) RestoreClaimedRewardsStatus(() => callback(true));
            else VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => RestoreClaimedRewardsStatus(ReportIfClaimed));
        });

        void ReportIfClaimed() => callback(IsRewardClaimedFor(element.Id));
    }
}
