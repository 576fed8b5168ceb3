/*
 * Holds one duel and applies partial updates to it: WithSFS touches only the properties whose keys
 * are present. Players, rounds and timers are each replaced as a whole, so a message that has one
 * of these keys must carry the complete set. The two lookup methods read from the timers that came
 * last.
 */
using Timer = Protocol.Rooms.Classic.Timer;

namespace Protocol.Rooms;

/// <summary>A marbles duel: its players, rounds and winner.</summary>
public sealed class Team
{
    public const string ID = "tid";
    public const string WONBY = "wb";
    public const string PLAYERS_IN_TEAM = "pit";
    public const string CURRENT_ROUND = "cr";
    public const string TOTAL_ROUNDS = "tlr";
    public const string ROUNDS = "rds";
    public const string TIMERS = "tms";

    public string Id { get; set; } = "";
    public string WonBy { get; set; } = "";
    public List<string> PlayersInTeam { get; set; } = [];
    public int CurrentRound { get; set; }
    public int TotalRounds { get; set; }
    public List<RoundData> Rounds { get; set; } = [];
    public Dictionary<TimerType, Timer>? Timers { get; set; }

    /// <summary>
    /// Null means that no timers have been received or that none has this type. A timer that has
    /// run out gives 0 instead, so callers must tell the two apart.
    /// </summary>
    public float? TimeLeftForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftInSec;
    public float? TimeLeftStartForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftStartInSec;

    public Team WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(ID)) Id = sfsObj.GetText(ID) ?? "";
        if (sfsObj.Has(WONBY)) WonBy = sfsObj.GetText(WONBY) ?? "";
        if (sfsObj.Has(PLAYERS_IN_TEAM)) PlayersInTeam = [.. sfsObj.GetTexts(PLAYERS_IN_TEAM) ?? []];
        if (sfsObj.Has(CURRENT_ROUND)) CurrentRound = sfsObj.GetInt(CURRENT_ROUND);
        if (sfsObj.Has(TOTAL_ROUNDS)) TotalRounds = sfsObj.GetInt(TOTAL_ROUNDS);
        if (sfsObj.Has(ROUNDS)) Rounds = [.. (sfsObj.GetObjects(ROUNDS) ?? []).Select(o => new RoundData().WithSFS(o))];
        // Timers stays null until this key first arrives; after that, a key without objects gives
        // an empty map.
        if (sfsObj.Has(TIMERS)) Timers = Timer.Map(sfsObj.GetObjects(TIMERS));
        return this;
    }
}
