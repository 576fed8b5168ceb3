/*
 * Holds the season passes in a cache by id and picks one of them as current, the state that most
 * of the members read. Data enters through the poll, which calls SendRequest and then
 * FetchCurrentBattlePass: passes first, then unclaimed rewards, then missions. Claims and
 * purchases go to the handlers, and afterwards the affected pass is fetched again through
 * FetchBattlePass. Both routes end in SetCurrentPass, which detects level-ups and starts the end
 * timer. Init starts the polling, and Dispose must undo the subscriptions.
 */
using System.Globalization;
using Api;
using Tarsel.Analytics;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client;

/// <summary>Keeps the current season pass up to date, with its missions and rewards, and claims what the player has earned.</summary>
public sealed class BattlePassManager : PollRequestSubscriber, IBattlePassManager
{
    /// <summary>
    /// kEndTimer is appended to the id of a pass to name its timer, so the pass "s1" has the timer
    /// "s1_end".
    /// </summary>
    const string levelsConfigId = "levels", kEndTimer = "_end";

    /// <summary>All passes that have been fetched, by id.</summary>
    readonly Dictionary<string, BattlePass> battlePassCache = [];
    readonly BattlePassMissionHandler missionHandler = new();
    readonly BattlePassEscrowHandler escrowHandler = new();
    readonly BattlePassPurchaseHandler purchaseHandler;

    BattlePass? currentPass;
    /// <summary>
    /// Level at the last SetCurrentPass. It is kept apart because FetchBattlePass updates the pass
    /// object in place, after which the old level can no longer be read from it.
    /// </summary>
    int mKnownLevel;
    bool isFetching;

    public BattlePassManager(IPurchaseUIController purchaseUIController)
    {
        // The handler calls back into this manager after a purchase, to update the pass and its
        // rewards before the buyer's callback runs.
        purchaseHandler = new(this, purchaseUIController);
        MissionManager.Instance.OnMissionsExpired += OnMissionsExpired;
    }

    static IVLTournamentClientService Tournaments => VLTournamentManager.Instance.GetTournamentClientService();

    /// <summary>
    /// These are plain delegates and not events. Listeners must use += and -=, since = would drop
    /// the others.
    /// </summary>
    public Action<BattlePass>? OnBattlePassFetched { get; set; }
    public Action<string>? OnBattlePassEnd { get; set; }
    public Action<BattlePassStageInfo>? OnBattlePassStageUnlocked { get; set; }
    public Action<BattlePassMissionType, List<IMission>>? OnBattlePassMissionRefreshed { get; set; }
    public Action<BattlePassLevelInfo>? OnBattlePassLevelUp { get; set; }

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => isFetching;
    public override float PollRateInSeconds => 60;

    public BattlePass? Current => currentPass;
    /// <summary>
    /// The list is sorted by start, so with several ended seasons this is the earliest one that
    /// still has unclaimed rewards.
    /// </summary>
    public BattlePass? Ended => GetCachedBattlePassList().Find(pass => pass.HasEnded && HasBattlePassRewardsToClaim(pass.Id));
    public IBattlePassStats? BattlePassStatsForPlayer => currentPass?.BattlePassStats;
    public int BattlePassPoints => BattlePassStatsForPlayer?.BattlePassPoints ?? 0;
    /// <summary>
    /// Without a current pass the player counts as being on level 1 with 0 points.
    /// </summary>
    public int BattlePassLevel => BattlePassStatsForPlayer?.BattlePassLevel ?? 1;
    public bool IsGoldPassUser => BattlePassStatsForPlayer is { IsGoldPassUser: true };
    /// <summary>
    /// Put together from MissionManager's lists on each access, so a caller that reads it
    /// repeatedly should keep the result.
    /// </summary>
    public List<IMission> Missions => missionHandler.Missions;
    public int MissionsToClaim => Missions.Count(CanClaimBattlePassMission);

    /// <summary>Returns the timer with that id. If there is none, starts one that ends at the given time of the server's clock.</summary>
    public static GameTimer TimerFor(string id, long end)
    {
        // A running timer is returned as it is: the given end matters only when a new timer is
        // started.
        if (GameTimerManager.Instance.GetTimerWithId(id) is { } running) return running;
        var timer = GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            startTimeStamp = VLSDKManager.ServerTimestamp,
            endTimeStamp = end,
            type = TimerTypes.Single,
            destroyOnComplete = true,
            id = id,
        });
        // By itself, the timer only counts seconds. Each tick sets it to the server's clock.
        timer.SubscribeToTimerTickEvent(() => timer.UpdateTime(VLSDKManager.ServerTimestamp, end));
        return timer;
    }

    public void Init()
    {
        PollRequestManager.GetInstance().Register(this);
        // Doesn't wait for the first poll. Init returns before the response arrives, so Current is
        // still null then.
        SendRequest().Forget();
    }

    public override void Dispose()
    {
        base.Dispose();
        MissionManager.Instance.OnMissionsExpired -= OnMissionsExpired;
        foreach (var pass in battlePassCache.Values) pass.Data.Dispose();
        // Needs the id of the current pass, so it has to run before currentPass is set to null.
        if (currentPass != null) StopBattlePassExpiryTimer(currentPass.Id);
        // The response to a claimed mission may still arrive. Without a current pass, it is ignored.
        battlePassCache.Clear();
        currentPass = null;
    }

    public override async Task<bool> SendRequest()
    {
        isFetching = true;
        try
        {
            await FetchCurrentBattlePass(fetchCached: false);
        }
        finally
        {
            // Also runs when the request throws. Otherwise IsRequestInProgress would stay true.
            isFetching = false;
        }
        return true;
    }

    public async Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached)
    {
        if (!fetchCached) await FetchAvailableBattlePass();
        // Picks the earliest pass that hasn't ended, even if it hasn't started yet. If there is
        // none, the current pass stays. OnBattlePassFetched is raised in here, before the rewards
        // and missions below are loaded.
        if (GetCachedBattlePassList().Find(pass => !pass.HasEnded) is { } running) SetCurrentPass(running);
        // With fetchCached, nothing is requested from the server: the choice among the known
        // passes is all that happens.
        if (fetchCached || currentPass is null) return currentPass;
        await RefreshBattlePassRewards();
        await LoadBattlePassMissions();
        return currentPass;
    }

    public async Task<BattlePass?> FetchBattlePass(string tournamentId)
    {
        var response = await Tournaments.FetchTournament(VLConstants.ClientGameId, VLSDKManager.PlayerId, tournamentId);
        // Null here means that the server gave no entry. The cached pass, if any, is unchanged but
        // not returned.
        if (response.Response is not { } entry) return null;
        // A known pass keeps its object and only gets new progress. An unknown one is added
        // together with its levels.
        await SetBattlePassTournament(entry, refreshCache: false);
        // Also reports the new level if the player has reached one.
        if (currentPass?.Id == tournamentId) SetCurrentPass(battlePassCache[tournamentId]);
        return battlePassCache.GetValueOrDefault(tournamentId);
    }

    public async Task<List<IMission>?> FetchBattlePassMissions(BattlePassMissionType type, bool fetchCached)
    {
        var missions = await missionHandler.FetchBattlePassMissions(type, fetchCached);
        // Listeners get the list from Missions, so they are told only after a fresh fetch has
        // succeeded.
        if (!fetchCached && missions != null) RaiseMissionsRefreshed(type);
        return missions;
    }

    public Task<List<IMission>?> FetchBattlePassStageMissions(string stageTag, bool fetchCached) =>
        missionHandler.FetchBattlePassStageMissions(stageTag, fetchCached);

    /// <summary>Reports the new stage, and fetches its missions.</summary>
    public async Task HandleBattleStageUnlocked(BattlePassStageInfo stage)
    {
        OnBattlePassStageUnlocked?.Invoke(stage);
        // The event comes first, so its listeners can't count on the missions of the new stage
        // yet.
        await FetchBattlePassMissions(BattlePassMissionType.STAGE, fetchCached: false);
    }

    public bool CanClaimBattlePassMission(IMission mission) => missionHandler.CanClaimBattlePassMission(mission);

    public bool IsMissionAvailableToClaim(string? missionTag = null) =>
        Missions.Exists(mission => CanClaimBattlePassMission(mission) && (missionTag is null || mission.tags.Contains(missionTag)));

    public async Task<ClaimMissionResponse> ClaimBattlePassMissionReward(IMission mission)
    {
        var response = await missionHandler.ClaimBattlePassMissionReward(mission);
        // Awaited before returning, so that points and level are up to date when the caller gets
        // the response.
        await OnMissionsClaimed(response);
        return response;
    }

    public async Task AutoClaim()
    {
        var finished = Missions.FindAll(CanClaimBattlePassMission);
        if (finished.Count == 0) return;
        // Claims all finished missions in one call, so the pass has to be updated only once.
        var response = await MissionManager.Instance.ClaimMissions([.. finished.Select(mission => mission.id)]);
        await OnMissionsClaimed(response);
    }

    public bool IsBattlePassLevelUnlocked(BattlePass pass, BattlePassLevelInfo level) => pass.BattlePassStats.BattlePassLevel >= level.Level;

    public bool IsBattlePassLevelRewardClaimed(BattlePass pass, BattlePassTierType tier, BattlePassLevelInfo level)
    {
        var stats = pass.BattlePassStats;
        bool isGolden = tier == BattlePassTierType.GOLDEN;
        int claimed = isGolden ? stats.BattlePassGoldenClaimedLevel : stats.BattlePassFreeClaimedLevel;
        // Levels above the highest claimed one can't have been claimed, nor can golden rewards
        // without the golden pass.
        if (level.Level > claimed || (isGolden && !stats.IsGoldPassUser)) return false;
        // Only the highest claimed level is known. Rewards of lower levels may still be unclaimed.
        return !CanClaimBattlePassReward(pass.Id, tier, level);
    }

    /// <summary>
    /// The cached escrow entry decides, not the level: the free reward of level 3 in pass "s1" is
    /// claimable while the key "s1_free_3" exists.
    /// </summary>
    public bool CanClaimBattlePassReward(string passId, BattlePassTierType tier, BattlePassLevelInfo level) =>
        escrowHandler.HasBattlePassRewardToClaim(passId, level.Level, tier);

    public bool HasBattlePassRewardsToClaim(string passId) => escrowHandler.HasBattlePassRewardsToClaim(passId);

    /// <summary>Number of unclaimed rewards of the current pass.</summary>
    public int CanRewardBeClaimed() => currentPass is { } pass ? escrowHandler.CountFor(pass.Id) : 0;
    public Task RefreshBattlePassRewards() => escrowHandler.FetchBattlePassEscrows();

    public async Task<VLAPIResponse<List<Reward>>> ClaimBattlePassLevelRewards(BattlePassRewardDetails details)
    {
        var response = await escrowHandler.ClaimBattlePassReward(details);
        // After a failure nothing is logged and the pass isn't fetched. The escrow handler updates
        // its own entries if it has sent a request.
        if (!response.IsSuccess) return response;
        LogBattlePassTransaction(details, response.Response);
        await FetchBattlePass(details.BattlePassId);
        return response;
    }

    public async Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(string passId)
    {
        // After a long absence there may be rewards in several ended seasons. They are claimed together.
        bool hasEnded = battlePassCache.GetValueOrDefault(passId) is { HasEnded: true };
        // If the named pass has ended, the rewards of all ended passes are claimed, otherwise only
        // its own. An id that isn't cached counts as not ended.
        IEnumerable<string> passIds = hasEnded ? GetCachedBattlePassList().Where(pass => pass.HasEnded).Select(pass => pass.Id) : [passId];
        var response = await escrowHandler.ClaimAllUnclaimedBattlePassRewards(passIds);
        await FetchBattlePass(passId);
        return response;
    }

    public void PurchaseBattlePass(string passId, Action<PurchaseResponse>? callback, string currencyTypeUsed = "")
    {
        // If the season is closed, the check has already called the callback with a failure, so
        // nothing more may be reported here.
        if (IsOpenOrReportFailure(passId, callback)) purchaseHandler.PurchaseBattlePass(passId, callback, currencyTypeUsed);
    }

    public void PurchaseBattlePass(string passId, OfferPack offerPack, Action<PurchaseResponse>? callback, string currencyTypeUsed, UIInteractionData via)
    {
        if (IsOpenOrReportFailure(passId, callback)) purchaseHandler.PurchaseBattlePassItem(passId, offerPack, callback, currencyTypeUsed, via);
    }

    public void PurchaseBattlePassTierSkip(string passId, Action<PurchaseResponse>? callback)
    {
        if (IsOpenOrReportFailure(passId, callback)) purchaseHandler.PurchaseBattlePassTierSkip(passId, callback);
    }

    public async Task<GameElement?> FetchPremierPassItem(bool shouldRefresh)
    {
        if (GameElementManager.GetGameElementByType(BattlePassPurchaseHandler.kPass) is not { } item
            || GameManager.GetInstance().GameOfferManager is not { } offers) return null;
        // Refreshes the offers on request, or if the item has no offer yet. The item itself is
        // returned; its offer is read with GetPremierPassOffer.
        if (shouldRefresh || !GetPremierPassOffer(item.Id).Exists) await offers.RefreshOffers();
        return item;
    }

    /// <summary>
    /// Without an offer manager the result is an empty pack, so callers should check Exists.
    /// </summary>
    public OfferPack GetPremierPassOffer(string offerId) => GameManager.GetInstance().GameOfferManager?.GetOfferPack(offerId) ?? default;

    /// <summary>Whether the season is still running. If not, reports a failed purchase.</summary>
    bool IsOpenOrReportFailure(string passId, Action<PurchaseResponse>? callback)
    {
        // A pass that isn't in the cache counts as closed, too.
        bool isOpen = battlePassCache.GetValueOrDefault(passId) is { HasEnded: false };
        if (!isOpen) callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, passId));
        return isOpen;
    }

    /// <summary>Fetches the available passes. If the server doesn't respond, the known ones stay.</summary>
    async Task FetchAvailableBattlePass()
    {
        var open = await Tournaments.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId, TournamentType.Battlepass);
        // Entries are processed concurrently. Passes missing from the response stay cached, which
        // lets Ended find old seasons with unclaimed rewards.
        if (open is { IsSuccess: true, Response: { } entries }) await Task.WhenAll(entries.Select(entry => SetBattlePassTournament(entry, refreshCache: true)));
    }

    /// <param name="refreshCache">Whether to update stages and leaderboards too, instead of only the player's progress.</param>
    async Task SetBattlePassTournament(VLTournamentEntry entry, bool refreshCache)
    {
        var known = battlePassCache.GetValueOrDefault(entry.id);
        if (known != null && !refreshCache)
        {
            // Changes the existing object, so references to this pass stay valid. The path below
            // replaces the object instead.
            known.SetTournament(entry);
            return;
        }
        // The levels of a season never change.
        var levels = known?.GetBattlePassLevels() ?? await FetchBattlePassLevelData(entry.id);
        // A pass without levels is never cached, since GetLevelInfo falls back to the first level
        // and would fail on an empty list.
        if (levels is not { Levels.Count: > 0 }) return;
        // Looks for the old pass again, since another call may have added it while the levels were being fetched.
        battlePassCache.GetValueOrDefault(entry.id)?.Data.Dispose();
        var pass = new BattlePass(entry, this);
        // Levels are set before the pass enters the cache, so nobody can find it there without
        // them.
        pass.SetLevelData(levels);
        battlePassCache[entry.id] = pass;
    }

    static async Task<BattlePassLevelData?> FetchBattlePassLevelData(string battlePassTournamentId)
    {
        var config = await Tournaments.FetchTournamentConfig(battlePassTournamentId, levelsConfigId);
        return ConfigFile.Parse<BattlePassLevelData>(config.Response?.Data);
    }

    /// <summary>
    /// Sorted by start, which the searches for the running and the ended pass rely on. The copy
    /// also allows the cache to change while a caller goes through the list.
    /// </summary>
    List<BattlePass> GetCachedBattlePassList() => [.. battlePassCache.Values.OrderBy(pass => pass.StartTime)];

    void SetCurrentPass(BattlePass pass)
    {
        bool isOther = pass.Id != currentPass?.Id;
        currentPass = pass;
        // Needed on every call, since a refresh may have replaced the pass. The handler reads
        // these stats to decide whether golden missions can be claimed.
        missionHandler.SetBattlePassStats(pass.BattlePassStats);
        int level = BattlePassLevel;
        // A newly chosen pass only records its level. Later, a step from 4 to 6 raises one
        // level-up, for level 6.
        bool isHigher = !isOther && level > mKnownLevel;
        mKnownLevel = level;
        if (isHigher) RaiseBattlePassLevelUp();
        SetupBattlePassExpiryTimer();
        if (isOther) OnBattlePassFetched?.Invoke(pass);
    }

    /// <summary>Fetches the missions. Stores the progress of new ones, so that the results of a match can show how far they have advanced.</summary>
    async Task LoadBattlePassMissions()
    {
        if (await missionHandler.FetchBattlePassMissions(useCache: false) is not { } missions) return;
        var game = GameManager.GetInstance();
        // Missions already in the list keep their stored value, because overwriting it would lose
        // the progress made since then.
        foreach (var mission in missions.Where(mission => !game.UpdateMissionList.ContainsKey(mission.id)))
            game.UpdateMissionsInfo(mission.id, mission.currentValue);
        RaiseMissionsRefreshed(BattlePassMissionType.DAILY);
        RaiseMissionsRefreshed(BattlePassMissionType.STAGE);
    }

    /// <summary>
    /// Types without a mission in the pass are ignored. Nothing is fetched here: listeners get the
    /// missions that are known now.
    /// </summary>
    void OnMissionsExpired(string type)
    {
        // All missions of a type are of the same kind.
        if (Missions.Find(mission => mission.type == type) is { } anyMission) RaiseMissionsRefreshed(BattlePassMissionHandler.KindOf(anyMission));
    }

    void RaiseMissionsRefreshed(BattlePassMissionType type) =>
        OnBattlePassMissionRefreshed?.Invoke(type, Missions.FindAll(mission => BattlePassMissionHandler.KindOf(mission) == type));

    /// <summary>Updates the pass, since the points of the missions may have led to a new level with rewards.</summary>
    async Task OnMissionsClaimed(ClaimMissionResponse response)
    {
        // Without a payment the points can't have changed through this claim.
        if (!response.IsPaid || currentPass is null) return;
        int oldLevel = BattlePassLevel;
        await FetchBattlePass(currentPass.Id);
        // FetchBattlePass has already raised the level-up by now, so its listeners run before the
        // rewards of the new level are fetched.
        if (BattlePassLevel > oldLevel) await RefreshBattlePassRewards();
    }

    void SetupBattlePassExpiryTimer()
    {
        // This runs after each refresh, but the timer ignores a callback that it already has.
        if (currentPass is { HasStarted: true, HasEnded: false } pass) TimerFor(pass.Id + kEndTimer, pass.EndTime).SubscribeToTimerEndEvent(OnTimerExpired);
    }

    void StopBattlePassExpiryTimer(string passId) => GameTimerManager.Instance.GetTimerWithId(passId + kEndTimer)?.UnSubscribeFromTimerEndEvent(OnTimerExpired);

    void OnTimerExpired(GameTimer timer)
    {
        // Timers of earlier passes keep their subscription when another pass becomes current, so
        // their end must be ignored here.
        if (currentPass is not { } pass || timer.Id != pass.Id + kEndTimer) return;
        OnBattlePassEnd?.Invoke(pass.Id);
        // A season of the league may have ended, too, which can cost the player trophies.
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        // Moves on to the next season if the server offers one, and loads the unclaimed rewards.
        // Listeners of OnBattlePassEnd still see the ended pass as current.
        FetchCurrentBattlePass(fetchCached: false).Forget();
    }

    void RaiseBattlePassLevelUp()
    {
        // If the pass has no entry for this level, neither the event nor the analytics entry is
        // sent.
        if (currentPass?.GetBattlePassLevelInfoForLevel(BattlePassLevel) is not { } reached) return;
        OnBattlePassLevelUp?.Invoke(reached);
        GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("battlePassLevelUp", new() { [BattlePassConstants.BattlePassLevelId] = reached.Level });
    }

    static void LogBattlePassTransaction(BattlePassRewardDetails details, List<Reward>? rewards)
    {
        string level = string.Create(CultureInfo.InvariantCulture, $"{details.BattlePassId}_LVL{details.Level}");
        // An item that the client doesn't know is logged as common.
        string rarity = GameElementManager.GetGameElementById(details.LevelReward.ItemId)?.Rarity ?? Rarity.Common;
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.IGPTransaction,
            level, details.TierType.ToString(), rewards, new() { ["itemRarity"] = rarity });
    }
}
