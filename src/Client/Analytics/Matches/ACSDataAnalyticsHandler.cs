using Client;
using Protocol.Rooms;
using Tarsel.Analytics;
using Context = Tarsel.Analytics.QZGameAnalyticsDataHandler;
using PlayerRole = Tarsel.Analytics.PlayerRole;

namespace QZ.Core;

/// <summary>Collects and logs the analytics of matches in actor-component rooms.</summary>
public sealed class ACSDataAnalyticsHandler : BaseGameAnalyticsHandler
{
    /// <summary>Last squad rank that counts as a win, for the whole match and for a round.</summary>
    const int kWinningRank = 4, kWinningRoundRank = 3;

    readonly AcsEventSystem acsEventSystem;
    RoundDataTracker roundDataTracker;

    public ACSDataAnalyticsHandler(AcsEventSystem acsEventSystem, GameManager gameManager) : base(gameManager)
    {
        this.acsEventSystem = acsEventSystem;
        acsEventSystem.ActorCompAdded += OnActorCompAdded;
        gameManager.GameplayEventSystem.GameEntered += OnGameEntered;
        gameManager.GetGameEndResponse += GetMatchGameEndState;
        roundDataTracker = TrackerOf(Types.PUMBLE_WAR);
    }

    protected override bool HasRoom => Room is not null;

    State? Room => gameManager.GameData.State;
    string MySquadId => Room.MySquadId() ?? "";
    static bool HasRank => MatchFamilies.Current?.MyRank is not null;

    /// <summary>Returns the parameters of the match summary event, without logging it.</summary>
    public Dictionary<string, object?> GetMatchGameEndState(GameEndResponse gameEndResponse) => GetMatchEndData(LeaveReason(gameEndResponse), ErrorCode.NONE);

    protected override void Cleanup()
    {
        base.Cleanup();
        acsEventSystem.ActorCompAdded -= OnActorCompAdded;
        gameManager.GameplayEventSystem.GameEntered -= OnGameEntered;
        gameManager.GetGameEndResponse -= GetMatchGameEndState;
        roundDataTracker.Dispose();
    }

    protected override string GetEventId() => Room.GeneralSettings()?.eventId ?? "";

    protected override Dictionary<string, object?> GetMatchStartData()
    {
        var data = GetCommonData();
        return data.GetMatchStartDictionary(HeroParameters().WithAll(new() { ["teamId"] = MySquadId, [MatchAnalyticsData.SPECTATOR_KEY] = data.isSpectator }));
    }

    void SendMatchRoundStartedEvent() => Tracker.LogMatchRoundStarted(GetRoundStartData());
    void SendMatchRoundSummaryEvent(QZPlayerDeathReason deathReason) => Tracker.LogMatchRoundEnded(GetRoundEndData(deathReason));

    Dictionary<string, object?> GetRoundStartData() => GetCommonData().GetMatchRoundDictionary(new() { ["teamId"] = MySquadId }, false);

    protected override Dictionary<string, object?> GetMatchEndData(QZPlayerMatchLeaveReason leaveReason, ErrorCode errorCode)
    {
        var data = GetCommonData();
        var additional = HeroParameters().WithAll(ScoreParameters());
        additional["discError"] = errorCode.ToString();
        if (HasRank) additional["playerRank"] = Room.GetSquadRank(MySquadId);
        if (roundDataTracker.includeRoundEndDataInMatchSummary) additional.WithAll(roundDataTracker.GetRoundData());
        additional.WithAll(LeagueParameters())[MatchAnalyticsData.SPECTATOR_KEY] = data.isSpectator;
        data.disconnectedReason = leaveReason;
        data.matchDuration = GetMatchDuration(Room);
        data.matchResult = ResultName(HasRank ? ResultByRank(kWinningRank) : ResultByWinner());
        return data.GetMatchEndDictionary(additional);
    }

    Dictionary<string, object?> GetRoundEndData(QZPlayerDeathReason deathReason)
    {
        var data = GetCommonData();
        var result = HasRank && GetWinnerId(Room).Length > 0 ? ResultByRank(kWinningRoundRank) : ResultByWinner();
        data.matchResult = ResultName(result);
        data.deathReason = deathReason;
        Context.setCurrentMatchState(result);
        return data.GetMatchRoundDictionary(ScoreParameters().WithAll(roundDataTracker.GetRoundData()), true);
    }

    protected override void OnGameEndResponseReceived(GameEndResponse gameEndResponse)
    {
        var status = gameEndResponse.didQuit ? MatchStatus.Abandoned : Room.GetWinnerComp()?.WinnerSquadId switch
        {
            null => MatchStatus.Lost,
            "" => MatchStatus.Draw,
            var winner => winner == MySquadId ? MatchStatus.Won : MatchStatus.Lost,
        };
        SendMatchSummaryEvent(LeaveReason(gameEndResponse), status);
    }

    static QZPlayerMatchLeaveReason LeaveReason(GameEndResponse response) =>
        response.didQuit ? QZPlayerMatchLeaveReason.eLeaveGame : QZPlayerMatchLeaveReason.eNone;

    void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        switch (args.CompAdded)
        {
            case { Type: Types.CUSTOM_DATA, Id: Ids.MATCH_START or Ids.CUSTOM_DATA_MATCH_REJOIN } start:
                SetMatchStartGlobals();
                SendMatchStartedEvents(isRejoin: start.Id == Ids.CUSTOM_DATA_MATCH_REJOIN);
                break;
            case { Type: Types.STATUS, Id: Ids.FIL_STATUS or Ids.GFG_STATUS or Ids.PTB_STATUS } game:
                SetDataTracker(game.Id);
                break;
            case { Type: Types.PUMBLE_WAR or Types.TEAM_DEATH_MATCH }:
                SetDataTracker(Types.PUMBLE_WAR);
                break;
        }
    }

    void OnGameEntered(object? sender, EventData data)
    {
        if (gameManager.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) SendSpectateStartedEvents();
    }

    void SetMatchStartGlobals()
    {
        // The previous match may have replaced the instance when it closed. The new one has no handler for an early end yet.
        Context.Instance.SetAnalyticsHandler(this);
        AnalyticsParameterTracking.IncrementTotalEventsStarted();
        Context.SetCurrentPlayerRole(GetPlayerRole(Room.MyPlayer().IsSpectator()));
        Context.SetCurrentMatchPlayerCount(Room.TotalPlayerCount());
        Context.setCurrentMatchState(MatchState.eInProgress);
        Context.SetCurrentMatchMode(gameManager.Mode);
    }

    static PlayerRole GetPlayerRole(bool isSpectator) => isSpectator ? PlayerRole.eSpectator : PlayerRole.eCrewMate;

    void SetDataTracker(string trackerId)
    {
        roundDataTracker.Dispose();
        roundDataTracker = TrackerOf(trackerId);
        // The tracker has missed the event of the component that started its first round.
        if (!roundDataTracker.enableMatchTrackerOnly) OnRoundCalculationDone(false);
    }

    RoundDataTracker TrackerOf(string trackerId) =>
        MatchFamilies.All.Select(family => family.Track(trackerId, gameManager, acsEventSystem, OnRoundCalculationDone)).OfType<RoundDataTracker>().First();

    void OnRoundCalculationDone(bool isRoundEnd)
    {
        var me = Room.MyPlayer();
        if (me.IsSpectator()) return;
        if (isRoundEnd) SendMatchRoundSummaryEvent(me.IsEleminated() ? QZPlayerDeathReason.eEliminated : QZPlayerDeathReason.eNone);
        else SendMatchRoundStartedEvent();
    }

    MatchAnalyticsData GetCommonData()
    {
        var players = Room.MatchPlayers().FindAll(player => !player.IsEleminated());
        var settings = Room.GeneralSettings() ?? new GeneralSettings();
        return new MatchAnalyticsData
        {
            isSpectator = gameManager.GameData.GetCurrentGamePlayer()?.IsSpectator ?? true,
            totalPlayerCount = players.Count,
            botCount = players.Count(player => player.IsBot()),
            friendCount = players.Count(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.PlayerIds()?.SEId ?? "")),
            waitTime = GetWaitTime(),
            friendOnlineCount = GetOnlineFriendCount(),
            mode = gameManager.Mode,
            matchPrivacy = Context.GetMatchPrivacy(settings.isPublic),
            matchId = settings.MatchId,
            matchSessionId = settings.SessionId,
            matchType = (settings.eventId.Length > 0 ? MatchType.OstraEvent : MatchType.PVP).ToString(),
            voiceSetting = settings.voiceChat,
            ostraEventId = settings.eventId,
            ostraEventBucketId = settings.BucketId,
            uiName = Context.GetGameScreenForTracking(gameManager.gameState),
            CustomData = LeagueParameters().WithAll(new()
            {
                ["map"] = gameManager.Map.ToString(),
                [MatchAnalyticsData.kPingKey] = (int)Context.Instance.PingRateChangeList.DefaultIfEmpty().Average(),
            }),
        };
    }

    Dictionary<string, object?> HeroParameters() =>
        gameManager.HeroManager is { CurrentHeroInventory: { } heroes } service && heroes.GetCurrentHero() is { } hero
            ? service.GetAnalyticsParametersForHero(hero, includeStats: false).ToDictionary(pair => pair.Key, object? (pair) => pair.Value)
            : [];

    Dictionary<string, object?> LeagueParameters()
    {
        var stats = gameManager.GameData.ProfileStats;
        return new()
        {
            ["userDivision"] = stats.GetLeagueDivision(),
            ["userLeague"] = stats.GetLeague(),
            ["trophyWallet"] = stats.GetTrophies(),
            ["mmr"] = stats.GetMMR(),
        };
    }

    Dictionary<string, object?> ScoreParameters() =>
        new() { ["playerScore"] = Room.MyPlayer().GetScore(), ["teamScore"] = Room.FindOne(Types.SQUAD, MySquadId).ScoreSquad(), ["teamId"] = MySquadId };

    MatchState ResultByRank(int lastWinningRank) => Room.GetSquadRank(MySquadId) <= lastWinningRank ? MatchState.eWon : MatchState.eLost;

    MatchState ResultByWinner() => GetWinnerId(Room) switch
    {
        "" => MatchState.eDraw,
        var winner => winner == MySquadId ? MatchState.eWon : MatchState.eLost,
    };

    static string ResultName(MatchState result) =>
        Context.GetPropertyKeyForMatchState(Context.CurrentMatchState == MatchState.eAbandoned ? MatchState.eAbandoned : result);

    static string GetWinnerId(State? state) =>
        (state.GetDevilsPlayground() is null ? state.GetWinnerComp()?.WinnerSquadId : state.GetLeadingSquadActor()?.Id) ?? "";

    int GetMatchDuration(State? state) =>
        state.Game().FindOne<Status>(Types.STATUS, gameManager.GameData.GameStatusId) is { } status && state.Game().GetTimer(status.TimerId) is { } timer
            ? (timer.TimeFull - timer.TimeLeft) / 1000
            : 0;
}
