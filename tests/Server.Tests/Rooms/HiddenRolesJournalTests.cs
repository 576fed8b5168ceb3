using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;

namespace Server.Tests.Rooms;

/// <summary>People who do only what the story says, in the mansion and the prison: how everybody stands after each deed, the second time too.</summary>
public class HiddenRolesJournalTests
{
    static readonly string[] sNames = ["Dev", "Dot", "Dub", "Ann", "Ben", "Cat", "Don", "Eve", "Fay", "Guy"];

    Staged<DeductionMatch> mStaged = null!;
    Journal mJournal = null!;
    DateTimeOffset mBegan;

    [Fact]
    public void In_the_mansion_they_work_break_mend_kill_vote_and_run()
    {
        var match = (MysteryMatch)Begin("mansion", GameMode.MURDER_MYSTERY, GameMap.MANSION, () => mStaged.Match is MysteryMatch { IsOpen: true });
        foreach (var (victim, vote) in new[] { ("Cat", Meeting.kSkip), ("Eve", The("Ben").Id) })
        {
            MapVent vent = match.Map.Vents[3];
            PutAt("Dev", vent.At);
            See("Dev slips into a pipe", () => Move("Dev", new(vent.At.X, vent.At.Y, $"{vent.Id}", null, Direction.LEFT, 4)));
            Pass(5);
            See("he is out again", () => Move("Dev", new(vent.At.X, vent.At.Y, null, null, Direction.LEFT, 1)));
            Work("Ann");
            See("Dev puts out the lights", () =>
            {
                mStaged.Until(() => match.Sabotages.MayBegin);
                Send("Dev", RoomSendCommands.START_TASK, "S3");
            });
            See("Ann rings the bell in the dark", Ring);
            See("Ben mends them", () =>
            {
                PutAt("Ben", Before(match.Errands.PlacesOf("SF3").First()));
                Send("Ben", RoomSendCommands.START_TASK, "SF3");
                Run(12);
                Send("Ben", RoomSendCommands.COMPLETE_TASK, "SF3");
            });
            See($"Dev kills {victim} before Don's eyes", () =>
            {
                mStaged.Until(() => match.CanKill(The("Dev"), The(victim)));
                foreach (string here in (string[])["Dev", victim, "Don"]) PutAt(here, match.Map.Rooms.First(room => room.Name == "KITCHEN").Icons);
                Send("Dev", RoomSendCommands.KILL, The(victim).Id);
            });
            Pass(4);
            See("Don reports it", () => Send("Don", RoomSendCommands.REPORT, The(victim).Id));
            See("all vote", () =>
            {
                mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_VOTING);
                foreach (Suspect voter in match.Living.ToList()) Send(voter.Name, RoomSendCommands.VOTE, vote);
            });
            See("the votes are told", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_EJECTION));
            See("they are back in the house", () => mStaged.Until(() => match.IsOpen));
        }
        See("Ann rings the bell", Ring);
        See("nobody votes", () => mStaged.Until(() => match.IsOpen));
        See("Dot sends them into the maze", () =>
        {
            mStaged.Until(() => match.Maze.MayBegin);
            Send("Dot", RoomSendCommands.START_MAZE);
            mStaged.Until(() => match.Maze.HasStarted);
        });
        foreach (Suspect racer in match.Living.Where(racer => racer.Name != "Fay").ToList()) See($"{racer.Name} is through", () => Finish(racer));
        See("the maze is over", () => mStaged.Until(() => !match.Maze.IsRunning));
        See("Dot kills Guy, and they are too few", () =>
        {
            mStaged.Until(() => match.CanKill(The("Dot"), The("Guy")));
            PutAt("Dot", The("Guy").Place);
            Send("Dot", RoomSendCommands.KILL, The("Guy").Id);
            mStaged.Until(() => match.HasEnded);
        });
        mJournal.Close();
    }

    [Fact]
    public void In_the_furniture_they_hide_until_they_are_found()
    {
        var match = (HideMatch)Begin("hiding", GameMode.HIDE_N_SEEK, GameMap.MANSION, () => mStaged.Match.IsRunning);
        HidingPlace place = match.Places.All[0];
        See("the seekers have counted", () => mStaged.Until(() => !match.Devils.Any(match.Rests)));
        for (int time = 1; time <= 2; time++)
        {
            Work("Ann");
            See("Ben hides far from Dev", () =>
            {
                PutAt("Dev", match.StartOf(The("Dev")));
                PutAt("Ben", place.Exit);
                Move("Ben", AnimationType.HIDDEN_IN);
            });
            if (time == 1) See("he has to get out", () => mStaged.Until(() => place.Occupant is null));
            else See("he gets out by himself", () => Move("Ben", AnimationType.HIDDEN_OUT));
            See("he may hide again", () => mStaged.Until(() => match.Places.MayHide(The("Ben"))));
            string found = time == 1 ? "Cat" : "Don";
            See($"{found} hides", () =>
            {
                PutAt(found, place.Exit);
                Move(found, AnimationType.HIDDEN_IN);
            });
            See("Dev looks in", () =>
            {
                PutAt("Dev", place.Exit);
                Move("Dev", AnimationType.SEARCHING);
            });
            See("and catches whom he finds", () => Send("Dev", RoomSendCommands.KILL, The(found).Id));
            Pass(8);
        }
        See("the time is up", () => mStaged.Until(() => match.HasEnded));
        mJournal.Close();

        void Move(string name, AnimationType type) => match.Receive(The(name).Seat, RoomSendCommands.RELAY_ANIMATION,
            new AnimationData { Type = type, PlayerId = new(The(name).Id), VentId = place.Id }.ToSFS());
    }

    [Fact]
    public void In_the_prison_they_steal_are_locked_up_let_out_and_race()
    {
        var match = (CopsMatch)Begin("prison", GameMode.COPS_N_ROBBERS, GameMap.PRISON, () => mStaged.Match.IsRunning);
        Vector2 yard = match.Map.Spawns["mCentreObject"][0];
        for (int time = 1; time <= 2; time++)
        {
            Work("Ann");
            foreach (string robber in (string[])["Ben", "Cat", "Don"])
            {
                See($"Dev locks {robber} up", () =>
                {
                    mStaged.Until(() => match.Of(The("Dev")).SafeUntil == default && match.Of(The(robber)).SafeUntil == default);
                    foreach (string here in (string[])["Dev", robber]) PutAt(here, yard);
                    Send("Dev", RoomSendCommands.CAPTURE, The(robber).Id);
                });
                Pass(3);
            }
            See("Ann lets Ben out", () =>
            {
                mStaged.Until(() => match.Of(The("Ben")).SafeUntil == default);
                PutAt("Ann", The("Ben").Place);
                Send("Ann", RoomSendCommands.RELEASE, The("Ben").Id);
            });
            See("Cat steps onto the trapdoor and off again", () =>
            {
                mStaged.Until(() => match.Maze.Status == MazeStatus.AVAILABLE);
                PutAt("Cat", match.Map.MazeDoor!.Box.Middle);
                Send("Cat", RoomSendCommands.START_MAZE);
                Send("Cat", RoomSendCommands.LEAVE_MAZE);
            });
            See("both step onto it", () =>
            {
                foreach (string racer in (string[])["Cat", "Don"])
                {
                    PutAt(racer, match.Map.MazeDoor!.Box.Middle);
                    Send(racer, RoomSendCommands.START_MAZE);
                }
            });
            See("they race", () => mStaged.Until(() => match.Maze.HasStarted));
            See("Cat is the first", () => Finish(The("Cat")));
            See("the race is over", () => mStaged.Until(() => !match.Maze.IsRunning));
            See("Ann lets Don out, too", () =>
            {
                mStaged.Until(() => match.Of(The("Don")).SafeUntil == default);
                PutAt("Ann", The("Don").Place);
                Send("Ann", RoomSendCommands.RELEASE, The("Don").Id);
            });
        }
        See("the prison is locked down", () => mStaged.Until(() => match.HasEnded));
        mJournal.Close();
    }

    DeductionMatch Begin(string journal, GameMode mode, GameMap map, Func<bool> hasBegun)
    {
        mStaged = new Staged<DeductionMatch>(3, 9, mode, map, room => (DeductionMatch)GameModes.All[mode].ClassicRules!(room));
        mStaged.World.Lobby = mStaged.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        mBegan = mStaged.World.Now;
        DeductionMatch match = mStaged.Match;
        string[] names = [.. sNames.Take(match.Devils.Count()), .. sNames.Skip(3)];
        foreach (var (who, name) in match.Devils.Concat(match.Pumbles).ToList().Zip(names))
        {
            Staged<DeductionMatch>.BecomePerson(who.Seat);
            who.Seat.Account = who.Seat.Account with { Name = name };
        }
        mJournal = new Journal(journal, Look);
        See("it begins", () => mStaged.Until(hasBegun));
        return match;
    }

    void Ring()
    {
        mStaged.Until(() => mStaged.Room.Timers.Left(TimerType.EMERGENCY_COOLDOWN, mStaged.World.Now) <= 0);
        PutAt("Ann", Before(mStaged.Match.Map.Usables.First(usable => usable.Kind == "EMERGENCY_MEETING")));
        Send("Ann", RoomSendCommands.EMERGENCY_MEETING);
    }

    /// <summary>The first step of what takes several.</summary>
    void Work(string name) => See($"{name} does a task", () =>
    {
        Suspect who = The(name);
        Chore chore = who.Chores.Where(chore => chore is { IsOpen: true, IsDone: false }).MaxBy(chore => chore.Steps)!;
        string[] deeds =
        [
            // he gives it up, and has to begin anew
            RoomSendCommands.START_TASK, RoomSendCommands.FAIL_TASK, RoomSendCommands.COMPLETE_TASK,
            RoomSendCommands.START_TASK, RoomSendCommands.COMPLETE_TASK,
        ];
        foreach (string command in deeds)
        {
            PutAt(name, Before(mStaged.Match.Errands.PlacesOf(chore.Id).First()));
            Send(name, command, chore.Id);
            Run(chore.Least + 0.1);
        }
    });

    /// <summary>As his program tells the room.</summary>
    /// <param name="what">The player or the task that it is about.</param>
    void Send(string name, string command, string what = "") =>
        mStaged.Match.Receive(The(name).Seat, command, new KeyValues(2).PutUtf(RequestKeys.PLAYER_ID, what).PutUtf(RequestKeys.TASK_ID, what));

    void Finish(Suspect racer)
    {
        PutAt(racer.Name, mStaged.Match.Maze!.Layout!.Finish.Middle);
        Send(racer.Name, RoomSendCommands.COMPLETE_MAZE);
    }

    void Move(string name, Position to)
    {
        if (mStaged.Match.LetsMove(The(name).Seat, to)) The(name).Seat.MoveTo(to);
    }

    Suspect The(string name) => mStaged.Match.Suspects.First(suspect => suspect.Name == name);

    void PutAt(string name, Vector2 place) => Staged<DeductionMatch>.Put(The(name), place);

    static Vector2 Before(TaskRoomData thing) => thing.Box.Middle - new Vector2(0, 0.9f);

    void See(string step, Action deed) => mJournal.See(step, deed);

    void Pass(double seconds) => See($"{seconds} seconds later", () => Run(seconds));

    void Run(double seconds)
    {
        DateTimeOffset end = mStaged.World.Now + TimeSpan.FromSeconds(seconds);
        mStaged.Until(() => mStaged.World.Now >= end);
    }

    IEnumerable<(string, string)> Look()
    {
        DeductionMatch match = mStaged.Match;
        yield return ("the room", $"{mStaged.Room.Status}{(match.HasEnded ? $", won by {match.Winner}" : "")}");
        yield return ("the bar", $"{match.Errands.DoneAsShown} of {match.Errands.All}, {match.DevilsAsKnown} devils");
        foreach (TimerType timer in Enum.GetValues<TimerType>())
            if (Ends(mStaged.Room.Timers, timer) is { } end) yield return ($"{timer}", end);
        if (match.Maze is { } maze) yield return ("the maze", $"{maze.Status} {match.Find(maze.Named)?.Name}");
        if (match is MysteryMatch mystery)
            yield return ("broken", $"{mystery.Sabotages.Active} {string.Join(' ', mystery.Sabotages.OpenFixes.Select(fix => fix.Id))}");
        if (match is HideMatch hide)
            foreach (HidingPlace place in hide.Places.All.Where(place => place.Occupant is not null || hide.Places.IsSearched(place)))
                yield return ($"place {place.Name}",
                    $"{place.Occupant?.Name}{(hide.Places.IsSearched(place) ? " searched" : "")}, known to {Names(place.KnownTo)}");
        foreach (Suspect who in match.Suspects.OrderBy(who => who.Name, StringComparer.Ordinal))
            foreach (var (fact, value) in FactsOf(who))
                if (value is not ("" or "0")) yield return ($"{who.Name} {fact}", value);
        foreach (MatchOutcome outcome in mStaged.Accounts.Ended)
            yield return ($"{match.Find(outcome.PlayerId)!.Name} is paid", $"{outcome.Result}{(outcome.Quit ? " quit" : "")}, "
                + $"alive {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds, {Journal.Tell(outcome.Statistics)}");
    }

    IEnumerable<(string, string)> FactsOf(Suspect who)
    {
        DeductionMatch match = mStaged.Match;
        yield return ("is", who.IsPlaying ? "" : $"{who.DeadReason}{(who.Body is null ? "" : ", and his body lies there")}");
        yield return ("hunts, as know", who.IsDevil ? Names(match.Suspects.Where(reader => match.RoleFor(reader.Seat, who) == PlayerRole.DEVIL)) : "");
        yield return ("can do", string.Join(' ', who.Chores.Where(chore => chore is { IsOpen: true, IsDone: false }).Select(chore => chore.Id)));
        yield return ("has done", $"{who.ChoresDone}");
        yield return ("has caught", $"{who.Kills}");
        yield return ("has mended", $"{who.Mended}");
        yield return ("is in the maze", match.Maze?.Has(who) == true ? "running" : match.Maze?.IsWatchedBy(who) == true ? "watching" : "");
        yield return ("may ring", $"{who.CallsLeft}");
        yield return ("hears the dead", match.Hears(who.Seat, isGhost: true) ? "yes" : "");
        yield return ("votes for", match.Find(who.Vote)?.Name ?? who.Vote);
        yield return ("sees", FormattableString.Invariant($"{match.Eyes.RangeOf(who):0.##}"));
        yield return ("runs", FormattableString.Invariant($"{match.SpeedOf(who):0.##}"));
        yield return ("rests until", Ends(who.Timers, TimerType.KILL_COOLDOWN) ?? "");
        if (match is not CopsMatch prison) yield break;
        Inmate inmate = prison.Of(who);
        yield return ("sits in", inmate.Cell + (inmate.IsOnDoor ? ", on the trapdoor" : ""));
        yield return ("can't be touched until", inmate.SafeUntil == default ? "" : Since(inmate.SafeUntil));
        yield return ("is free since", inmate.IsCaptured ? "" : Since(inmate.FreeSince));
    }

    static string Names(IEnumerable<Suspect> people) => string.Join(' ', people.Select(who => who.Name).Order(StringComparer.Ordinal));

    /// <summary>Null for a clock that doesn't run.</summary>
    string? Ends(ClassicTimers timers, TimerType timer)
    {
        double left = timers.Left(timer, mStaged.World.Now);
        return left <= 0 ? null : timers.IsPaused(timer) ? FormattableString.Invariant($"it goes on, for {left:0.#}")
            : Since(mStaged.World.Now + TimeSpan.FromSeconds(left));
    }

    string Since(DateTimeOffset time) => FormattableString.Invariant($"{(time - mBegan).TotalSeconds:0.#}");
}
