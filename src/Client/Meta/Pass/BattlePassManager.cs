using System.Globalization;
using Api;
using Tarsel.Analytics;
using VelMora.Core;

namespace Client;

/// <summary>Knows the season pass that runs, its missions and its waiting rewards, and has both paid.</summary>
public sealed class BattlePassManager : PollRequestSubscriber
{
    public const string kDailyTag = "daily-free";

    const string kLevels = "levels", kEnd = "_end";
    static readonly string[] sAllTypes = ["daily-free", "daily-golden", "stage-free", "stage-golden"];

    readonly BattlePassEscrowHandler escrowHandler = new();
    bool isFetching;

    static IVLTournamentClientService Tournaments => VLTournamentManager.Instance.GetTournamentClientService();

    /// <summary>Another pass than before is the current one.</summary>
    public Action<BattlePass>? OnBattlePassFetched { get; set; }

    /// <summary>The time of the pass with that id is up.</summary>
    public Action<string>? OnBattlePassEnd { get; set; }
    public Action<BattlePassStageInfo>? OnBattlePassStageUnlocked { get; set; }

    /// <summary>The missions are as the server has them now.</summary>
    public Action<List<IMission>>? OnBattlePassMissionRefreshed { get; set; }
    public Action<BattlePassLevelInfo>? OnBattlePassLevelUp { get; set; }

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => isFetching;
    public override float PollRateInSeconds => 60;

    public BattlePass? Current { get; private set; }

    /// <summary>An earlier one of which rewards still wait.</summary>
    public BattlePass? Ended { get; private set; }
    public int BattlePassLevel => Current?.Level ?? 1;
    public bool IsGoldPassUser => Current?.IsGold == true;
    public int MissionsToClaim => Missions.Count(CanClaimBattlePassMission);

    /// <summary>The daily ones, then those of the stages.</summary>
    public List<IMission> Missions => [.. MissionManager.Instance.Missions.OrderBy(mission => Array.IndexOf(sAllTypes, mission.type))];

    /// <summary>Asks now and from then on once a minute, until the next player takes over.</summary>
    public void Init()
    {
        PollRequestManager.GetInstance().Register(this);
        MissionManager.Instance.OnMissionsExpired += OnMissionsExpired;
        SendRequest().Forget();
    }

    public void Dispose()
    {
        PollRequestManager.GetInstance().UnRegister(this);
        MissionManager.Instance.OnMissionsExpired -= OnMissionsExpired;
    }

    public override async Task<bool> SendRequest()
    {
        isFetching = true;
        try
        {
            await Refresh();
        }
        finally
        {
            isFetching = false;
        }
        return true;
    }

    /// <summary>Without an answer the pass stays the one that was known.</summary>
    public async Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached)
    {
        if (fetchCached && Current is { HasEnded: false }) return Current;
        var open = await Tournaments.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId, TournamentType.Battlepass);
        if (!open.IsSuccess) return Current;
        var passes = open.Response ?? [];
        Ended = await Describe(passes.Find(entry => entry.HasEnded));
        var now = await Describe(passes.Find(entry => !entry.HasEnded));
        // another fetch may have been faster
        var last = Current;
        Current = now;
        if (now is null) return null;
        if (now.Id != last?.Id)
        {
            SetupTimers(now);
            OnBattlePassFetched?.Invoke(now);
        }
        else if (now.Level > last.Level) RaiseBattlePassLevelUp(now);
        return now;
    }

    /// <summary>Pass, missions and rewards as they are now; where a mission stands when it is first seen is remembered for the results.</summary>
    public async Task Refresh()
    {
        if (await FetchCurrentBattlePass(false) is null) return;
        // the golden ones are shown to everybody, and paid to who has the golden pass
        await MissionManager.Instance.FetchMissions(sAllTypes);
        await escrowHandler.FetchBattlePassEscrows();
        ShowMissions();
    }

    void OnMissionsExpired(string type) => ShowMissions();

    void ShowMissions()
    {
        var game = GameManager.GetInstance();
        var missions = Missions;
        foreach (var mission in missions.Where(mission => !game.UpdateMissionList.ContainsKey(mission.id)))
            game.UpdateMissionsInfo(mission.id, mission.currentValue);
        OnBattlePassMissionRefreshed?.Invoke(missions);
    }

    public bool CanClaimBattlePassMission(IMission mission) => mission is { isCompleted: true, isRewarded: false } && (IsGoldPassUser || !mission.IsGolden);

    /// <summary>Has every finished mission paid; answers whether there was one.</summary>
    public Task<bool> AutoClaim() => ClaimMissions(Missions.FindAll(CanClaimBattlePassMission));

    public Task<bool> ClaimBattlePassMissionReward(IMission mission) => ClaimMissions([mission]);

    /// <summary>How many rewards of the running pass wait.</summary>
    public int CanRewardBeClaimed() => Current is { } pass ? escrowHandler.CountFor(pass.Id) : 0;

    public bool HasBattlePassRewardsToClaim(BattlePass pass) => escrowHandler.HasBattlePassRewardsToClaim(pass.Id);

    public bool CanClaimBattlePassReward(BattlePassRewardDetails details) =>
        escrowHandler.HasBattlePassRewardToClaim(details.BattlePassId, details.Level, details.TierType);

    public async Task<VLAPIResponse<List<Reward>>> ClaimBattlePassLevelRewards(BattlePassRewardDetails details)
    {
        var response = await escrowHandler.ClaimBattlePassReward(details);
        if (response.IsSuccess) LogBattlePassTransaction(details, response.Response);
        await FetchCurrentBattlePass(false);
        return response;
    }

    public async Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(BattlePass pass)
    {
        var response = await escrowHandler.ClaimAllUnclaimedBattlePassRewards(pass.Id);
        await FetchCurrentBattlePass(false);
        return response;
    }

    /// <summary>What the shop sells to make the pass golden.</summary>
    /// <param name="shouldRefresh">Its offer may have changed.</param>
    public async Task<GameElement?> FetchPremierPassItem(bool shouldRefresh)
    {
        if (GameElementManager.GetGameElementByType(OfferPopupManager.bpId) is not { } item || GameManager.GetInstance().GameOfferManager is not { } offers)
            return null;
        if (shouldRefresh || !GetPremierPassOffer(item.Id).Exists) await offers.RefreshOffers();
        return item;
    }

    public OfferPack GetPremierPassOffer(string offerId) => GameManager.GetInstance().GameOfferManager?.GetOfferPack(offerId) ?? default;

    /// <summary>The end of a pass and of the wait for each stage is noticed to the second.</summary>
    void SetupTimers(BattlePass pass)
    {
        CallAt(pass.EndTime, pass.Id + kEnd, () => EndPass(pass).Forget());
        foreach (var stage in pass.Stages.Where(stage => !stage.IsUnlocked))
        {
            CallAt(stage.StartTime, stage.Tag, () =>
            {
                OnBattlePassStageUnlocked?.Invoke(stage);
                Refresh().Forget();
            });
        }
    }

    /// <summary>By the server's clock. A timer of the player before is his own.</summary>
    static void CallAt(long time, string id, Action act)
    {
        GameTimerManager.Instance.RemoveTimer(id);
        var timer = GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            startTimeStamp = VLSDKManager.ServerTimestamp,
            endTimeStamp = time,
            type = TimerTypes.Single,
            destroyOnComplete = true,
            id = id,
        });
        timer.SubscribeToTimerTickEvent(() => timer.UpdateTime(VLSDKManager.ServerTimestamp, time));
        timer.SubscribeToTimerEndEvent(_ => act());
    }

    async Task EndPass(BattlePass pass)
    {
        if (Current?.Id != pass.Id) return;
        OnBattlePassEnd?.Invoke(pass.Id);
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        await Refresh();
    }

    void RaiseBattlePassLevelUp(BattlePass pass)
    {
        if (pass.Levels.FirstOrDefault(level => level.Level == pass.Level) is not { } reached) return;
        OnBattlePassLevelUp?.Invoke(reached);
        GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("battlePassLevelUp", new() { ["bplvl"] = reached.Level });
    }

    static void LogBattlePassTransaction(BattlePassRewardDetails details, List<Reward>? rewards) => GameAnalyticsEventTracker.Instance.LogTransactionForAction(
        GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.IGPTransaction,
        string.Create(CultureInfo.InvariantCulture, $"{details.BattlePassId}_LVL{details.Level}"), details.TierType.ToString(), rewards,
        new() { ["itemRarity"] = GameElementManager.GetGameElementById(details.LevelReward.ItemId)?.Rarity ?? Rarity.Common });

    /// <summary>Points of a mission may have reached a level, whose rewards then wait.</summary>
    async Task<bool> ClaimMissions(List<IMission> missions)
    {
        bool isPaid = await MissionManager.Instance.ClaimMissions(missions);
        if (isPaid) await Refresh();
        return isPaid;
    }

    async Task<BattlePass?> Describe(VLTournamentEntry? season)
    {
        if (season is null) return null;
        var levels = new[] { Current, Ended }.FirstOrDefault(pass => pass?.Id == season.id)?.LevelData
            ?? ConfigFile.Parse<BattlePassLevelData>((await Tournaments.FetchTournamentConfig(season.id, kLevels)).Response?.Data);
        return levels is { Levels.Count: > 0 } ? new BattlePass(season, levels) : null;
    }
}
