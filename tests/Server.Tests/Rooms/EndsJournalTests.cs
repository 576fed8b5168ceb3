using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Party;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Records which results each mode reports for players who do nothing, are left alone, or whose opponents have left.</summary>
public sealed class EndsJournalTests
{
    const int kPeople = 8;

    /// <summary>Seconds of play before some players leave.</summary>
    const double kSecondsOfPlay = 12;

    /// <summary>Seconds after the end of a match in which results may arrive, if their number isn't known.</summary>
    const double kSecondsForResults = 12;

    /// <summary>Seconds after which a match must be over.</summary>
    const double kMaxSeconds = 1500;

    static readonly Ending[] sEndings =
    [
        new("nobody does anything", (_, _) => false),
        new("all leave but one", (number, _) => number > 0),
        new("the first side leaves", (_, isFirst) => isFirst),
        new("the second side leaves", (_, isFirst) => !isFirst),
        new("all only look at it until the time is up", (_, _) => false, MayIdle: true),
        new("the second side leaves before it begins", (_, isFirst) => !isFirst, IsEarly: true),
    ];

    /// <summary>What players do in a match.</summary>
    /// <param name="Leaves">Decides who leaves, by a player's number and whether they are on the first side.</param>
    /// <param name="IsEarly">Whether they leave before the match has begun. The others must not wait for opponents who never come.</param>
    /// <param name="MayIdle">Whether idle players aren't evicted. Only modes that end when the time is up are played like this.</param>
    sealed record Ending(string Name, Func<int, bool, bool> Leaves, bool IsEarly = false, bool MayIdle = false);

    [Fact]
    public void Every_mode_comes_to_an_end_no_matter_who_leaves()
    {
        var journal = new Journal("ends");
        var cases = from mode in GameModes.All.Keys.Where(mode => GameModes.All[mode].HasRooms)
                    from ending in sEndings
                    where !ending.MayIdle || EndsWhenTimeIsUp(mode)
                    select (Mode: mode, Ending: ending);
        var results = cases.ToList().AsParallel().AsOrdered()
            .Select(one => (Name: $"{one.Mode}: {one.Ending.Name}", Facts: Play(one.Mode, one.Ending)));
        foreach (var (name, facts) in results) journal.Note(name, facts);
        journal.Close();
    }

    static bool EndsWhenTimeIsUp(GameMode mode) =>
        mode is GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS or GameMode.SQUID_ROYALE or GameMode.SQUID_ISLAND;

    /// <summary>Plays a match to its end. Returns the reported results, and how many players have each.</summary>
    static List<string> Play(GameMode mode, Ending ending)
    {
        Table table = mode switch
        {
            GameMode.QUORREL => Fight("QVTDM", isOn: !ending.IsEarly),
            GameMode.BATTLE_ROYALE => Fight("EVT-LAMPS", isOn: !ending.IsEarly),
            GameMode.DEVIL_PLAYGROUND => Party(),
            _ => Classic(mode, ending.MayIdle),
        };
        double seconds = 0;
        if (!ending.IsEarly)
        {
            StepUntil(table.IsOn, "began");
            StepFor(kSecondsOfPlay);
        }
        // In modes without sides, every second player counts as the first side.
        bool hasSides = table.People.DistinctBy(one => one.Side).Count() > 1;
        for (int number = 0; number < table.People.Count; number++)
        {
            var (side, leave) = table.People[number];
            bool isOnFirstSide = hasSides ? side == table.People[0].Side : number % 2 == 0;
            if (ending.Leaves(number, isOnFirstSide)) leave();
        }
        if (ending.IsEarly)
        {
            StepUntil(table.IsOver, "ended");
            // Players who leave before the match begins may get no result, so the number of results isn't known.
            StepFor(kSecondsForResults);
        }
        else StepUntil(() => table.Accounts.Ended.Count >= table.People.Count, "ended");
        if (table.Accounts.Ended.IsEmpty) return ["nobody has played, pays or is paid"];
        IEnumerable<KeyValuePair<string, int>> results = table.Accounts.Ended.Select(Describe).CountBy(result => result);
        return [.. results.OrderBy(result => result.Key, StringComparer.Ordinal).Select(result => $"{result.Value} x {result.Key}")];

        void StepUntil(Func<bool> happens, string what)
        {
            while (!happens())
            {
                Assert.True(seconds < kMaxSeconds, $"{mode} never {what}");
                Step();
            }
        }

        void StepFor(double duration)
        {
            double end = seconds + duration;
            while (seconds < end) Step();
        }

        void Step()
        {
            table.Step();
            seconds += RoomLoop.Step.TotalSeconds;
        }
    }

    static string Describe(MatchOutcome outcome)
    {
        string leaving = outcome.Quit ? " by leaving" : "";
        string place = outcome.Place > 0 ? $", place {outcome.Place}" : "";
        string best = outcome.IsMvp ? ", the best" : "";
        return $"{outcome.Result}{leaving}{place}{best}, {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds";
    }

    static Table Classic(GameMode mode, bool mayIdle)
    {
        var staged = new Staged<ClassicMatch>(seed: 1, kPeople, mode, GameMap.NONE, room =>
        {
            if (mayIdle) room.World.Lobby = room.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
            foreach (ClassicSeat seat in room.Players) seat.BecomePerson();
            return GameModes.All[mode].ClassicRules!(room);
        });
        List<(string Side, Action Leave)> people = [];
        foreach (ClassicSeat seat in staged.Room.Players) people.Add((SideOf(seat), () => Leave(seat)));
        return new Table(staged.Accounts, staged.Step, IsOn, IsOver, people);

        bool IsOn() => staged.Room.Status is GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND;
        bool IsOver() => staged.Room.Status == GameStatus.GAME_END;
        void Leave(ClassicSeat seat) => staged.Room.Remove(seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);

        string SideOf(ClassicSeat seat)
        {
            var state = new KeyValues();
            staged.Match.Describe(seat, seat, state);
            return $"{state.GetByte(Player.ROLE)}";
        }
    }

    static Table Fight(string eventId, bool isOn)
    {
        var staged = new StagedFight(eventId, kPeople, startsFight: isOn);
        return ForActors(staged.Room, () => staged.Run(RoomLoop.Step.TotalSeconds), () => staged.Match.HasEnded);
    }

    static Table Party()
    {
        var (match, time) = PartyPlaysTests.Begin(seed: 1, guests: kPeople, players: kPeople);
        return ForActors(match.Room, Step, () => match.Ranking.Count > 0);

        void Step()
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }
    }

    static Table ForActors(ActorRoom room, Action step, Func<bool> isOver)
    {
        List<(string Side, Action Leave)> people = [];
        foreach (Occupant player in room.Players)
        {
            // A match only counts for players with a client, which these lack. Without this, they would get no result.
            player.HasBegun = true;
            people.Add((player.SquadId, () => room.Remove(player)));
        }
        return new Table((TestAccounts)room.World.Accounts, step, IsOn: () => true, isOver, people);
    }

    /// <summary>A match of players who can only stay or leave.</summary>
    sealed record Table(TestAccounts Accounts, Action Step, Func<bool> IsOn, Func<bool> IsOver, IReadOnlyList<(string Side, Action Leave)> People);
}
