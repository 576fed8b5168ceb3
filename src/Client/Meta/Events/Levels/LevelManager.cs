using Api;
using Client;
using QZ.Core.Maps;

namespace VelMora.Core;

/// <summary>Knows what experience is worth: levels, the way to the next one, and what each of them brings.</summary>
public sealed class LevelManager
{
    static LevelManager? sInstance;

    readonly PlayerOwned<List<string>> mClaimed = new(() => []);

    LevelManager()
    {
        LevelConfigData.Load();
        if (VLSDKManager.CurrentPlayerGame != null) RestoreClaimedRewardsStatus(null);
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
    }

    public static LevelManager Instance => sInstance ??= new LevelManager();

    public LevelConfigData LevelConfigData { get; } = new();

    /// <summary>Free rewards that the player has fetched.</summary>
    public List<string> ClaimedRewards => mClaimed.Value;

    static ProfileStats Stats => ProfileStats.Mine;
    static int PlayerLevel => Stats.GetPlayerLevel();

    public void RefreshLevelData() => LevelConfigData.Load();

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester)
    {
        if (!didCreate) RestoreClaimedRewardsStatus(null);
    }

    public int GetLevelForXP(int xp)
    {
        var levels = LevelConfigData.LevelInfo;
        if (levels.Length > 0 && xp >= levels[^1].EndValue) return levels[^1].Level;
        return Array.Find(levels, level => level.StartValue <= xp && xp <= level.EndValue)?.Level ?? 0;
    }

    /// <summary>How much of its level somebody has behind him; 1 only beyond the last.</summary>
    public float GetLevelProgressPercentFor(int xp)
    {
        int level = GetLevelForXP(xp), start = LevelConfigData.GetStartXPValueFor(level), end = LevelConfigData.GetEndXPValueFor(level);
        return Math.Min(1, (xp - start) / (float)(end - start + 1));
    }

    /// <summary>The points behind somebody in that level and all that it takes, such as "40 / 120".</summary>
    public string DescribeProgress(int level, int xp)
    {
        int start = LevelConfigData.GetStartXPValueFor(level), needed = Math.Max(1, LevelConfigData.GetEndXPValueFor(level) - start + 1);
        return $"{Math.Clamp(xp - start, 0, needed)} / {needed}";
    }

    /// <summary>What was gained is counted in already.</summary>
    public bool DidPlayerLevelUp(int xpGained) => GetLevelForXP(Stats.GetXPPoints()) != GetLevelForXP(Stats.GetXPPoints() - xpGained);

    public LevelData? GetLevelDataForUnlockedItem(string itemId) =>
        Array.Find(LevelConfigData.LevelInfo,
            level => level.RewardData is { } rewards && (rewards.FreeRewards.Contains(itemId) || rewards.PaidRewards.Contains(itemId)));

    /// <summary>-1: no level is needed.</summary>
    public int GetUnlockLevelFor(string itemId) => GetLevelDataForUnlockedItem(itemId)?.Level ?? -1;

    public int GetUnlockXPPointsFor(string itemId) => GetLevelDataForUnlockedItem(itemId)?.StartValue ?? 0;
    public bool IsFreeReward(string rewardId) => IsFreeReward(rewardId, GetUnlockLevelFor(rewardId));
    public bool HasUnlockedFreeReward(string rewardId) => IsFreeReward(rewardId) && IsItemUnlockedForPlayerLevel(rewardId);
    public bool IsItemUnlockedForPlayerLevel(string itemId) => PlayerLevel >= GetUnlockLevelFor(itemId);
    public bool IsFreeReward(string rewardId, int level) => LevelConfigData.GetFreeRewardsFor(level)?.Contains(rewardId) ?? false;
    public bool IsRewardClaimedFor(string rewardId) => ClaimedRewards.Contains(rewardId);

    /// <summary>How many gifts of the levels that the player has reached still wait for him; modes and maps open by themselves.</summary>
    public int CountRewardsToClaim() => Enumerable.Range(0, PlayerLevel + 1)
        .SelectMany(level => LevelConfigData.GetFreeRewardsFor(level) ?? [])
        .Where(id => !IsRewardClaimedFor(id) && !Stats.IsItemOwned(id))
        .Count(id => GameElementManager.GetGameElementById(id) is { Type: not GameElementType.Feature });

    /// <summary>What the button of a thing to wear says on the card of a level; the callback also gets the currency that stands beside a price.</summary>
    public void GetPurchaseButtonInfo(int level, PartInfo partInfo, Action<string, string?> onButtonInfoObtained)
    {
        var offer = IsFreeReward(partInfo.Id, level) ? new(PartWay.LevelReward) : PartOffer.OfOwner(partInfo) ?? PartOffer.AtTheTill(partInfo);
        if (offer.Way != PartWay.Price) onButtonInfoObtained(offer.Text, null);
        else if (partInfo.RequiresStorePurchase) onButtonInfoObtained(QZ_UI_Screen_Strings.BUY_AT + partInfo.CurrentPriceStr, null);
        else onButtonInfoObtained(partInfo.CurrentPriceStr, partInfo.GetGameElement?.DefaultCurrencyType ?? GameElementCurrencyType.Gold);
    }

    public static Sprite? GetRewardIconFor(string rewardId) => Content.Get<Sprite>(GameElementManager.GetGameElementById(rewardId)?.Image ?? "");

    /// <summary>Of a piece of furniture; none for anything else.</summary>
    public static string? GetShortNameFor(string rewardId) => LobbyPropManager.Instance.GetLobbyPropInfoFor(rewardId)?.ShortName;

    public void RestoreClaimedRewardsStatus(Action? done) => VLSDKManager.Instance.GetLevelProgressionClaimStatus(response =>
    {
        if (response is { IsSuccess: true, Response: { } status }) mClaimed.Value = [.. status.ClaimedRewards];
        done?.Invoke();
    });

    /// <summary>The callback hears whether the player has it: the answer alone may have been lost, and nobody can claim it twice.</summary>
    public void ClaimLevelReward(GameElement element, Action<bool> callback) => VLSDKManager.Instance.ClaimItem(element.Id, ClaimType.Progression, response =>
    {
        if (response.IsSuccess) RestoreClaimedRewardsStatus(() => callback(true));
        else VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId,
            _ => RestoreClaimedRewardsStatus(() => callback(IsRewardClaimedFor(element.Id))));
    });
}
