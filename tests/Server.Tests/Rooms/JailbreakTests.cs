/*
 * Plays staged prison matches to check captures and releases, crimes and the main gate, alarms,
 * the maze, and who wins in the end. In the code, the cops are the Devils and the robbers are the
 * Pumbles. Begin steps a match until it runs, and tests that must change a seat or a setting
 * earlier build the Staged themselves. A test then places figures, often writes state such as Cell
 * or OutOfReachUntil directly, and either calls the match or lets steps pass. Bots act on their
 * own during steps, so a figure that has to stay somewhere is put back each time. One test uses
 * rooms with scripted players instead and has to hand its changes to their thread.
 */
using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Prison;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

public class JailbreakTests
{
    /// <summary>
    /// Steps the new match until it is running, because captures and crimes are tested in a running
    /// match. The seed fixes the random choices, so tests that need a certain course of events,
    /// such as a maze race, pass a seed that leads there.
    /// </summary>
    static Staged<CopsMatch> Begin(int seed, string? pet = null)
    {
        var staged = new Staged<CopsMatch>(seed, players: 8, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room), pet);
        return staged.Until(() => staged.Match.IsRunning);
    }

    /// <summary>Turns a bot into a player who has played this many matches. Cops go easy on those who have played fewer than three.</summary>
    static void MakePlayer(Suspect who, int matches)
    {
        who.Seat.IsBot = false;
        // The whole dictionary is replaced, so the account has no other statistics afterwards.
        who.Seat.Account = who.Seat.Account with { Statistics = new Dictionary<string, int> { [Matches.PlayedOf(GameMode.COPS_N_ROBBERS)] = matches } };
    }

    [Fact]
    public void Cops_lock_up_robbers_by_touch_and_friends_free_them()
    {
        // Only the match is kept, so no step runs in this test. Figures stay where they are put,
        // and pauses end only when the test clears them.
        CopsMatch match = Begin(seed: 1).Match;
        Suspect cop = match.Devils.First(), robber = match.Pumbles.First(), friend = match.Pumbles.Last();
        Vector2 yard = match.Map.Spawns["mCentreObject"][0];
        Staged<CopsMatch>.Put(cop, yard);
        Staged<CopsMatch>.Put(robber, yard + new Vector2(3, 0));
        // At a distance of 3 the touch fails, and at 1 it succeeds below. The refusals in between
        // use the near position, so they come from the roles and from the robber being free, not
        // from the distance.
        Assert.False(match.Capture(cop, robber));
        Staged<CopsMatch>.Put(robber, yard + new Vector2(1, 0));
        Assert.False(match.Capture(robber, cop));
        Assert.False(match.Release(friend, robber));
        Assert.True(match.Capture(cop, robber));
        // Two rules forbid this second capture: the robber is already a prisoner, and the cop has
        // to pause. The count of 1 below shows that refused captures add nothing.
        Assert.False(match.Capture(cop, robber));
        Assert.Equal(1, cop.Kills);
        var state = new KeyValues();
        match.Describe(reader: cop.Seat, seat: cop.Seat, state);
        // This value also tells clients that a cop has to pause after the capture.
        Assert.True(state.GetBool(Player.IS_INVINCIBLE));

        // A prisoner can't commit a crime, not even when standing right at its place.
        Vector2 caughtAt = robber.Place;
        Chore crime = robber.Chores.First(chore => chore.IsOpen);
        // The robber stands in the middle of the crime's box, so the refusal can't be due to the
        // distance.
        Staged<CopsMatch>.Put(robber, match.Tasks.PlacesOf(crime.Id).First().Box.Middle);
        Assert.False(match.Tasks.Begin(robber, crime));
        Staged<CopsMatch>.Put(robber, caughtAt);

        // For some seconds, prisoners can't be freed, even if they have already arrived in the cell.
        Staged<CopsMatch>.Put(friend, robber.Place);
        // This makes the capture look long past. The friend is close too, so OutOfReachUntil is
        // what still forbids the release, and clearing it is what lets the later one succeed.
        match.Of(robber).CapturedAt = default;
        Assert.False(match.Release(friend, robber));
        // After those seconds, a prisoner can be freed, but only by another robber.
        match.Of(robber).OutOfReachUntil = match.Of(cop).OutOfReachUntil = default;
        Assert.False(match.Release(robber, robber));
        Assert.False(match.Release(cop, robber));
        // The time in the cell doesn't count as idle.
        robber.Seat.LastSign = default;
        // LastSign was just set to the earliest possible time. Release has to set it to the
        // present, or the freed player would look idle for the whole time in the cell.
        Assert.True(match.Release(friend, robber));
        Assert.Equal(match.Now, robber.Seat.LastSign);

        // A freed robber can't be caught again at once, but some time later.
        Suspect other = match.Devils.Last();
        // With the other cop's own pause cleared, the next refusal can only come from the
        // protection that Release has just given the robber. Clearing that as well lets the same
        // capture succeed.
        match.Of(other).OutOfReachUntil = default;
        Staged<CopsMatch>.Put(other, robber.Place);
        Assert.False(match.Capture(other, robber));
        match.Of(robber).OutOfReachUntil = default;
        Assert.True(match.Capture(other, robber));
    }

    /// <summary>The gate closes behind the prisoner. A prisoner in the doorway is moved, because the gate would close over them.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(9.6f, false)]
    public void A_robber_caught_in_the_holding_cell_stays_in_place_except_in_the_doorway(float y, bool stays)
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First(), robber = match.Pumbles.First();
        // Both rows use the same x, and only y decides: at 5 the robber is inside the cell, at 9.6
        // in the doorway.
        Vector2 place = new(24, y);
        Staged<CopsMatch>.Put(cop, place);
        Staged<CopsMatch>.Put(robber, place);
        Assert.True(match.Capture(cop, robber));
        DateTimeOffset since = staged.World.Now;
        // Any move of the prisoner happens while the cloud hides it, so the place is compared only
        // after the cloud has gone, with 0.1 seconds to spare.
        staged.Until(() => (staged.World.Now - since).TotalSeconds > match.Rules.Catch.Cloud + 0.1);
        // The tolerance of 1.5 leaves room for small steps within the cell. A move out of the
        // doorway has to be longer than that, but must still end in the holding cell.
        Assert.Equal(stays, Vector2.Distance(place, robber.Place) < 1.5f);
        Assert.True(match.Map.IsInHoldingCell(robber.Place));
    }

    [Fact]
    public void No_robber_can_walk_through_a_closed_cell_door()
    {
        // The places are noted as soon as the match runs. The check comes at 3.4 seconds, just
        // before the last door opens, and allows no movement at all, so a bot that pushes even
        // slightly into a door fails it.
        Staged<CopsMatch> staged = Begin(seed: 1);
        Dictionary<Suspect, Vector2> places = staged.Match.Pumbles.ToDictionary(robber => robber, robber => robber.Place);
        // The last door opens 3.6 seconds after the start.
        DateTimeOffset since = staged.World.Now;
        staged.Until(() => (staged.World.Now - since).TotalSeconds > 3.4);
        Assert.All(places, before => Assert.Equal(before.Value, before.Key.Place));
    }

    /// <summary>On the cop's screen, a running robber is a little behind the real position.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(12, false)]
    public void A_running_robber_can_be_caught_where_the_cops_client_shows_the_figure(int stepsAgo, bool isCaught)
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First(), robber = match.Pumbles.First();
        Vector2 yard = match.Map.Spawns["mCentreObject"][0];
        Staged<CopsMatch>.Put(robber, yard);
        // Each round steps first and then moves the robber 3 away, so the first step still sees
        // the robber in the yard. With 1 step, that sight is fresh. With 12, it is followed by 11
        // steps at the new place and is too old to count.
        for (int steps = 0; steps < stepsAgo; steps++)
        {
            staged.Step();
            Staged<CopsMatch>.Put(robber, yard + new Vector2(3, 0));
        }
        // The cop is put where the robber used to be, 3 away from the real position. That is too
        // far for a touch, so a capture can only come from the remembered position.
        Staged<CopsMatch>.Put(cop, yard);
        Assert.Equal(isCaught, match.Capture(cop, robber));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Faster_cops_can_catch_a_robber_from_farther_away(float speed, bool isCaught)
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        // The speed changes while the match is running, so Capture has to take it into account
        // when it is called. The distance of 2.1 is out of reach at speed 1 and within reach at
        // speed 2.
        staged.Room.Settings.PlayerSpeed = speed;
        Suspect cop = staged.Match.Devils.First(), robber = staged.Match.Pumbles.First();
        Vector2 yard = staged.Match.Map.Spawns["mCentreObject"][0];
        Staged<CopsMatch>.Put(cop, yard);
        Staged<CopsMatch>.Put(robber, yard + new Vector2(2.1f, 0));
        Assert.Equal(isCaught, staged.Match.Capture(cop, robber));
    }

    [Fact]
    public void A_bot_catches_a_robber_in_the_gap_behind_the_kitchen_counter()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect robber = match.Pumbles.First();
        Vector2 gap = new(4.5f, -42.45f);
        // Unlike Put, Lead also lets a bot plan anew from its new place.
        match.Lead(match.Devils.First(), new Vector2(4.5f, -40));
        // The robber is led back into the gap before each step, since the bot would otherwise walk
        // off. The cop is led only once and has to find the way alone. The limit of 400 steps
        // turns a cop who gets stuck into a failed test instead of an endless loop.
        for (int steps = 0; steps < 400 && !match.Of(robber).IsCaptured; steps++)
        {
            match.Lead(robber, gap);
            staged.Step();
        }
        Assert.True(match.Of(robber).IsCaptured);
    }

    [Fact]
    public void A_cops_pet_skips_the_pause_after_a_capture_and_a_captured_robbers_pet_works_on()
    {
        const string kShieldAndTasks = "IGP-008";
        CopsMatch match = Begin(seed: 1, pet: kShieldAndTasks).Match;
        Suspect cop = match.Devils.First();
        List<Suspect> robbers = [.. match.Pumbles.Take(3)];
        // All four stand on the same spot, so distance can't be the reason for a refused capture.
        foreach (Suspect who in robbers.Append(cop)) Staged<CopsMatch>.Put(who, match.Map.Spawns["mCentreObject"][0]);
        Chore task = robbers[0].Chores.First(chore => chore is { IsOpen: true, IsDone: false });
        // The pet takes over a task that is open and not yet done, and the start time is set by
        // hand. If the capture cancelled the work, Started would be null at the check below.
        Assert.True(match.Pets.TakeOver(robbers[0], task));
        task.Started = match.Now;

        Assert.True(match.Capture(cop, robbers[0]));
        Assert.False(match.Capture(cop, robbers[1]));
        // The pet only prevents new pauses. It doesn't end one that has already begun.
        match.Of(cop).OutOfReachUntil = default;
        // Help switches the protection on. Two captures in a row then succeed, which shows that
        // the first of them started no new pause.
        match.Pets.Help(cop);
        Assert.True(match.Capture(cop, robbers[1]));
        Assert.True(match.Capture(cop, robbers[2]));
        Assert.NotNull(task.Started);
        match.Pets.Help(robbers[0]);
        // A prisoner needs no protection.
        Assert.False(match.Pets.IsActive(robbers[0]));
    }

    [Theory]
    [InlineData(1.1f, true)]
    [InlineData(3, false)]
    public void A_crime_counts_once_even_if_the_robber_is_a_step_too_far_away(float beyond, bool isDone)
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        PlayerTasks tasks = staged.Match.Tasks;
        Suspect robber = staged.Match.Pumbles.First();
        Chore crime = robber.Chores.First(chore => chore.IsOpen);
        // The distance is built up from the middle of the box: half its width, then the usual
        // reach, then the extra part. An extra 1.1 is tolerated, and 3 is not.
        MapBox box = tasks.PlacesOf(crime.Id).First().Box;
        // The reach is measured from the middle of the figure, not from its feet.
        Vector2 place = box.Middle + new Vector2(box.Width / 2 + staged.Match.Rules.Reach.Use + beyond, 0) - Feet.ToMiddle;
        Report(RoomSendCommands.START_TASK);
        DateTimeOffset since = staged.World.Now;
        // Completion is reported only after the minimum duration has passed, so that a refusal is
        // due to the distance and not to the haste.
        staged.Until(() => (staged.World.Now - since).TotalSeconds > crime.MinSeconds);
        Report(RoomSendCommands.COMPLETE_TASK);
        // The repeated report must change nothing: ChoresDone stays at 1, or at 0 if the robber
        // was too far away.
        Report(RoomSendCommands.COMPLETE_TASK);
        Assert.Equal(isDone, crime.IsDone);
        Assert.Equal(isDone ? 1 : 0, robber.ChoresDone);

        void Report(string command)
        {
            // The robber is a bot and walks about while time passes, so it is put back before each
            // report.
            Staged<CopsMatch>.Put(robber, place);
            tasks.Receive(robber, command, new KeyValues().PutUtf(RequestKeys.TASK_ID, crime.Id));
        }
    }

    [Fact]
    public void A_crime_reported_just_after_the_capture_does_not_count_and_raises_no_doubt()
    {
        CopsMatch match = Begin(seed: 1).Match;
        Suspect cop = match.Devils.First(), robber = match.Pumbles.First();
        Chore crime = robber.Chores.First(chore => chore.IsOpen);
        // Both stand at the crime's place. That puts the robber within the cop's reach, and it
        // leaves the capture as the reason why the report doesn't count.
        foreach (Suspect who in new[] { robber, cop }) Staged<CopsMatch>.Put(who, match.Tasks.PlacesOf(crime.Id).First().Box.Middle);
        List<string> doubts = [];
        // Collects what the world reports as unbelievable. A client may send its report before it
        // learns of the capture, so the late message must be ignored without a complaint.
        match.Room.World.Disbelieved = doubts.Add;
        Assert.True(match.Capture(cop, robber));
        match.Tasks.Receive(robber, RoomSendCommands.COMPLETE_TASK, new KeyValues().PutUtf(RequestKeys.TASK_ID, crime.Id));
        Assert.False(crime.IsDone);
        Assert.Empty(doubts);
    }

    /// <summary>Also checks that clients receive the number of crimes while the task bar is hidden, since they open the gate by it.</summary>
    [Fact]
    public void The_main_gate_opens_after_the_required_number_of_crimes_and_only_for_free_robbers()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        staged.Room.Settings.TaskBarUpdate = TaskbarUpdate.NEVER;
        MapGate gate = match.Map.Gates.First(gate => gate.IsMain);
        // Opens is a share of all crimes, rounded up to whole ones. For example, a share of 0.5 of
        // 25 crimes would need 13. The test checks one crime below this number and then exactly
        // this number.
        int needed = (int)MathF.Ceiling(gate.Opens!.Value * match.Tasks.All);
        Suspect free = match.Pumbles.First(), caught = match.Pumbles.Last(), cop = match.Devils.First();
        // A cell is enough to make the robber a prisoner here, without a cop, a pause or a cloud.
        match.Of(caught).Cell = "C1";

        CommitCrimes(needed - 1);
        Assert.Equal((false, false, false), (Enters(free), Enters(caught), Enters(cop)));
        CommitCrimes(needed);
        Assert.Equal((true, false, false), (Enters(free), Enters(caught), Enters(cop)));

        // The total counts from the start of the match, not from the last call, so the second call
        // adds a single crime. Each round picks a robber who still has an open crime, since one
        // robber alone may not have enough.
        void CommitCrimes(int total)
        {
            while (match.Tasks.Done < total)
            {
                Suspect robber = match.Pumbles.First(r => r.Chores.Exists(c => c is { IsOpen: true, IsDone: false }));
                match.Tasks.Complete(robber, robber.Chores.First(c => c is { IsOpen: true, IsDone: false }));
            }
            KeyValues state = match.Tasks.WithBar(new KeyValues(capacity: 2));
            Assert.Equal((total, match.Tasks.All), (state.GetInt(Game.COMPLETED_TASKS), state.GetInt(Game.TOTAL_TASKS)));
        }

        // Whether a player who stands in front of the gate may step into it.
        bool Enters(Suspect who)
        {
            Vector2 doorway = gate.High!.Value.Middle;
            // Each attempt starts one unit in front of the doorway, so an earlier attempt that
            // succeeded doesn't affect the next one.
            Staged<CopsMatch>.Put(who, doorway + new Vector2(0, 1));
            return match.ReceiveMove(who.Seat, new Position(doorway.X, doorway.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle));
        }
    }

    [Fact]
    public async Task A_crime_sets_off_the_alarm_for_the_cops_alone()
    {
        CopsMatch? match = null;
        // The rooms create the match themselves, so CreateMatch keeps a reference to it for the
        // test. It can be read only after Gather has been awaited.
        await using var rooms = new TestRooms(speed: 10, prepare: world => world.Modes[GameMode.COPS_N_ROBBERS] = ModeEntry.Classic("cops", CreateMatch));
        ScriptedPlayer[] players = await ClassicScripts.Gather(rooms, GameMode.COPS_N_ROBBERS, "Ann", "Bob", "Cat", "Dan");
        Suspect thief = match!.Pumbles.First();
        Chore crime = thief.Chores.First(chore => chore.IsOpen);
        // A running match may only be changed on the thread of the rooms.
        match.Room.Later.After(seconds: 0, () =>
        {
            Staged<CopsMatch>.Put(thief, match.Tasks.PlacesOf(crime.Id).First().Box.Middle);
            // It has been quiet for so long that the cops hear the alarm wherever they are.
            foreach (Suspect cop in match.Devils) match.Of(cop).HeardAt = default;
            match.Tasks.Begin(thief, crime);
            // The completion comes half a second after the alarm is due, so that the crime is
            // still going on when the cops are alerted.
            match.Room.Later.After(match.Rules.Catch.AlarmAfter + 0.5, () => match.Tasks.Complete(thief, crime));
        });
        // Everybody sees the bar move, so this wait works for all four players, including the
        // robber who must not receive the alerting message.
        await Task.WhenAll(players.Select(p => p.Until(() => p.Classic!.CompletedTaskCount == 1, "seeing the bar move")));
        // The message that alerts the cops is also the one that tells the thief that the crime is done.
        foreach (ScriptedPlayer player in players)
        {
            bool isCopOrThief = ClassicScripts.Me(player).IsDevil || ClassicScripts.Me(player).Id == thief.Id;
            Assert.Equal(isCopOrThief, player.Heard.Contains(RoomHandleCommands.TASK_COMPLETED));
        }

        CopsMatch CreateMatch(ClassicRoom room)
        {
            match = new CopsMatch(room);
            return match;
        }
    }

    /// <summary>Bots can't get so close to a wall, but players must not be safe there.</summary>
    [Fact]
    public void A_cop_also_catches_a_robber_who_stands_against_a_wall()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect robber = match.Pumbles.First();
        // Three matches are the least that end the cops' leniency. With fewer, the cop might hold
        // back, and the test would say nothing about the wall.
        MakePlayer(robber, matches: 3);
        Vector2 wall = match.Map.MazeDoor!.Hold.Middle + new Vector2(-9.25f, 3.5f);
        match.Lead(match.Devils.First(), wall + new Vector2(4, 0.8f));
        for (int steps = 0; steps < 100 && !match.Of(robber).IsCaptured; steps++)
        {
            // Put holds the robber at the wall before each step, while the cop is led near only
            // once and then acts alone.
            Staged<CopsMatch>.Put(robber, wall);
            staged.Step();
        }
        Assert.True(match.Of(robber).IsCaptured);
    }

    /// <summary>An arrow leads the other robbers to the last one with open crimes. Cops don't get this help.</summary>
    [Fact]
    public void Robbers_who_are_done_learn_where_the_last_one_with_open_crimes_is()
    {
        CopsMatch match = Begin(seed: 1).Match;
        Suspect finished = match.Pumbles.First(), last = match.Pumbles.Last(), cop = match.Devils.First();
        MakePlayer(finished, matches: 3);
        MakePlayer(cop, matches: 3);
        Vector2 yard = match.Map.Spawns["mCentreObject"][0];
        Staged<CopsMatch>.Put(last, yard);
        // The offset of 20 in both directions puts them about 28 away from the last robber, so
        // that they don't simply see the figure. What changes between the two checks is only which
        // crimes are done.
        foreach (Suspect far in (Suspect[])[finished, cop]) Staged<CopsMatch>.Put(far, yard + new Vector2(20, -20));
        AssertLastIsHidden(fromRobber: true, fromCop: true);
        foreach (Suspect robber in match.Pumbles.Where(robber => robber != last)) robber.Chores.ForEach(chore => chore.IsDone = true);
        AssertLastIsHidden(fromRobber: false, fromCop: true);

        void AssertLastIsHidden(bool fromRobber, bool fromCop)
        {
            // The filter answers from what LookRound has worked out, so it has to run again after
            // the crimes change.
            match.LookRound();
            Assert.Equal(fromRobber, match.PositionFilter.Hides(finished.Seat, last.Seat));
            Assert.Equal(fromCop, match.PositionFilter.Hides(cop.Seat, last.Seat));
        }
    }

    /// <summary>If cops heard of every crime, they would run through the whole prison and find nobody.</summary>
    [Fact]
    public void A_cop_is_alerted_to_near_crimes_and_after_a_long_silence_also_to_distant_ones()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect thief = match.Pumbles.First(), near = match.Devils.First(), far = match.Devils.Last();
        CopsRules.CatchRules rules = match.Rules.Catch;
        // The four cases separate the two limits. At half the pause, even distance 0 is no help.
        // After 1.1 pauses, a cop at the usual reach is alerted, but not one at 1.5 times the
        // reach. After 2 pauses, that distance is bridged too.
        Assert.False(IsAlerted(near, silence: 0.5, distance: 0));
        Assert.True(IsAlerted(near, silence: 1.1, distance: 1));
        Assert.False(IsAlerted(far, silence: 1.1, distance: 1.5f));
        Assert.True(IsAlerted(far, silence: 2, distance: 1.5f));

        // The silence is given as a share of the usual pause between two alarms, the distance as a share of the usual reach of an alarm.
        bool IsAlerted(Suspect cop, double silence, float distance)
        {
            Chore crime = thief.Chores[0];
            crime.Started = match.Now;
            // Each call sets its own silence, so the result doesn't depend on the calls before it.
            match.Of(cop).HeardAt = match.Now - TimeSpan.FromSeconds(rules.AlarmRests * silence);
            DateTimeOffset before = match.Of(cop).HeardAt;
            match.OnTaskBegun(thief, crime);
            DateTimeOffset until = match.Now + TimeSpan.FromSeconds(rules.AlarmAfter + 0.2);
            // The alarm comes only some time after the crime has begun, so the cop is held at the
            // chosen distance until 0.2 seconds after that moment. HeardAt moves forward only if
            // the alarm reached the cop.
            staged.RepeatUntil(() => match.Now > until, () => Staged<CopsMatch>.Put(cop, thief.Place + new Vector2(rules.AlarmReach * distance, 0)));
            return match.Of(cop).HeardAt > before;
        }
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void Cops_give_a_new_player_some_time_before_they_chase_them(int played, bool isCaught)
    {
        // Begin can't be used here, because the bot has to become a player before the match starts
        // to run.
        var staged = new Staged<CopsMatch>(seed: 1, players: 8, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        MakePlayer(player, played);
        staged.Until(() => match.IsRunning);
        DateTimeOffset began = match.Now;
        staged.RepeatUntil(() => (match.Now - began).TotalSeconds > 20, StayBesideCop);
        Assert.Equal(isCaught, match.Of(player).IsCaptured);

        void StayBesideCop()
        {
            // The player is kept within a cop's reach for 20 seconds, so only leniency can prevent
            // a capture. Once caught, the player is no longer moved, or they would be pulled out
            // of the cell.
            if (!match.Of(player).IsCaptured) Staged<CopsMatch>.Put(player, match.Devils.First().Place + new Vector2(1, 0));
        }
    }

    [Fact]
    public void The_first_prisoner_to_finish_the_maze_is_freed()
    {
        Staged<CopsMatch> staged = Begin(seed: 3);
        CopsMatch match = staged.Match;
        // The race has to be on before anybody can finish it. Seed 3 leads to a match in which a
        // maze race takes place.
        staged.Until(() => match.Maze.HasStarted);
        Suspect racer = match.Suspects.First(match.Maze.Has);
        // A player who isn't at the finish can't have finished.
        match.Maze.Finish(racer);
        Assert.Equal("", match.Maze.DecidedFor);
        Staged<CopsMatch>.Put(racer, match.Maze.Layout!.Finish.Middle);
        match.Maze.Finish(racer);
        Assert.Equal(racer.Id, match.Maze.DecidedFor);
        // The winner is freed only after the result has been shown.
        Assert.True(match.Of(racer).IsCaptured);
        // The result stays on show while the maze is still running, so the cell opens only when
        // that phase is over.
        staged.Until(() => !match.Maze.IsRunning);
        Assert.False(match.Of(racer).IsCaptured);
    }

    [Fact]
    public void A_human_can_outrun_bots_in_the_maze()
    {
        Staged<CopsMatch> staged = Begin(seed: 3);
        CopsMatch match = staged.Match;
        staged.Until(() => match.Maze.HasStarted);
        Suspect racer = match.Suspects.First(match.Maze.Has);
        double fastest = 0;
        while (match.Maze.HasStarted)
        {
            Vector2 before = racer.Place;
            staged.Step();
            // The step that ends the race isn't counted.
            if (!match.Maze.HasStarted) break;
            double speed = Vector2.Distance(before, racer.Place) / RoomLoop.Step.TotalSeconds;
            // The highest speed counts, because steps in which the bot turns or waits would pull
            // an average down.
            fastest = Math.Max(fastest, speed);
        }
        // The upper limit leaves a human at full speed a clear lead. The lower one makes sure that
        // the bot really runs, since a bot that stands still would pass the upper limit too.
        Assert.InRange(fastest / match.SpeedOf(racer), 0.5, 0.85);
    }

    [Fact]
    public void The_robbers_lose_when_all_are_caught_even_if_one_then_steps_onto_the_trapdoor()
    {
        Staged<CopsMatch> staged = Begin(seed: 5);
        CopsMatch match = staged.Match;
        staged.Until(() => match.Maze.Status == MazeStatus.AVAILABLE);
        // All robbers are free, and nothing protects them.
        foreach (Suspect robber in match.Pumbles)
        {
            match.Of(robber).Cell = "";
            match.Of(robber).OutOfReachUntil = default;
            robber.Timers.Clear();
        }
        foreach (Suspect robber in match.Pumbles.ToList())
        {
            Suspect cop = match.Devils.First();
            // One cop makes all the captures, so the pause from the last one has to be cleared
            // each time. The match must still be open before each capture, including the final
            // one.
            match.Of(cop).OutOfReachUntil = default;
            Staged<CopsMatch>.Put(cop, robber.Place);
            Assert.False(match.HasEnded);
            Assert.True(match.Capture(cop, robber));
        }
        // The robber steps onto the trapdoor only after the last capture. The wait below covers
        // the cop's pause and one more second, so a late decision for the robbers would show up.
        match.Of(match.Pumbles.First()).IsOnDoor = true;
        DateTimeOffset caught = staged.World.Now;
        staged.Until(() => match.HasEnded || (staged.World.Now - caught).TotalSeconds > match.Rules.Catch.CopPause + 1);
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
    }

    [Fact]
    public void All_caught_robbers_lose_even_if_the_one_with_open_crimes_leaves()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        Suspect idler = match.Pumbles.First();
        foreach (Suspect robber in match.Pumbles)
        {
            match.Of(robber).Cell = "C1";
            // Only the idler has crimes left. Once this player is gone, all remaining crimes are
            // done and all remaining robbers are in cells, so both sides could claim the victory.
            // It has to go to the cops.
            foreach (Chore crime in robber.Chores) crime.IsDone = robber != idler;
        }
        staged.Room.Remove(idler.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
    }

    [Fact]
    public void A_victory_with_a_robber_still_in_a_cell_is_not_called_flawless()
    {
        CopsMatch match = Begin(seed: 1).Match;
        foreach (Chore crime in match.Pumbles.SelectMany(robber => robber.Chores)) crime.IsDone = true;
        match.Of(match.Pumbles.First()).Cell = "C1";
        // The crimes and the cell were set directly, so the test asks for the decision itself.
        match.CheckEnd();
        var state = new KeyValues();
        match.Describe(match.Pumbles.First().Seat, state);
        Assert.Equal((PlayerRole.PUMBLE, GameHighlight.PUMBLE_EASY), (match.Winner, (GameHighlight)state.GetByte(Game.HIGHLIGHT)));
    }

    [Fact]
    public void Without_crimes_the_robbers_win_by_not_being_caught()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        foreach (Suspect suspect in match.Suspects) suspect.Chores.Clear();
        // Cops who have to pause until the end capture nobody.
        foreach (Suspect cop in match.Devils) match.Of(cop).OutOfReachUntil = DateTimeOffset.MaxValue;
        // Nobody can be captured, so the cops have no way to win before the time is up. Only the
        // winner is checked, not the moment at which the match ends.
        staged.Until(() => match.HasEnded);
        Assert.Equal(PlayerRole.PUMBLE, match.Winner);
    }

    /// <summary>
    /// Usually each robber has 3 short crimes and a long one, and there are 330 seconds. The time grows with the number of steps, of which a long crime has
    /// several. Without crimes, there is the usual time.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 330)]
    [InlineData(2, 0, 126)]
    [InlineData(8, 4, 1069)]
    [InlineData(0, 0, 330)]
    public void The_lockdown_comes_later_the_more_crimes_the_host_asks_for(int shortOnes, int longOnes, int seconds)
    {
        // The settings are changed before the match is constructed, so that it can take them into
        // account from the start.
        var staged = new Staged<CopsMatch>(seed: 1, players: 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room =>
        {
            room.Settings.ShortTasks = shortOnes;
            room.Settings.LongTasks = longOnes;
            return new CopsMatch(room);
        });
        staged.Until(() => staged.Match.IsRunning);
        // The rows fit fixed amounts per crime: 126 / 2 = 63 for a short one and 330 - 3 * 63 =
        // 141 for a long one, so 8 * 63 + 4 * 141 = 1068, close to 1069. The tolerance of a second
        // covers rounding and the first steps.
        Assert.Equal(seconds, staged.Room.Timers.Left(TimerType.GAME_END_TIMER, staged.World.Now), 1.0);
    }

    [Fact]
    public void The_robbers_lose_when_the_last_one_in_the_maze_leaves_while_the_others_are_in_cells()
    {
        Staged<CopsMatch> staged = Begin(seed: 3);
        CopsMatch match = staged.Match;
        staged.Until(() => match.Maze.HasStarted);
        List<Suspect> racers = [.. match.Pumbles.Where(match.Maze.Has)];
        foreach (Suspect robber in match.Pumbles.Except(racers).ToList()) match.Of(robber).Cell = "C1";
        // Without robbers outside the maze, the test would not cover the case in its name.
        Assert.NotEmpty(match.Pumbles.Except(racers));
        // Racers can still win their freedom, so the match must go on although all the others are
        // in cells. When the last racer leaves, the removal alone has to end it.
        match.CheckEnd();
        Assert.False(match.HasEnded);
        foreach (Suspect racer in racers) staged.Room.Remove(racer.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
    }

    [Fact]
    public void Robbers_who_all_leave_have_not_won_by_the_crimes_that_they_committed()
    {
        Staged<CopsMatch> staged = Begin(seed: 1);
        CopsMatch match = staged.Match;
        match.Pumbles.First().Chores[0].IsDone = true;
        // The robber who has committed a crime leaves last.
        foreach (Suspect robber in match.Pumbles.Reverse().ToList()) staged.Room.Remove(robber.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void An_idle_player_is_evicted_from_a_match(bool isAwake, bool isSentHome)
    {
        var staged = new Staged<CopsMatch>(seed: 1, players: 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        // The seat is handed to a person before the match starts. The two rows differ only in
        // whether that person is awake.
        ClassicSeat cop = staged.Person(staged.Match.Devils.First().Seat, isAwake);
        staged.Until(() => staged.Match.IsRunning);
        // Waits 5 seconds longer than the idle limit, so that an eviction has time to happen. The
        // awake player must still have the seat by then.
        DateTimeOffset end = staged.World.Now + TimeSpan.FromSeconds(staged.World.Lobby.Idle.OutAfter + 5);
        staged.Until(() => staged.World.Now > end || staged.Match.HasEnded);
        Assert.Equal(isSentHome, !staged.Room.Seats.Contains(cop));
    }
}
