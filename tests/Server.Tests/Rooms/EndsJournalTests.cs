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

    /// <summary>Seconds after which a match must be over.</summary>
    const double kMaxSeconds = 1500;

    /// <summary>Decides which players leave, by their number and whether they are on the side of the first one.</summary>
    static readonly (string Name, Func<int, bool, bool> Leaves)[] sEndings =
    [
        ("nobody does anything", (_, _) => false),
        ("all leave but one", (number, _) => number > 0),
        ("the first side leaves", (_, isFirst) => isFirst),
        ("the second side leaves", (_, isFirst) => !isFirst),
        (kAllIdle, (_, _) => false),
        (kLeavesEarly, (_, isFirst) => !isFirst),
    ];

    /// <summary>For modes that end when the time is up. Idle players aren't evicted here.</summary>
    const string kAllIdle = "all only look at it until the time is up";

    /// <summary>The others must not wait for opponents who never come.</summary>
    const string kLeavesEarly = "the second side leaves before it begins";

    [Fact]
    public void Every_mode_comes_to_an_end_no_matter_who_leaves()
    {
        var journal = new Journal("ends", () => []);
        var cases = from mode in GameModes.All.Keys.Where(mode => GameModes.All[mode].HasRooms)
                    from ending in sEndings
                    where ending.Name != kAllIdle || mode is GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS or GameMode.SQUID_ROYALE or GameMode.SQUID_ISLAND
                    select (mode, ending);
        foreach (var (name, facts) in cases.ToList().AsParallel().AsOrdered().Select(one =>
            ($"{one.mode}: {one.ending.Name}", Tell(one.mode, one.ending.Leaves, one.ending.Name)))) journal.Note(name, facts);
        journal.Close();
    }

    static List<string> Tell(GameMode mode, Func<int, bool, bool> leaves, string ending)
    {
        bool isEarly = ending == kLeavesEarly;
        Table table = mode switch
        {
            GameMode.QUORREL => Fight("QVTDM", !isEarly),
            GameMode.BATTLE_ROYALE => Fight("EVT-LAMPS", !isEarly),
            GameMode.DEVIL_PLAYGROUND => Party(),
            _ => Classic(mode, mayIdle: ending == kAllIdle),
        };
        double seconds = 0;
        if (!isEarly)
        {
            StepUntil(table.IsOn, "began");
            PlayOn();
        }
        // In modes without sides, every second player leaves.
        bool hasSides = table.People.DistinctBy(one => one.Side).Count() > 1;
        foreach (var (number, (side, leave)) in table.People.Index())
            if (leaves(number, hasSides ? side == table.People[0].Side : number % 2 == 0)) leave();
        if (isEarly)
        {
            StepUntil(table.IsOver, "ended");
            PlayOn();
        }
        else StepUntil(() => table.Accounts.Ended.Count >= table.People.Count, "ended");
        if (table.Accounts.Ended.IsEmpty) return ["nobody has played, pays or is paid"];
        return [.. table.Accounts.Ended.Select(Tell).CountBy(fate => fate).OrderBy(fate => fate.Key, StringComparer.Ordinal)
            .Select(fate => $"{fate.Value} x {fate.Key}")];

        void StepUntil(Func<bool> happens, string what)
        {
            for (; !happens(); Step()) Assert.True(seconds < kMaxSeconds, $"{mode} never {what}");
        }

        void PlayOn()
        {
            for (double end = seconds + kSecondsOfPlay; seconds < end;) Step();
        }

        void Step()
        {
            table.Step();
            seconds += RoomLoop.Step.TotalSeconds;
        }
    }

    static string Tell(MatchOutcome outcome) => $"{outcome.Result}{(outcome.Quit ? " by leaving" : "")}{(outcome.Place > 0 ? $", place {outcome.Place}" : "")}"
        + $"{(outcome.IsMvp ? ", the best" : "")}, {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds";

    static Table Classic(GameMode mode, bool mayIdle)
    {
        var staged = new Staged<ClassicMatch>(1, kPeople, mode, GameMap.NONE, room =>
        {
            if (mayIdle) room.World.Lobby = room.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
            foreach (ClassicSeat seat in room.Players) seat.BecomePerson();
            return GameModes.All[mode].ClassicRules!(room);
        });
        return new Table(staged.Accounts, staged.Step, () => staged.Room.Status is GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND,
            () => staged.Room.Status == GameStatus.GAME_END,
            [.. staged.Room.Players.Select(seat => (SideOf(seat), (Action)(() => staged.Room.Remove(seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE))))]);

        string SideOf(ClassicSeat seat)
        {
            var state = new KeyValues();
            staged.Match.Describe(seat, seat, state);
            return $"{state.GetByte(Player.ROLE)}";
        }
    }

    static Table Fight(string eventId, bool isOn)
    {
        var staged = new StagedFight(eventId, kPeople, isOn: isOn);
        return ForActors(staged.Room, () => staged.Run(RoomLoop.Step.TotalSeconds), () => staged.Match.HasEnded);
    }

    static Table Party()
    {
        var (match, time) = PartyPlaysTests.Begin(1, people: kPeople, players: kPeople);
        return ForActors(match.Room, () =>
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }, () => match.Ranking.Count > 0);
    }

    static Table ForActors(ActorRoom room, Action step, Func<bool> isOver)
    {
        foreach (Occupant player in room.Players) player.HasBegun = true;
        return new Table((TestAccounts)room.World.Accounts, step, () => true, isOver,
            [.. room.Players.Select(player => (player.SquadId, (Action)(() => room.Remove(player))))]);
    }

    /// <summary>A match of players who can only stay or leave.</summary>
    sealed record Table(TestAccounts Accounts, Action Step, Func<bool> IsOn, Func<bool> IsOver, IReadOnlyList<(string Side, Action Leave)> People);
}
