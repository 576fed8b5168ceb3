/*
 * Reports the start, the end and the early leaving of a classic match. A start checks for the very
 * first match, stores the match details and then has the base class send the events, for which the
 * overrides here supply the event id and the parameters. An end or a leave goes to the base class
 * as a summary with its status. This object remembers the last reported match id, while the
 * details go to MatchData, whose static setters write to the local store.
 */
using Client;
using Protocol.Rooms;
using Tarsel.Analytics;
using MatchData = Tarsel.Analytics.QZGameAnalyticsDataHandler;
using PlayerRole = Tarsel.Analytics.PlayerRole;

namespace QZ.Core;

/// <summary>Logs the analytics of matches in classic rooms. Each mode reports when its matches start and end.</summary>
public sealed class GameDataAnalyticsHandler : BaseGameAnalyticsHandler
{
    const string kFirstStarted = "Ftue_Match_Started", kFirstEnded = "Ftue_Match_Ended", kFirstSkipped = "Skipped_First_Game";

    string mMatchId = "";

    /// <summary>
    /// The handler constructed last becomes Instance. Until one exists, Instance is null in spite
    /// of its type.
    /// </summary>
    public GameDataAnalyticsHandler(GameManager gameManager) : base(gameManager) => Instance = this;

    public static GameDataAnalyticsHandler Instance { get; private set; } = null!;

    protected override bool HasRoom => Room != null && Me != null;

    Protocol.Rooms.Game? Room => gameManager.GameData.Game;
    Player? Me => gameManager.GameData.GetMyPlayer();

    public void SendMatchStartedEvents()
    {
        if (Room is not { } room || Me is not { } me) return;
        // Zero means that no start has been counted yet, so this test comes before the start is
        // sent. The end and the leave look for 1 instead.
        if (AnalyticsParameterTracking.TotalMatchesStarted == 0) Tracker.LogFTUEFunnel(kFirstStarted);
        SetMatchDetailsForTracking(room, me);
        // Compared before the next line stores the id; the other way round, each start would pass
        // as a rejoin. Ids A, A, B give false, true, false.
        SendMatchStartedEvents(isRejoin: room.MatchId == mMatchId);
        mMatchId = room.MatchId;
    }

    /// <param name="more">Parameters that only this kind of match has.</param>
    public void SendMatchEndAnalyticsEvents(bool didWin, Dictionary<string, object?>? more = null)
    {
        if (!IsOpen) return;
        MatchData.setCurrentMatchState(didWin ? MatchState.eWon : MatchState.eLost);
        SendMatchSummaryEvent(QZPlayerMatchLeaveReason.eNone, didWin ? MatchStatus.Won : MatchStatus.Lost, parameters: more);
        if (AnalyticsParameterTracking.TotalMatchesStarted == 1) Tracker.LogFTUEFunnel(kFirstEnded);
    }

    public void Leave(QZPlayerMatchLeaveReason reason)
    {
        // Only the funnel step depends on IsOpen here; the summary is requested in any case.
        if (IsOpen && AnalyticsParameterTracking.TotalMatchesStarted == 1) Tracker.LogFTUEFunnel(kFirstSkipped);
        SendMatchSummaryEvent(reason, MatchStatus.Abandoned);
    }

    protected override string GetEventId() => Room?.EventId ?? "";

    protected override Dictionary<string, object?> GetMatchStartData() => ClassicMatchEvents.GetCommonParameters(Room!).AddAll(new()
    {
        ["allPlayers"] = Room!.Players.Count,
        // Bots aren't counted here: during a match, the room describes them like players. Only their ids would tell, see BotIds.
        ["botPlayers"] = 0,
        ["preMatchWaitTime"] = GetWaitTime(),
    });

    protected override Dictionary<string, object?> GetMatchEndData(QZPlayerMatchLeaveReason leaveReason, ErrorCode errorCode) =>
        MatchData.Instance.GetMatchDetails(leaveReason);

    protected override void LogMatchStarted(Dictionary<string, object?> parameters) => MatchData.LogMatchStarted(parameters);

    void SetMatchDetailsForTracking(Protocol.Rooms.Game room, Player me)
    {
        // Divisor in GetFinishedPercent: with 8 tasks, 3 finished ones give 300 / 8 = 37 percent.
        // A missing list counts as 0, for which that method returns 0.
        MatchData.Instance.TotalTaskCount = me.Tasks?.Count ?? 0;
        MatchData.Instance.isMyPlayerACop = me.IsDevil && MatchTraits.Current.Hunters == HunterKind.Cops;
        MatchData.SetMapType(gameManager.Map);
        if (gameManager.IsPublic()) MatchData.UpdateNumPublicGamesStartedInMap(gameManager.Map.ToString().ToLowerInvariant());
        MatchData.SetCurrentMatchMode(gameManager.Mode);
        MatchData.SetCurrentPlayerRole(GetPlayerRole(me));
        MatchData.setCurrentMatchState(MatchState.eInProgress);
        MatchData.SetCurrentMatchPlayerCount(room.Players.Count);
    }

    static PlayerRole GetPlayerRole(Player me)
    {
        // Tested first, so a devil who is also a spectator is logged as eImposter.
        if (me.IsDevil) return PlayerRole.eImposter;
        return me.IsSpectator ? PlayerRole.eSpectator : PlayerRole.eCrewMate;
    }
}
