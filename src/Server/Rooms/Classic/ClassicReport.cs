using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>Reports the beginning of a classic match and each player's result to clients and accounts.</summary>
public sealed class ClassicReport(ClassicRoom room)
{
    /// <summary>Ids of the players for whom the match counts and isn't over yet.</summary>
    readonly HashSet<string> mPlaying = [];

    /// <summary>Ids of players who were disconnected when the match began. They may never see it, and pay for it only if they return.</summary>
    readonly HashSet<string> mAbsent = [];

    /// <summary>Statistics of players for whom the match is over, by the player's id.</summary>
    readonly Dictionary<string, KeyValues> mStatistics = [];
    DateTimeOffset mBegan;

    /// <summary>
    /// Reports that the match has begun. From now on it counts for the players who are connected, and those who can't pay the fee are evicted.
    /// </summary>
    /// <param name="reveal">Seconds until the game itself begins.</param>
    public void Begin(double reveal = 0)
    {
        mBegan = room.World.Now + TimeSpan.FromSeconds(reveal);
        List<ClassicSeat> people = [.. room.Players.Where(s => !s.IsBot)];
        mAbsent.UnionWith(people.Where(s => s.Visitor is null).Select(s => s.Id));
        Enter(people.FindAll(s => s.Visitor is not null));
    }

    void Enter(List<ClassicSeat> people)
    {
        mPlaying.UnionWith(people.Select(s => s.Id));
        var match = new MatchStart(room.MatchId, (int)room.Plan.Mode, (int)room.Plan.Map, room.Plan.EventId, [.. people.Select(s => s.Id)])
        {
            BotIds = [.. room.Players.Where(s => s.IsBot).Select(s => s.Id)],
        };
        room.Loop.Await(room.World.Accounts.MatchStartedAsync(match), unpaid =>
        {
            foreach (ClassicSeat seat in people.FindAll(s => unpaid.Contains(s.Id))) room.SendHome(seat, Admission.NoTicket);
        });
        people.ForEach(TellStart);
    }

    /// <summary>
    /// Tells a player who has rejoined that the match has begun and, if it is over for them, how it ended. The old connection may have lost both messages.
    /// If the player was disconnected at the start, the match counts for them from now on.
    /// </summary>
    public void GoOn(ClassicSeat seat)
    {
        KeyValues? finalStatistics = mStatistics.GetValueOrDefault(seat.Id);
        if (mAbsent.Remove(seat.Id)) Enter([seat]);
        else if (finalStatistics is not null || mPlaying.Contains(seat.Id)) TellStart(seat);
        if (finalStatistics is not null) Send(seat, RoomHandleCommands.PLAYER_MATCH_END_STATS, finalStatistics);
    }

    void TellStart(ClassicSeat seat) =>
        Send(seat, RoomHandleCommands.PLAYER_MATCH_START_STATS, DescribeMatch().PutUtf("mid", room.MatchId).PutInt("players", room.Players.Count()));

    /// <summary>
    /// Reports the result of a player for whom the match is over. Does nothing if they have missed the match, or if it was over for them already.
    /// </summary>
    /// <param name="statistics">Counts such as "kills" and "tasks", on which pay and missions depend.</param>
    public void End(ClassicSeat seat, MatchResult result, IReadOnlyDictionary<string, int> statistics, double secondsAlive, int place = 0,
        bool isMvp = false) =>
        End(seat, OutcomeOf(seat) with { Result = result, Statistics = statistics, SecondsAlive = secondsAlive, Place = place, IsMvp = isMvp });

    /// <summary>Saves what an eliminated player has done so far, in case the end of the match is never reported.</summary>
    public void SaveEliminated(ClassicSeat seat, IReadOnlyDictionary<string, int> statistics, double secondsAlive)
    {
        if (!mPlaying.Contains(seat.Id)) return;
        MatchOutcome soFar = OutcomeOf(seat) with { Statistics = statistics, SecondsAlive = secondsAlive };
        room.Loop.Run(room.World.Accounts.PlayerEliminatedAsync(soFar));
    }

    /// <summary>Reports a player who leaves before their match is over, and so has lost it.</summary>
    internal void GiveUp(ClassicSeat seat) => End(seat, OutcomeOf(seat) with { Quit = true });

    MatchOutcome OutcomeOf(ClassicSeat seat) => new()
    {
        RoomMatchId = room.MatchId,
        PlayerId = seat.Id,
        Mode = (int)room.Plan.Mode,
        Map = (int)room.Plan.Map,
        EventId = room.Plan.EventId,
        Rules = room.Plan.Rules,
        Seconds = Math.Max(0, (room.World.Now - mBegan).TotalSeconds),
    };

    void End(ClassicSeat seat, MatchOutcome outcome)
    {
        mAbsent.Remove(seat.Id);
        if (!mPlaying.Remove(seat.Id)) return;
        KeyValues statistics = DescribeMatch()
            .PutInt(MatchStats.WON, outcome.Result == MatchResult.Win ? 1 : 0)
            .PutInt(MatchStats.MVP, outcome.IsMvp ? 1 : 0)
            .PutInt(MatchStats.PLACE, outcome.Place);
        foreach (var (name, count) in outcome.Statistics) statistics.PutInt(name, count);
        mStatistics[seat.Id] = statistics;
        // Clients expect the statistics for missions without the record that Send puts round them.
        seat.Visitor?.Send(RoomHandleCommands.PLAYER_MATCH_MISSION_STATS, statistics);
        Send(seat, RoomHandleCommands.PLAYER_MATCH_END_STATS, statistics);
        room.Pay(outcome);
    }

    /// <summary>Describes the match, with room for the statistics that are added for a player.</summary>
    KeyValues DescribeMatch() => new KeyValues(capacity: 24)
        .PutInt(MatchStats.MODE, (int)room.Plan.Mode).PutInt(MatchStats.MAP, (int)room.Plan.Map).PutBool(MatchStats.IS_PUBLIC, room.IsPublic);

    static void Send(ClassicSeat seat, string command, KeyValues statistics) =>
        seat.Visitor?.Send(command, new KeyValues(capacity: 1).PutObject("stats", statistics));
}
