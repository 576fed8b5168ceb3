/*
 * Sends analytics events for the start and the end of a match, driven by the three game events
 * that the constructor subscribes to. A match-start or rejoin component arms the handler by
 * clearing didLogMatchEnd and noting the time. The first game-end response or reportable
 * disconnection after that sends the summary and disarms it, so later ones are ignored. Spectators
 * get a start event of their own and no summary.
 */
using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Tells once when a match begins and once how it ended for me, and counts it.</summary>
public sealed class ACSDataAnalyticsHandler
{
    // what the server's summary calls things, and what the events call them
    static readonly Dictionary<string, string> sNames = new()
    {
        ["winr"] = "matchWinReason", ["mvp"] = "isMVP", ["tk"] = "totalKills", ["td"] = "totalDeaths", ["as"] = "totalAssists", ["ks"] = "totalKillStreak",
        ["dg"] = "totalDamageDone", ["dgin"] = "totalDamageReceived", ["bf"] = "bulletsShot", ["bh"] = "bulletsHit", ["rs"] = "reviveSent", ["rr"] = "reviveRecvd",
        ["pos"] = "playerRank", ["spos"] = "squadRank", ["pu"] = "totalPowerUpsUsed", ["co"] = "lboxOpen", ["revg"] = "totalRevenge", ["dom"] = "totalDomination",
    };

    readonly GameManager gameManager;
    /// <summary>
    /// Time of the latest start or rejoin by this computer's clock, in seconds since 1970.
    /// </summary>
    long mStarted;
    /// <summary>
    /// Starts as true, so a disconnection before any match isn't reported as the end of one.
    /// </summary>
    bool didLogMatchEnd = true;

    public ACSDataAnalyticsHandler(AcsEventSystem acsEventSystem, GameManager gameManager)
    {
        this.gameManager = gameManager;
        acsEventSystem.ActorCompAdded += OnActorCompAdded;
        gameManager.OnGameEndResponse += OnGameEndResponseReceived;
        gameManager.RaiseEvent += OnEventRaisedByGameManager;
    }

    /// <summary>
    /// May be null. Both callers of SendMatchSummaryEvent check it first, because the summary reads
    /// the room.
    /// </summary>
    State? Room => gameManager.GameData.State;
    /// <summary>
    /// Also true when there is no current player: only a player found with IsSpectator false counts
    /// as playing.
    /// </summary>
    bool IsSpectator => gameManager.GameData.GetCurrentGamePlayer() is not { IsSpectator: false };

    void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        // A rejoin counts as a start too, so the duration in the summary then runs from the
        // rejoin.
        if (args.CompAdded.Type != Types.CUSTOM_DATA || args.CompAdded.Id is not (Ids.MATCH_START or Ids.CUSTOM_DATA_MATCH_REJOIN)) return;
        didLogMatchEnd = false;
        mStarted = Util.CurrentUTCTimestamp;
        AnalyticsParameterTracking.IncrementTotalEventsStarted();
        var told = CommonData();
        told["isRejoin"] = args.CompAdded.Id == Ids.CUSTOM_DATA_MATCH_REJOIN ? 1 : 0;
        if (IsSpectator) GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("spectateStarted", told);
        else GameAnalyticsEventTracker.Instance.LogMatchStarted(told);
    }

    void OnGameEndResponseReceived(GameEndResponse response)
    {
        if (Room is null) return;
        string winner = Room.GetWinnerComp()?.WinnerSquadId ?? "", mine = Room.MyPlayer().PlayerIds()?.SquadId ?? "";
        // The order matters. Quitting outranks any result, and an empty winner must be ruled out
        // before the comparison, or two empty squad ids would count as a win. Winner "2" and mine
        // "2" give Won; mine "3" gives Lost.
        var status = response.didQuit ? MatchStatus.Abandoned : winner.Length == 0 ? MatchStatus.Draw : winner == mine ? MatchStatus.Won : MatchStatus.Lost;
        SendMatchSummaryEvent(status, "", response.roundStats);
    }

    void OnEventRaisedByGameManager(string name, CoreEvent? told)
    {
        // Leaving on request and a game that no longer exists are not reported from here. Other
        // disconnections count as abandoning the match.
        if (told is not DisconnectedEvent lost || lost.Reason is DisconnectionReason.USER_REQUESTED_LEAVE or DisconnectionReason.GAME_NO_LONGER_EXISTS) return;
        if (Room is not null) SendMatchSummaryEvent(MatchStatus.Abandoned, lost.Reason.ToString(), null);
    }

    void SendMatchSummaryEvent(MatchStatus status, string reason, Dictionary<string, object?>? stats)
    {
        if (didLogMatchEnd) return;
        // Set before the spectator check, so the match is closed for spectators as well.
        didLogMatchEnd = true;
        if (IsSpectator) return;
        var told = CommonData();
        told["matchResult"] = status.ToString();
        told["disconnectedReason"] = reason;
        // In seconds: a start at 1000 and an end at 1300 give 300.
        told["matchDuration"] = (int)(Util.CurrentUTCTimestamp - mStarted);
        told["playerScore"] = Room.MyPlayer().GetScore();
        // Copies only the statistics listed in sNames, under their event names: "tk" with 5
        // becomes "totalKills" with 5. A disconnection brings no statistics, so these fields are
        // then absent.
        foreach (var (key, value) in stats ?? [])
            if (sNames.TryGetValue(key, out string? known)) told[known] = value;
        GameAnalyticsEventTracker.Instance.LogMatchEnded(status, told);
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
    }

    /// <summary>
    /// Builds a new dictionary at each call, so callers can add their own fields. Needs a room.
    /// </summary>
    Dictionary<string, object?> CommonData()
    {
        // Bots are included: ten players of whom four are bots give a playerCount of 10 and a
        // botCount of 4.
        var players = Room.MatchPlayers();
        var told = new Dictionary<string, object?>
        {
            ["mode"] = gameManager.Mode.ToString(),
            ["map"] = gameManager.Map.ToString(),
            ["matchId"] = Room.GeneralSettings()?.MatchId ?? "",
            ["eventId"] = Room.GeneralSettings()?.eventId ?? "",
            ["playerCount"] = players.Count,
            ["botCount"] = players.Count(player => player.IsBot()),
            ["teamId"] = Room.MyPlayer().PlayerIds()?.SquadId ?? "",
        };
        // Hero fields are added only if a current hero is known. They come last and overwrite a
        // common field of the same name.
        if (gameManager.HeroManager is { CurrentHeroInventory: { } heroes } service && heroes.GetCurrentHero() is { } hero)
            foreach (var (key, value) in service.GetAnalyticsParametersForHero(hero, includeStats: false)) told[key] = value;
        return told;
    }
}
