using Api;
using VelMora.Core;

namespace Client;

/// <summary>The current season pass, with its missions and rewards.</summary>
public interface IBattlePassManager
{
    /// <summary>Called when a pass becomes the current one.</summary>
    Action<BattlePass>? OnBattlePassFetched { get; set; }

    /// <summary>Called with the id of the current pass when its season has ended.</summary>
    Action<string>? OnBattlePassEnd { get; set; }
    Action<BattlePassStageInfo>? OnBattlePassStageUnlocked { get; set; }

    /// <summary>Called after the missions have been fetched again.</summary>
    Action<BattlePassMissionType, List<IMission>>? OnBattlePassMissionRefreshed { get; set; }

    BattlePass? Current { get; }

    /// <summary>A pass that has ended and has unclaimed rewards, if there is one.</summary>
    BattlePass? Ended { get; }

    IBattlePassStats? BattlePassStatsForPlayer { get; }
    int BattlePassPoints { get; }
    int BattlePassLevel { get; }
    bool IsGoldPassUser { get; }

    /// <summary>The daily missions, then those of the stages.</summary>
    List<IMission> Missions { get; }

    /// <summary>Number of missions whose rewards can be claimed now.</summary>
    int MissionsToClaim { get; }

    /// <summary>Fetches the pass now, and then once a minute outside matches.</summary>
    void Init();
    void Dispose();

    /// <summary>Fetches pass, missions and rewards. If the server doesn't respond, returns the known pass.</summary>
    /// <param name="fetchCached">Whether to return the known pass without asking the server.</param>
    Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached);

    /// <summary>Updates the player's progress in a pass. Returns null if the server doesn't respond.</summary>
    Task<BattlePass?> FetchBattlePass(string tournamentId);

    Task<List<IMission>?> FetchBattlePassMissions(BattlePassMissionType type, bool fetchCached);
    Task<List<IMission>?> FetchBattlePassStageMissions(string stageTag, bool fetchCached);
    Task HandleBattleStageUnlocked(BattlePassStageInfo stage);
    bool CanClaimBattlePassMission(IMission mission);

    /// <param name="missionTag">If null, all missions of the pass count.</param>
    bool IsMissionAvailableToClaim(string? missionTag = null);
    Task<ClaimMissionResponse> ClaimBattlePassMissionReward(IMission mission);

    /// <summary>Claims the rewards of all missions that can be claimed now.</summary>
    Task AutoClaim();

    bool IsBattlePassLevelUnlocked(BattlePass pass, BattlePassLevelInfo level);
    bool IsBattlePassLevelRewardClaimed(BattlePass pass, BattlePassTierType tier, BattlePassLevelInfo level);
    bool CanClaimBattlePassReward(string passId, BattlePassTierType tier, BattlePassLevelInfo level);
    bool HasBattlePassRewardsToClaim(string passId);

    /// <summary>Number of unclaimed rewards of the current pass.</summary>
    int CanRewardBeClaimed();
    Task RefreshBattlePassRewards();
    Task<VLAPIResponse<List<Reward>>> ClaimBattlePassLevelRewards(BattlePassRewardDetails details);
    Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(string passId);

    /// <summary>Buys the golden pass at its normal price.</summary>
    /// <param name="currencyTypeUsed">If empty, the default currency of the item is used.</param>
    void PurchaseBattlePass(string passId, Action<PurchaseResponse>? callback, string currencyTypeUsed = "");

    /// <summary>Buys an offer that includes the golden pass.</summary>
    void PurchaseBattlePass(string passId, OfferPack offerPack, Action<PurchaseResponse>? callback, string currencyTypeUsed, UIInteractionData via);
    void PurchaseBattlePassTierSkip(string passId, Action<PurchaseResponse>? callback);

    /// <summary>Returns the shop item of the golden pass.</summary>
    /// <param name="shouldRefresh">Whether to fetch the shop's offers again, even if the offer for the pass is known.</param>
    Task<GameElement?> FetchPremierPassItem(bool shouldRefresh);

    /// <summary>
    /// Returns the offer with this id, such as the golden pass or a bundle that includes it. If there is none, <c>Exists</c> of the returned offer is false.
    /// </summary>
    OfferPack GetPremierPassOffer(string offerId);
}
