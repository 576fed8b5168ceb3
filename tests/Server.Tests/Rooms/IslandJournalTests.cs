/*
 * Drives a scripted island match of eight named players, once per rule set, and passes each phase
 * as a named step to a journal that reads its facts from Look. The test method first builds the
 * staged match, names the players and attaches clients, then plays up to three rounds of tasks,
 * buzzer, vote and game. Helpers act through Match.Receive, as clients would, after placing a
 * player where the command needs them, or let the staged world run until a condition holds. They
 * find players by account name, so none works before the naming loop.
 */
using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;

namespace Server.Tests.Rooms;

/// <summary>
/// Compares whole matches of two squads with the recorded ones: what each step changes, and what the players receive. Players do only what the test says.
/// </summary>
public sealed class IslandJournalTests
{
    static readonly MapLayout sIsland = MapLayout.Load(GameFolders.Maps, nameof(GameMap.SQUID_ISLAND));
    /// <summary>
    /// The length of this array sets the number of players. Names are dealt out squad by squad, so
    /// reordering them moves players between squads and breaks the roles in the script.
    /// </summary>
    static readonly string[] sNames = ["Ann", "Ben", "Cat", "Dan", "Eve", "Fay", "Gus", "Hal"];

    /// <summary>
    /// The test method fills these three fields before any helper runs. xUnit creates a new
    /// instance for each set of rules, so the two matches share none of them.
    /// </summary>
    Staged<IslandMatch> mStaged = null!;
    StagedClients mClients = null!;
    Journal mJournal = null!;

    IslandMatch Match => mStaged.Match;

    /// <summary>
    /// Ann, Ben, Cat and Dan are one squad, the others the second one. Nobody crosses the glass bridge, so chance decides the last game. With the rules
    /// `island5`, each buzzer brings a crown too. So Cat decides the match with the last buzzer, and the bridge isn't played.
    /// </summary>
    [Theory]
    [InlineData("island")]
    [InlineData("island5")]
    public void Each_step_of_Playground_Island_has_the_recorded_effects(string rules)
    {
        mStaged = new(seed: 3, players: sNames.Length, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, room =>
        {
            // The room's plan has to name the rules before the match is created from the room.
            room.Change(room.Plan with { Rules = rules }, room.Settings);
            return new IslandMatch(room);
        });
        // Players stand still through long waits here. No wait can reach a limit this large.
        mStaged.World.Lobby = mStaged.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        mClients = new StagedClients(mStaged.Room);
        foreach (var (player, name) in Match.Squads.SelectMany(squad => squad.Members).ToList().Zip(sNames))
        {
            player.Seat.BecomePerson();
            player.Seat.Account = player.Seat.Account with { Name = name };
            mClients.Add(player.Seat);
        }
        // Look finds players by name and would throw for a missing one, so the journal comes after
        // the naming loop.
        mJournal = new Journal(rules, Look);
        Step("they land", () => mStaged.Until(() => Match.IsRoaming));
        // Worker and gatherer belong to the same squad, the rival to the other one. With
        // `island5`, Ann's squad gets a crown for the buzzer and one for the game, then Eve's
        // squad does the same. At two crowns each, Cat's buzzer brings the third.
        foreach (var (worker, gatherer, rival, game) in new[]
        {
            ("Ann", "Ben", "Eve", SquidGameType.TUG_OF_WAR),
            ("Eve", "Fay", "Ann", SquidGameType.HONEYCOMB),
            ("Cat", "Dan", "Hal", SquidGameType.GLASS_BRIDGE),
        })
        {
            Step($"{worker} is too quick with a little game, and then does it", () => Work(worker, Match.SquadOf(The(worker)).Tasks[0]));
            // The task comes from the worker's squad, not from the rival's own, and the worker has
            // just played it.
            Step($"{rival} tries the same one", () => Work(rival, Match.SquadOf(The(worker)).Tasks[0]));
            Step($"{gatherer} picks up one of each kind, {rival} the same", () => Gather(gatherer, rival));
            Step("the buzzer is not for them yet", () => Press(worker));
            Step($"{worker} does the rest", () =>
            {
                IslandSquad squad = Match.SquadOf(The(worker));
                // The list is copied first because Work changes the IsDone that the filter reads.
                // Afterwards each pass of the loop collects one cookie and one marble until the
                // squad is ready. If the items run out, Collect throws instead of looping forever.
                foreach (IslandTask task in squad.Tasks.Where(task => task is { IsGame: true, IsDone: false }).ToList()) Work(worker, task);
                while (!squad.IsReady) Gather(gatherer);
            });
            Step($"{rival} runs to the buzzer, and {worker} after him", () =>
            {
                Press(rival);
                Press(worker);
            });
            Step("all vote", () =>
            {
                mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_VOTING);
                foreach (string name in sNames)
                {
                    // Seven votes against one: in the first round only Ben votes for the marbles,
                    // so the tug of war wins.
                    SquidGameType vote = name == gatherer ? SquidGameType.MARBLES : game;
                    Send(name, RoomSendCommands.VOTE, new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)vote));
                }
            });
            // The buzzer may have decided the match.
            if (mStaged.Room.NextStatus == GameStatus.GAME_END) break;
            // These waits follow the order of the room's statuses. PlayGame in particular repeats
            // only while the status is IN_PROGRESS, so it has to come after that wait.
            Step("it is decided", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_VOTING_RESULTS));
            Step("they get ready", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.READY_TO_GO));
            Step("they play", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.IN_PROGRESS));
            Step($"the squad of {worker} is better", () => PlayGame(worker));
            Step("it gets its crown", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.IN_PROGRESS_RESULT));
            Step("that was it", () => mStaged.Until(() => mStaged.Room.Status != GameStatus.IN_PROGRESS_RESULT));
        }
        Step("it is over", () => mStaged.Until(() => Match.HasEnded));
        mJournal.Close();
    }

    /// <summary>Plays a mini-game twice. The first time, it is reported as solved too soon.</summary>
    void Work(string name, IslandTask task)
    {
        StandBefore(name, task.Id);
        // Both attempts send the start again, so one call takes at least 20.2 seconds of staged
        // time.
        foreach (double seconds in (double[])[0.2, 20])
        {
            Send(name, RoomSendCommands.START_TASK, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, task.Id));
            Run(seconds);
            Send(name, RoomSendCommands.COMPLETE_TASK, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, task.Id));
        }
    }

    /// <summary>Lets each of these players collect an item of each kind.</summary>
    void Gather(params string[] names)
    {
        foreach (string name in names)
            foreach (MapItemType kind in (MapItemType[])[MapItemType.COOKIE, MapItemType.MARBLE]) Collect(name, kind);
    }

    void Collect(string name, MapItemType kind)
    {
        var state = new KeyValues();
        Match.Describe(The(name).Seat, state);
        KeyValues[] items = state.GetObject(Game.SQUID_ISLAND_DATA)!.GetObjects(SquidIslandData.ITEMS)!;
        // Takes the first item of this kind that the player's own view shows as not collected. Two
        // players who gather in turn therefore get different items, and their order matters.
        KeyValues free = items.First(item => item.GetByte(MapItem.ITEM_TYPE) == (byte)kind && !item.GetBool(MapItem.COLLECTED));
        int location = free.GetInt(MapItem.LOCATION_ID);
        // The item's position comes from the map, matched by location id.
        The(name).Stand(sIsland.Items.First(item => item.LocationId == location).At, Pose.Stands);
        Send(name, RoomSendCommands.COLLECT_ITEM, new KeyValues(capacity: 1).PutInt(MapItem.LOCATION_ID, location));
    }

    void Press(string name)
    {
        StandBefore(name, TaskRoomData.kBell);
        Send(name, RoomSendCommands.EMERGENCY_MEETING, new KeyValues());
    }

    /// <summary>Puts a player in front of the object that belongs to a task.</summary>
    void StandBefore(string name, string taskId)
    {
        MapBox box = sIsland.Usables.First(usable => usable.TaskId == taskId).Box;
        // With a box.Y of 10, the player stands at 9.4, centred on the box horizontally.
        float justBelow = box.Y - 0.6f;
        The(name).Stand(new Vector2(box.Middle.X, justBelow), Pose.Stands);
    }

    /// <summary>Plays a game to its end. The winner's squad plays well, and the other one badly. On the glass bridge, neither gets anywhere.</summary>
    void PlayGame(string winner) => mStaged.RepeatUntil(() => mStaged.Room.Status != GameStatus.IN_PROGRESS, () =>
    {
        // With Eve as the winner, Eve, Fay, Gus and Hal play well. Everybody reports again on each
        // repetition.
        foreach (string name in sNames) Play(name, isGood: Match.SquadOf(The(name)) == Match.SquadOf(The(winner)));
    });

    void Play(string name, bool isGood)
    {
        if (Match.Kind == SquidGameType.TUG_OF_WAR)
        {
            // Four players on each side make 24 taps per second against 12.
            double tapsPerSecond = isGood ? 6 : 3;
            Send(name, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA, new KeyValues(capacity: 1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, tapsPerSecond));
            return;
        }
        // These reports are those of the honeycomb game. The glass bridge ignores them.
        string result = isGood ? RoomSendCommands.COMPLETE_TASK : RoomSendCommands.FAIL_TASK;
        Send(name, result, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, "sr.hc"));
    }

    void Send(string name, string command, KeyValues data) => Match.Receive(The(name).Seat, command, data);

    Contestant The(string name) => Match.Squads.SelectMany(squad => squad.Members).First(player => player.Seat.Account.Name == name);

    void Run(double seconds)
    {
        // Measured on the staged clock, not the real one. The wait ends with the first step at or
        // after this time, so it can last slightly longer than asked.
        DateTimeOffset end = mStaged.World.Now + TimeSpan.FromSeconds(seconds);
        mStaged.Until(() => mStaged.World.Now >= end);
    }

    void Step(string step, Action deed) => mJournal.Step(step, deed);

    IEnumerable<(string, string)> Look()
    {
        foreach (IslandSquad squad in Match.Squads) yield return ($"crowns of the {squad.Role}S", $"{squad.Crowns}");
        foreach (string name in sNames)
        {
            Contestant player = The(name);
            yield return ($"{name} has done", $"{Match.TasksDoneBy(player)}");
            yield return ($"{name} is", Describe(player));
        }
        // Payments are matched to players by id, and add facts only once outcomes exist.
        foreach (MatchOutcome outcome in mStaged.Accounts.Ended)
        {
            Contestant paid = Match.Squads.SelectMany(squad => squad.Members).First(player => player.Id == outcome.PlayerId);
            yield return ($"{paid.Seat.Account.Name} is paid",
                $"{outcome.Result}, alive {outcome.SecondsAlive:0} of {outcome.Seconds:0} seconds, {Journal.Describe(outcome.Statistics)}");
        }
        foreach (var fact in mClients.Facts()) yield return fact;
    }

    static string Describe(Contestant player)
    {
        // Passing is checked first, so it wins if both flags are set.
        if (player.HasPassed) return "through";
        return player.HasFailed ? "out of this game" : "in";
    }
}
