using Api;
using VelMora.Core;

namespace Client;

/// <summary>The season pass that runs, its missions and its waiting rewards.</summary>
public interface IBattlePassManager
{
    /// <summary>Another pass than before is the current one.</summary>
    Action<BattlePass>? OnBattlePassFetched { get; set; }

    /// <summary>The time of the pass with that id is up.</summary>
    Action<string>? OnBattlePassEnd { get; set; }
    Action<BattlePassStageInfo>? OnBattlePassStageUnlocked { get; set; }

    /// <summary>The missions are as the server has them now.</summary>
    Action<BattlePassMissionType, List<IMission>>? OnBattlePassMissionRefreshed { get; set; }

    BattlePass? Current { get; }

    /// <summary>An earlier one of which rewards still wait.</summary>
    BattlePass? Ended { get; }

    IBattlePassStats? BattlePassStatsForPlayer { get; }
    int BattlePassPoints { get; }
    int BattlePassLevel { get; }
    bool IsGoldPassUser { get; }

    /// <summary>The daily missions, then those of the stages.</summary>
    List<IMission> Missions { get; }

    /// <summary>How many of them can be paid now.</summary>
    int MissionsToClaim { get; }

    /// <summary>Asks now and from then on once a minute, until the next player takes over.</summary>
    void Init();
    void Dispose();

    /// <summary>Pass, missions and rewards as they are now. Without an answer the pass stays the one that was known.</summary>
    /// <param name="fetchCached">Asks nobody.</param>
    Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached);

    /// <summary>Where the player stands in that pass now; null without an answer.</summary>
    Task<BattlePass?> FetchBattlePass(string tournamentId);

    Task<List<IMission>?> FetchBattlePassMissions(BattlePassMissionType type, bool fetchCached);
    Task<List<IMission>?> FetchBattlePassStageMissions(string stageTag, bool fetchCached);
    Task HandleBattleStageUnlocked(BattlePassStageInfo stage);
    bool CanClaimBattlePassMission(IMission mission);

    /// <param name="missionTag">Of any day and stage, if it is not said.</param>
    bool IsMissionAvailableToClaim(string? missionTag = null);
    Task<ClaimMissionResponse> ClaimBattlePassMissionReward(IMission mission);

    /// <summary>Has every finished mission paid.</summary>
    Task AutoClaim();

    bool IsBattlePassLevelUnlocked(BattlePass pass, BattlePassLevelInfo level);
    bool IsBattlePassLevelRewardClaimed(BattlePass pass, BattlePassTierType tier, BattlePassLevelInfo level);
    bool CanClaimBattlePassReward(string passId, BattlePassTierType tier, BattlePassLevelInfo level);
    bool HasBattlePassRewardsToClaim(string passId);

    /// <summary>How many rewards of the running pass wait.</summary>
    int CanRewardBeClaimed();
    Task RefreshBattlePassRewards();
    Task<VLAPIResponse<List<Reward>>> ClaimBattlePassLevelRewards(BattlePassRewardDetails details);
    Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(string passId);

    /// <summary>Makes the pass golden for the price of the thing itself.</summary>
    /// <param name="currencyTypeUsed">What it usually costs, if it is empty.</param>
    void PurchaseBattlePass(string passId, Action<PurchaseResponse>? callback, string currencyTypeUsed = "");

    /// <summary>An offer that makes it golden and may bring more.</summary>
    void PurchaseBattlePass(string passId, OfferPack offerPack, Action<PurchaseResponse>? callback, string currencyTypeUsed, UIInteractionData via);
    void PurchaseBattlePassTierSkip(string passId, Action<PurchaseResponse>? callback);

    /// <summary>What the shop sells to make the pass golden.</summary>
    /// <param name="shouldRefresh">Its offer may have changed.</param>
    Task<GameElement?> FetchPremierPassItem(bool shouldRefresh);
    OfferPack GetPremierPassOffer(string offerId);
}
