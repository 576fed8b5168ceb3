using Client;
using Protocol.Rooms;
using Tarsel.Analytics;
using MatchData = Tarsel.Analytics.QZGameAnalyticsDataHandler;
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
        // Used until a match begins that has a tracker of its own.
        roundDataTracker = CreateTracker(Types.PUMBLE_WAR);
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
        var additional = HeroParameters();
        additional["teamId"] = MySquadId;
        additional[MatchAnalyticsData.SPECTATOR_KEY] = data.isSpectator;
        return data.GetMatchStartDictionary(additional);
    }

    void SendMatchRoundStartedEvent() => Tracker.LogMatchRoundStarted(GetRoundStartData());

    void SendMatchRoundSummaryEvent(QZPlayerDeathReason deathReason)
    {
        // A round without a winner is a draw, whatever the player's rank.
        var result = HasRank && GetWinnerId(Room).Length > 0 ? ResultByRank(kWinningRoundRank) : ResultByWinner();
        var data = GetRoundEndData(result, deathReason);
        // Stored only now, since the data depends on whether the match state was "abandoned".
        MatchData.setCurrentMatchState(result);
        Tracker.LogMatchRoundEnded(data);
    }

    Dictionary<string, object?> GetRoundStartData() =>
        GetCommonData().GetMatchRoundDictionary(new() { ["teamId"] = MySquadId }, isSummaryEvent: false);

    protected override Dictionary<string, object?> GetMatchEndData(QZPlayerMatchLeaveReason leaveReason, ErrorCode errorCode)
    {
        var data = GetCommonData();
        var additional = HeroParameters().AddAll(ScoreParameters());
        additional["discError"] = errorCode.ToString();
        if (HasRank) additional["playerRank"] = Room.GetSquadRank(MySquadId);
        if (roundDataTracker.includeRoundEndDataInMatchSummary) additional.AddAll(roundDataTracker.GetRoundData());
        additional.AddAll(LeagueParameters());
        additional[MatchAnalyticsData.SPECTATOR_KEY] = data.isSpectator;
        data.disconnectedReason = leaveReason;
        data.matchDuration = GetMatchDuration(Room);
        var result = HasRank ? ResultByRank(kWinningRank) : ResultByWinner();
        data.matchResult = ResultName(result);
        return data.GetMatchEndDictionary(additional);
    }

    Dictionary<string, object?> GetRoundEndData(MatchState result, QZPlayerDeathReason deathReason)
    {
        var data = GetCommonData();
        data.matchResult = ResultName(result);
        data.deathReason = deathReason;
        return data.GetMatchRoundDictionary(ScoreParameters().AddAll(roundDataTracker.GetRoundData()), isSummaryEvent: true);
    }

    protected override void OnGameEndResponseReceived(GameEndResponse gameEndResponse)
    {
        var status = gameEndResponse.didQuit ? MatchStatus.Abandoned : GetFinishedStatus();
        SendMatchSummaryEvent(LeaveReason(gameEndResponse), status);
    }

    /// <summary>How the match ended, for the counters of won and lost matches. Here only one squad wins, unlike in <see cref="ResultByRank"/>.</summary>
    MatchStatus GetFinishedStatus()
    {
        var winner = Room.GetWinnerComp()?.WinnerSquadId;
        // Pool Party matches name no winning squad, so they count as lost.
        if (winner is null) return MatchStatus.Lost;
        if (winner == "") return MatchStatus.Draw;
        return winner == MySquadId ? MatchStatus.Won : MatchStatus.Lost;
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
        // The instance is replaced when a classic match ends, and the new one has no handler.
        MatchData.Instance.SetAnalyticsHandler(this);
        AnalyticsParameterTracking.IncrementTotalEventsStarted();
        MatchData.SetCurrentPlayerRole(GetPlayerRole(Room.MyPlayer().IsSpectator()));
        MatchData.SetCurrentMatchPlayerCount(Room.TotalPlayerCount());
        MatchData.setCurrentMatchState(MatchState.eInProgress);
        MatchData.SetCurrentMatchMode(gameManager.Mode);
    }

    static PlayerRole GetPlayerRole(bool isSpectator) => isSpectator ? PlayerRole.eSpectator : PlayerRole.eCrewMate;

    void SetDataTracker(string trackerId)
    {
        roundDataTracker.Dispose();
        roundDataTracker = CreateTracker(trackerId);
        // The new tracker came too late to report that the round has begun.
        if (!roundDataTracker.enableMatchTrackerOnly) OnRoundCalculationDone(isRoundEnd: false);
    }

    // Only the family to which the id belongs returns a tracker. The others return null.
    RoundDataTracker CreateTracker(string trackerId) =>
        MatchFamilies.All.Select(family => family.Track(trackerId, gameManager, acsEventSystem, OnRoundCalculationDone)).OfType<RoundDataTracker>().First();

    void OnRoundCalculationDone(bool isRoundEnd)
    {
        var me = Room.MyPlayer();
        if (me.IsSpectator()) return;
        if (!isRoundEnd)
        {
            SendMatchRoundStartedEvent();
            return;
        }
        var deathReason = me.IsEleminated() ? QZPlayerDeathReason.eEliminated : QZPlayerDeathReason.eNone;
        SendMatchRoundSummaryEvent(deathReason);
    }

    MatchAnalyticsData GetCommonData()
    {
        var players = Room.MatchPlayers().FindAll(player => !player.IsEleminated());
        var settings = Room.GeneralSettings() ?? new GeneralSettings();
        var matchType = settings.eventId.Length > 0 ? MatchType.OstraEvent : MatchType.PVP;
        var customData = LeagueParameters();
        customData["map"] = gameManager.Map.ToString();
        customData[MatchAnalyticsData.kPingKey] = (int)MatchData.Instance.PingRateChangeList.DefaultIfEmpty().Average();
        return new MatchAnalyticsData
        {
            isSpectator = gameManager.GameData.GetCurrentGamePlayer()?.IsSpectator ?? true,
            totalPlayerCount = players.Count,
            botCount = players.Count(player => player.IsBot()),
            friendCount = players.Count(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.PlayerIds()?.SEId ?? "")),
            waitTime = GetWaitTime(),
            friendOnlineCount = GetOnlineFriendCount(),
            mode = gameManager.Mode,
            matchPrivacy = MatchData.GetMatchPrivacy(settings.isPublic),
            matchId = settings.MatchId,
            matchSessionId = settings.SessionId,
            matchType = matchType.ToString(),
            voiceSetting = settings.voiceChat,
            ostraEventId = settings.eventId,
            ostraEventBucketId = settings.BucketId,
            uiName = MatchData.GetGameScreenForTracking(gameManager.gameState),
            CustomData = customData,
        };
    }

    Dictionary<string, object?> HeroParameters()
    {
        if (gameManager.HeroManager is not { } service || service.CurrentHeroInventory?.GetCurrentHero() is not { } hero) return [];
        // A copy, since callers add to it.
        return new(service.GetAnalyticsParametersForHero(hero, includeStats: false));
    }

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

    Dictionary<string, object?> ScoreParameters() => new()
    {
        ["playerScore"] = Room.MyPlayer().GetScore(),
        ["teamScore"] = Room.FindOne(Types.SQUAD, MySquadId).ScoreSquad(),
        ["teamId"] = MySquadId,
    };

    MatchState ResultByRank(int lastWinningRank) => Room.GetSquadRank(MySquadId) <= lastWinningRank ? MatchState.eWon : MatchState.eLost;

    MatchState ResultByWinner() => GetWinnerId(Room) switch
    {
        "" => MatchState.eDraw,
        var winner => winner == MySquadId ? MatchState.eWon : MatchState.eLost,
    };

    /// <summary>Name of the result in the events. An abandoned match stays abandoned, whatever its result is.</summary>
    static string ResultName(MatchState result)
    {
        bool isAbandoned = MatchData.CurrentMatchState == MatchState.eAbandoned;
        return MatchData.GetPropertyKeyForMatchState(isAbandoned ? MatchState.eAbandoned : result);
    }

    /// <summary>Id of the squad that has won; empty if there is none. Pool Party matches name no winner, so there it is the leading squad.</summary>
    static string GetWinnerId(State? state)
    {
        if (state.GetDevilsPlayground() is null) return state.GetWinnerComp()?.WinnerSquadId ?? "";
        return state.GetLeadingSquadActor()?.Id ?? "";
    }

    /// <summary>Seconds that the timer of the current status has run; 0 if it has no timer.</summary>
    int GetMatchDuration(State? state)
    {
        if (state.Game().FindOne<Status>(Types.STATUS, gameManager.GameData.GameStatusId) is not { } status) return 0;
        if (state.Game().GetTimer(status.TimerId) is not { } timer) return 0;
        int milliseconds = timer.TimeFull - timer.TimeLeft;
        return milliseconds / 1000;
    }
}
