using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Tells players and accounts that a match began and what each player did in it.</summary>
sealed class MatchReport(ShooterMatch match)
{
    ActorRoom Room => match.Room;

    public void MatchBegan() => MatchWords.MatchBegan(Room);

    public void Begin(Occupant player, bool isBack = false) => MatchWords.Begin(Room, player, match.Fighters.Count, isBack);

    public void End(Fighter fighter, MatchResult result, int place, bool isMvp) => Report(fighter, Ids.MATCH_END, result, place, quit: false, isMvp);

    /// <summary>Who is out of lives may go without being a quitter.</summary>
    public void Leave(Fighter fighter, MatchResult result, int place) =>
        Report(fighter, Ids.MATCH_LEAVE_MIDGAME, fighter.IsOut ? result : MatchResult.Loss, place, quit: !fighter.IsOut, isMvp: false);

    void Report(Fighter fighter, string word, MatchResult result, int place, bool quit, bool isMvp)
    {
        if (!fighter.Occupant.HasBegun) return;
        Dictionary<string, int> statistics = fighter.Tally.ToStatistics();
        statistics[MatchStats.LIVES_LEFT] = Math.Max(0, fighter.Lives);
        foreach (var (name, value) in MatchWords.Fate(Room, result, place, isMvp)) statistics[name] = value;
        MatchWords.End(Room, fighter.Occupant, word, EndStatistics(fighter, statistics));
        double sinceOut = fighter.IsOut ? (match.Now - fighter.DiedAt).TotalSeconds : 0;
        Room.Pay(Room.OutcomeOf(fighter.Occupant) with
        {
            Result = result,
            Quit = quit,
            Place = place,
            Places = match.Places,
            Seconds = match.SecondsFought,
            SecondsAlive = Math.Max(0, match.SecondsFought - sinceOut),
            IsMvp = isMvp,
            Statistics = statistics,
        });
    }

    static KeyValues EndStatistics(Fighter fighter, Dictionary<string, int> statistics)
    {
        var data = new KeyValues(32);
        foreach (var (name, value) in statistics) data.PutInt(name, value);
        return data.PutObject("uspu", Counts(fighter.Tally.UsedPowerUps))
            .PutObject("eqpu", Counts(fighter.Tally.TakenPowerUps))
            .PutObject("eqpl", new KeyValues());
    }

    static KeyValues Counts(Dictionary<string, int> counts)
    {
        var data = new KeyValues(counts.Count);
        foreach (var (type, count) in counts) data.PutInt(type, count);
        return data;
    }
}
