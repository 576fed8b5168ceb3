using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Reports the beginning of a match and each player's result to clients and accounts.</summary>
sealed class MatchReport(ShooterMatch match)
{
    ActorRoom Room => match.Room;

    public void ReportStart() => MatchMessages.ReportStart(Room);

    public void SendStart(Occupant player) => MatchMessages.SendStart(Room, player, match.Fighters.Count);

    public void SendRejoin(Occupant player) => MatchMessages.SendRejoin(Room, player, match.Fighters.Count);

    public void End(Fighter fighter, MatchResult result, int place, bool isMvp) =>
        Report(fighter, Ids.MATCH_END, OutcomeOf(fighter, result, place, isMvp));

    /// <summary>Saves what an eliminated player has done so far, in case the end of the match is never reported.</summary>
    public void SaveEliminated(Fighter fighter, MatchResult result, int place)
    {
        if (fighter.Occupant.HasBegun) Room.Loop.Run(Room.World.Accounts.PlayerEliminatedAsync(OutcomeOf(fighter, result, place)));
    }

    /// <summary>Reports a player who leaves during the match. Players without lives don't count as quitters.</summary>
    public void Leave(Fighter fighter, MatchResult result, int place)
    {
        bool quits = !fighter.IsOut;
        if (quits) result = MatchResult.Loss;
        Report(fighter, Ids.MATCH_LEAVE_MIDGAME, OutcomeOf(fighter, result, place) with { Quit = quits });
    }

    void Report(Fighter fighter, string messageId, MatchOutcome outcome)
    {
        // The match doesn't count for a player who was disconnected when it began and hasn't returned.
        if (!fighter.Occupant.HasBegun) return;
        MatchMessages.SendResult(Room, fighter.Occupant, messageId, EndStatistics(fighter, outcome.Statistics));
        Room.Pay(outcome);
    }

    MatchOutcome OutcomeOf(Fighter fighter, MatchResult result, int place, bool isMvp = false)
    {
        Dictionary<string, int> statistics = fighter.Tally.ToStatistics();
        statistics[MatchStats.LIVES_LEFT] = fighter.Lives;
        foreach (var (name, value) in MatchMessages.ResultStatistics(Room, result, place, isMvp)) statistics[name] = value;
        double sinceOut = fighter.IsOut ? (match.Now - fighter.DiedAt).TotalSeconds : 0;
        return Room.OutcomeOf(fighter.Occupant) with
        {
            Result = result,
            Place = place,
            Places = match.Places,
            Seconds = match.SecondsFought,
            SecondsAlive = Math.Max(0, match.SecondsFought - sinceOut),
            IsMvp = isMvp,
            Statistics = statistics,
        };
    }

    static KeyValues EndStatistics(Fighter fighter, IReadOnlyDictionary<string, int> statistics)
    {
        var data = new KeyValues(capacity: 32);
        foreach (var (name, value) in statistics) data.PutInt(name, value);
        // Power-ups that were used, power-ups that were taken, and a third record that clients can read but that is always empty.
        return data.PutObject("uspu", Counts(fighter.Tally.UsesByType))
            .PutObject("eqpu", Counts(fighter.Tally.TakenByType))
            .PutObject("eqpl", new KeyValues());
    }

    static KeyValues Counts(Dictionary<string, int> counts)
    {
        var data = new KeyValues(counts.Count);
        foreach (var (type, count) in counts) data.PutInt(type, count);
        return data;
    }
}
