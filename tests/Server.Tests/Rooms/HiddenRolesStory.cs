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

/// <summary>Base class for journal tests of matches with hidden roles: lets players act, and records the state of everybody.</summary>
public abstract class HiddenRolesStory
{
    static readonly string[] sNames = ["Dev", "Dot", "Dub", "Ann", "Ben", "Cat", "Don", "Eve", "Fay", "Guy"];

    private protected Staged<DeductionMatch> mStaged = null!;
    private protected Journal mJournal = null!;
    DateTimeOffset mBegan;
    private protected StagedClients mClients = null!;

    private protected DeductionMatch Begin(string journal, GameMode mode, GameMap map, Func<bool> hasBegun)
    {
        mStaged = new Staged<DeductionMatch>(seed: 3, players: 9, mode, map, room => (DeductionMatch)GameModes.All[mode].ClassicRules!(room));
        mStaged.World.Lobby = mStaged.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        mBegan = mStaged.World.Now;
        mClients = new StagedClients(mStaged.Room);
        DeductionMatch match = mStaged.Match;
        // The first three names are for devils, of whom there may be fewer.
        string[] names = [.. sNames.Take(match.Devils.Count()), .. sNames.Skip(3)];
        foreach (var (who, name) in match.Devils.Concat(match.Pumbles).ToList().Zip(names))
        {
            who.Seat.BecomePerson();
            who.Seat.Account = who.Seat.Account with { Name = name };
            mClients.Add(who.Seat);
        }
        mJournal = new Journal(journal, Look);
        Step("it begins", () => mStaged.Until(hasBegun));
        return match;
    }

    private protected void Ring()
    {
        mStaged.Until(() => mStaged.Room.Timers.Left(TimerType.EMERGENCY_COOLDOWN, mStaged.World.Now) <= 0);
        PutAt("Ann", InFrontOf(mStaged.Match.Map.Usables.First(usable => usable.Kind == "EMERGENCY_MEETING")));
        Send("Ann", RoomSendCommands.EMERGENCY_MEETING);
    }

    /// <summary>Lets a player do the next step of their longest unfinished task.</summary>
    private protected void Work(string name) => Step($"{name} does a task", () =>
    {
        Suspect who = The(name);
        Chore chore = who.Chores.Where(chore => chore is { IsOpen: true, IsDone: false }).MaxBy(chore => chore.Steps)!;
        string[] deeds =
        [
            // After giving up, the player can't complete the task without starting it again.
            RoomSendCommands.START_TASK, RoomSendCommands.FAIL_TASK, RoomSendCommands.COMPLETE_TASK,
            RoomSendCommands.START_TASK, RoomSendCommands.COMPLETE_TASK,
        ];
        foreach (string command in deeds)
        {
            PutAt(name, InFrontOf(mStaged.Match.Tasks.PlacesOf(chore.Id).First()));
            Send(name, command, chore.Id);
            Run(chore.MinSeconds + 0.1);
        }
    });

    /// <summary>Passes a command to the match, as if the player's client had sent it.</summary>
    /// <param name="what">ID of the player or task that the command is about.</param>
    private protected void Send(string name, string command, string what = "") =>
        mStaged.Match.Receive(The(name).Seat, command, new KeyValues(capacity: 2).PutUtf(RequestKeys.PLAYER_ID, what).PutUtf(RequestKeys.TASK_ID, what));

    /// <summary>
    /// Records how fast the room lets players run. Measures only after some seconds, when the players have used up the extra time that the room grants for
    /// delayed messages.
    /// </summary>
    private protected void RecordSpeeds(params string[] names) => mJournal.Note("some run to and fro", MeasureSpeeds(names));

    List<string> MeasureSpeeds(string[] names)
    {
        const double kSettleSeconds = 8, kMeasuredSeconds = 2, kSecondsUntilTurn = 3;
        Dictionary<string, double> distances = names.ToDictionary(name => name, _ => 0.0);
        var ends = names.ToDictionary(name => name, name => (Near: The(name).Place, Far: FarthestFrom(The(name))));
        DateTimeOffset began = mStaged.World.Now;
        mStaged.RepeatUntil(() => SecondsPassed() >= kSettleSeconds + kMeasuredSeconds, LetAllRun);
        return [.. distances.Select(run => FormattableString.Invariant($"{run.Key} runs {run.Value / kMeasuredSeconds:0.#} a second"))];

        double SecondsPassed() => (mStaged.World.Now - began).TotalSeconds;

        void LetAllRun()
        {
            int turns = (int)(SecondsPassed() / kSecondsUntilTurn);
            bool runsAway = turns % 2 == 0;
            foreach (string name in names)
            {
                float distance = RunTowards(The(name), runsAway ? ends[name].Far : ends[name].Near);
                if (SecondsPassed() > kSettleSeconds) distances[name] += distance;
            }
        }
    }

    /// <summary>
    /// Reports that a player has reached a distant goal. The room lets them get only as far as they can have run since the last report. Returns this distance.
    /// </summary>
    float RunTowards(Suspect who, Vector2 goal)
    {
        Vector2 before = who.Place;
        var position = new Position(goal.X, goal.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Walk);
        mStaged.Room.Receive(who.Seat.Visitor!, RoomSendCommands.UPDATE_POSITION, position.ToSFS());
        return Vector2.Distance(before, who.Place);
    }

    /// <summary>Returns the place of the most distant room that a player can walk to.</summary>
    Vector2 FarthestFrom(Suspect who)
    {
        List<Vector2> way = [];
        // Map screens show the icons of players at one point of each room, which stands for the room here.
        return mStaged.Match.Map.Rooms.Select(room => room.Icons).OrderByDescending(place => Vector2.Distance(place, who.Place))
            .FirstOrDefault(place => mStaged.Match.MapFor(who).Walk.Find(who.Place, place, way, sample: 1) == PathKind.Complete, who.Place);
    }

    private protected void Finish(Suspect racer)
    {
        PutAt(racer.Name, mStaged.Match.Maze!.Layout!.Finish.Middle);
        Send(racer.Name, RoomSendCommands.COMPLETE_MAZE);
    }

    private protected void Move(string name, Position to)
    {
        if (mStaged.Match.ReceiveMove(The(name).Seat, to)) The(name).Seat.MoveTo(to);
    }

    private protected Suspect The(string name) => mStaged.Match.Suspects.First(suspect => suspect.Name == name);

    private protected void PutAt(string name, Vector2 place) => Staged<DeductionMatch>.Put(The(name), place);

    /// <summary>The place in front of an object, from which players use it.</summary>
    private protected static Vector2 InFrontOf(TaskRoomData thing) => thing.Box.Middle - new Vector2(0, 0.9f);

    private protected void Step(string step, Action deed) => mJournal.Step(step, deed);

    private protected void Pass(double seconds) => Step($"{seconds} seconds later", () => Run(seconds));

    /// <summary>Lets time pass without recording it as a step.</summary>
    private protected void Run(double seconds)
    {
        DateTimeOffset end = mStaged.World.Now + TimeSpan.FromSeconds(seconds);
        mStaged.Until(() => mStaged.World.Now >= end);
    }

    IEnumerable<(string, string)> Look()
    {
        DeductionMatch match = mStaged.Match;
        string winner = match.HasEnded ? $", won by {match.Winner}" : "";
        yield return ("the room", $"{mStaged.Room.Status}{winner}");
        yield return ("the bar", $"{match.Tasks.DoneAsShown} of {match.Tasks.All}, {match.DevilsAsKnown} devils");
        foreach (TimerType timer in Enum.GetValues<TimerType>())
            if (Ends(mStaged.Room.Timers, timer) is { } end) yield return ($"{timer}", end);
        if (match.Maze is { } maze) yield return ("the maze", $"{maze.Status} {match.Find(maze.DecidedFor)?.Name}");
        if (match is MysteryMatch mystery)
            yield return ("broken", $"{mystery.Sabotages.Active} {string.Join(' ', mystery.Sabotages.OpenFixes.Select(fix => fix.Id))}");
        if (match is HideMatch hide)
            foreach (var fact in FactsOf(hide.Places)) yield return fact;
        foreach (Suspect who in match.Suspects.OrderBy(who => who.Name, StringComparer.Ordinal))
        {
            foreach (var (fact, value) in FactsOf(who))
                if (value is not ("" or "0")) yield return ($"{who.Name} {fact}", value);
        }
        foreach (MatchOutcome outcome in mStaged.Accounts.Ended)
        {
            string quit = outcome.Quit ? " quit" : "";
            string life = $"alive {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds";
            yield return ($"{match.Find(outcome.PlayerId)!.Name} is paid", $"{outcome.Result}{quit}, {life}, {Journal.Describe(outcome.Statistics)}");
        }
        foreach (var known in mClients.Facts()) yield return known;
    }

    static IEnumerable<(string, string)> FactsOf(HidingPlaces places)
    {
        foreach (HidingPlace place in places.All)
        {
            bool isSearched = places.IsSearched(place);
            if (place.Occupant is null && !isSearched) continue;
            string search = isSearched ? " searched" : "";
            yield return ($"place {place.Name}", $"{place.Occupant?.Name}{search}, known to {Names(place.KnownTo)}");
        }
    }

    IEnumerable<(string, string)> FactsOf(Suspect who)
    {
        DeductionMatch match = mStaged.Match;
        string body = who.Body is null ? "" : ", and his body lies there";
        yield return ("is", who.IsPlaying ? "" : $"{who.DeadReason}{body}");
        IEnumerable<Suspect> thoseWhoKnow = match.Suspects.Where(reader => match.RoleFor(reader.Seat, who) == PlayerRole.DEVIL);
        yield return ("hunts, as know", who.IsDevil ? Names(thoseWhoKnow) : "");
        yield return ("can do", string.Join(' ', who.Chores.Where(chore => chore is { IsOpen: true, IsDone: false }).Select(chore => chore.Id)));
        yield return ("has done", $"{who.ChoresDone}");
        yield return ("has caught", $"{who.Kills}");
        yield return ("has mended", $"{who.Mended}");
        yield return ("has freed", $"{who.Freed}");
        yield return ("is in the maze", StateInMaze(who));
        yield return ("may ring", $"{who.CallsLeft}");
        yield return ("hears the dead", match.Hears(who.Seat, isGhost: true) ? "yes" : "");
        yield return ("votes for", match.Find(who.Vote)?.Name ?? who.Vote);
        yield return ("sees", FormattableString.Invariant($"{match.Eyes.RangeOf(who):0.##}"));
        yield return ("runs", FormattableString.Invariant($"{match.SpeedOf(who):0.##}"));
        yield return ("rests until", Ends(who.Timers, TimerType.KILL_COOLDOWN) ?? "");
        if (match is not CopsMatch prison) yield break;
        PrisonState inmate = prison.Of(who);
        yield return ("sits in", inmate.Cell + (inmate.IsOnDoor ? ", on the trapdoor" : ""));
        yield return ("can't be touched until", inmate.OutOfReachUntil == default ? "" : Since(inmate.OutOfReachUntil));
        yield return ("is free since", inmate.IsCaptured ? "" : Since(inmate.FreeSince));
    }

    string StateInMaze(Suspect who)
    {
        if (mStaged.Match.Maze is not { } maze) return "";
        if (maze.Has(who)) return "running";
        return maze.IsWatchedBy(who) ? "watching" : "";
    }

    static string Names(IEnumerable<Suspect> people) => string.Join(' ', people.Select(who => who.Name).Order(StringComparer.Ordinal));

    /// <summary>Describes when a timer ends or, if it is paused, how long it has left. Returns null if it doesn't run.</summary>
    string? Ends(ClassicTimers timers, TimerType timer)
    {
        double left = timers.Left(timer, mStaged.World.Now);
        if (left <= 0) return null;
        if (timers.IsPaused(timer)) return FormattableString.Invariant($"it goes on, for {left:0.#}");
        return Since(mStaged.World.Now + TimeSpan.FromSeconds(left));
    }

    /// <summary>Returns the seconds from the beginning of the match to this time.</summary>
    string Since(DateTimeOffset time) => FormattableString.Invariant($"{(time - mBegan).TotalSeconds:0.#}");
}
