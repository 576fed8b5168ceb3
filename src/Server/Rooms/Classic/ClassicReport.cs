using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>Tells players and accounts that a classic match began and what each player did in it, once each.</summary>
public sealed class ClassicReport(ClassicRoom room)
{
    readonly HashSet<string> mPlaying = [];
    /// <summary>Who lost his line before it began. He may never see the match, and pays for it only when he is back.</summary>
    readonly HashSet<string> mAbsent = [];
    /// <summary>What those did for whom it is over.</summary>
    readonly Dictionary<string, KeyValues> mDeeds = [];
    DateTimeOffset mBegan;

    /// <summary>The scenes are open: from now on the match counts.</summary>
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
            Company = [.. room.Players.Where(s => s.IsBot).Select(s => s.Id)],
        };
        room.Loop.Await(room.World.Accounts.MatchStartedAsync(match), unpaid =>
            people.FindAll(s => unpaid.Contains(s.Id)).ForEach(s => room.SendHome(s, Admission.NoTicket)));
        people.ForEach(TellStart);
    }

    /// <summary>His program may be a new one, and asks for the pay only of a match that it knows; or the old line has swallowed how it ended for him.</summary>
    public void GoOn(ClassicSeat seat)
    {
        KeyValues? deeds = mDeeds.GetValueOrDefault(seat.Id);
        if (mAbsent.Remove(seat.Id)) Enter([seat]);
        else if (deeds is not null || mPlaying.Contains(seat.Id)) TellStart(seat);
        if (deeds is not null) Send(seat, RoomHandleCommands.PLAYER_MATCH_END_STATS, deeds);
    }

    void TellStart(ClassicSeat seat) =>
        Send(seat, RoomHandleCommands.PLAYER_MATCH_START_STATS, Circumstances().PutUtf("mid", room.MatchId).PutInt("players", room.Players.Count()));

    /// <summary>The match is over for one player. His program must hear this while he still plays: as a spectator it would not report.</summary>
    /// <param name="statistics">Counts such as "kills" and "tasks"; pay and missions go by them.</param>
    public void End(ClassicSeat seat, MatchResult result, IReadOnlyDictionary<string, int> statistics, double secondsAlive, int place = 0,
        bool isMvp = false) =>
        End(seat, OutcomeOf(seat) with { Result = result, Statistics = statistics, SecondsAlive = secondsAlive, Place = place, IsMvp = isMvp });

    /// <summary>He is out, and sees or hears the end of the match only if he likes. If it never comes, this is what he has done.</summary>
    public void PutOut(ClassicSeat seat, IReadOnlyDictionary<string, int> statistics, double secondsAlive)
    {
        if (mPlaying.Contains(seat.Id))
            room.Loop.Run(room.World.Accounts.PutOutAsync(OutcomeOf(seat) with { Statistics = statistics, SecondsAlive = secondsAlive }));
    }

    /// <summary>Whoever goes before his match is over has lost it.</summary>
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
        KeyValues statistics = Circumstances()
            .PutInt(MatchStats.WON, outcome.Result == MatchResult.Win ? 1 : 0)
            .PutInt(MatchStats.MVP, outcome.IsMvp ? 1 : 0)
            .PutInt(MatchStats.PLACE, outcome.Place);
        foreach (var (name, count) in outcome.Statistics) statistics.PutInt(name, count);
        mDeeds[seat.Id] = statistics;
        seat.Visitor?.Send(RoomHandleCommands.PLAYER_MATCH_MISSION_STATS, statistics);
        Send(seat, RoomHandleCommands.PLAYER_MATCH_END_STATS, statistics);
        room.Pay(outcome);
    }

    KeyValues Circumstances() => new KeyValues(24)
        .PutInt(MatchStats.MODE, (int)room.Plan.Mode).PutInt(MatchStats.MAP, (int)room.Plan.Map).PutBool(MatchStats.IS_PUBLIC, room.IsPublic);

    static void Send(ClassicSeat seat, string command, KeyValues statistics) => seat.Visitor?.Send(command, new KeyValues(1).PutObject("stats", statistics));
}
