/*
 * Plays Murder Mystery matches of eight bots who all wear the same pet, and checks the pet's
 * shield, speed, sight and tasks. Begin builds the match on a manual clock and returns it once it
 * is running. The tests then send requests through match.Receive, as a client would, and read the
 * state of the match. Pass moves the clock and steps the room, so bots walk and act; time.Jump
 * alone moves only the clock and leaves everybody in place. For a pet's task, the owner's custom
 * data must say that the pet is sent before the task is started.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Tests that pets help their owners as much as the rules say, whatever a client claims.</summary>
public class PetPowerTests
{
    /// <summary>The shield of this pet lasts 6 seconds. The pet does two tasks in a match, each in 8 seconds. Its owner sees farther.</summary>
    const string kShieldAndTasks = "IGP-008";

    /// <summary>This pet makes its owner 5 % faster for 5 seconds.</summary>
    const string kSpeed = "IGP-001";
    /// <summary>
    /// The control case: the same request is sent, but the speed must stay as it was, hence the
    /// factor 1.
    /// </summary>
    const string kNone = "IGP-000";

    [Fact]
    public void A_pets_shield_protects_for_its_own_time_and_then_needs_a_cooldown()
    {
        var (match, time) = Begin(kShieldAndTasks);
        Suspect devil = match.Devils.First(), victim = match.Pumbles.First();
        // Devil and victim share a position, so distance can't be what prevents the kill.
        devil.Seat.MoveTo(victim.Seat.Position);
        devil.Timers.Clear(); // no cooldown before the first kill
        // Shows that the kill was possible before the shield, so the refusal below comes from the
        // pet.
        Assert.True(match.CanKill(devil, victim));
        UsePower(match, victim);
        Assert.False(match.Kill(devil, victim));
        // Half a second more than the shield's 6 seconds, though the request claimed 999.
        Pass(time, match, 6.5);
        // The bots walked while time passed, so the devil has to be brought back to the victim.
        devil.Seat.MoveTo(victim.Seat.Position);
        Assert.True(match.CanKill(devil, victim));
        // The request claims a cooldown of 0. This second use must still have no effect, because
        // the pet has to rest.
        UsePower(match, victim);
        Assert.True(match.CanKill(devil, victim));
    }

    [Fact]
    public void A_pet_that_helps_a_devil_does_not_reveal_the_devil_to_others()
    {
        var (match, _) = Begin(kShieldAndTasks);
        Suspect devil = match.Devils.First();
        // Those who may know are exactly the devils. The sequences are compared in order, so
        // Devils must follow the order of Suspects.
        Assert.Equal(match.Devils, match.Suspects.Where(reader => match.Pets.MayKnow(reader.Seat, devil)));
    }

    [Theory]
    [InlineData(kSpeed, 1.05f)]
    [InlineData(kNone, 1)]
    public void A_speed_pet_makes_its_owner_faster_by_its_factor_for_a_limited_time(string pet, float factor)
    {
        var (match, time) = Begin(pet);
        Suspect runner = match.Pumbles.First();
        float speed = match.SpeedOf(runner);
        UsePower(match, runner);
        // The speed before the use is the base, so the test needs no absolute speed. The tolerance
        // allows for rounding of floats.
        Assert.Equal(speed * factor, match.SpeedOf(runner), 0.001f);
        Pass(time, match, 5.5);
        // Compared exactly: after 5.5 seconds nothing of the 5-second boost may remain.
        Assert.Equal(speed, match.SpeedOf(runner));
    }

    [Fact]
    public void A_pet_that_extends_the_sight_also_works_in_the_dark()
    {
        var (match, _) = Begin(kShieldAndTasks);
        match.Eyes.RangeInDark = 2.5f;
        Assert.True(match.Eyes.RangeOf(match.Pumbles.First()) > 2.5f);
    }

    [Fact]
    public void A_pet_starts_a_task_only_near_its_owner_needs_time_and_does_two_tasks_a_match()
    {
        var (match, time) = Begin(kShieldAndTasks);
        Suspect owner = match.Pumbles.First();
        ReportPetAsSent(owner);
        Chore first = FarTask(match, owner);
        // The owner is still far from the task, so this start must be refused even though the pet
        // is reported as sent.
        Send(match, owner, RoomSendCommands.START_TASK, first);
        Assert.Null(first.Started);
        SendPet(match, owner, first);
        Send(match, owner, RoomSendCommands.COMPLETE_TASK, first);
        Assert.False(first.IsDone); // the pet has had no time to do it, and is free again

        // Each round gives the pet its full 8 seconds, so only the limit of two tasks can make the
        // third fail. The attempt above that was completed too early doesn't use up one of the
        // two.
        foreach (bool isDone in new[] { true, true, false })
        {
            Chore task = FarTask(match, owner);
            SendPet(match, owner, task);
            time.Jump(TimeSpan.FromSeconds(8)); // the room makes no step, so nobody moves
            Send(match, owner, RoomSendCommands.COMPLETE_TASK, task);
            Assert.Equal(isDone, task.IsDone);
        }
    }

    [Fact]
    public void A_pets_task_counts_even_if_its_start_was_reported_late()
    {
        var (match, time) = Begin(kShieldAndTasks);
        Suspect owner = match.Pumbles.First();
        ReportPetAsSent(owner);
        var visitor = new Visitor(new Protocol.Link(Stream.Null, Protocol.LinkLimits.FromClient));
        owner.Seat.Visitor = visitor;
        // The connection delivers nothing for 8 seconds, so it may have delayed the start of the task.
        visitor.Gaps.MessageReceived(match.Now);
        time.Jump(TimeSpan.FromSeconds(8));
        // The second message ends a gap of 8 seconds, measured from the first.
        visitor.Gaps.MessageReceived(match.Now);
        Chore task = FarTask(match, owner);
        SendPet(match, owner, task);
        // Only 5 of the 8 seconds pass after the start arrives. The missing 3 must be granted
        // because of the gap in the connection.
        time.Jump(TimeSpan.FromSeconds(5));
        Send(match, owner, RoomSendCommands.COMPLETE_TASK, task);
        Assert.True(task.IsDone);
    }

    [Fact]
    public void While_a_pet_does_a_task_its_owner_can_do_another()
    {
        var (match, time) = Begin(kShieldAndTasks);
        Suspect owner = match.Pumbles.First();
        ReportPetAsSent(owner);
        Chore petTask = FarTask(match, owner);
        SendPet(match, owner, petTask);
        // Chosen after the pet has started, since FarTask skips started chores and so can't return
        // the pet's task again.
        Chore ownTask = FarTask(match, owner);
        GoTo(match, owner, ownTask);
        Send(match, owner, RoomSendCommands.START_TASK, ownTask);
        // One jump serves both tasks, which only works if they run side by side.
        time.Jump(TimeSpan.FromSeconds(8));
        Send(match, owner, RoomSendCommands.COMPLETE_TASK, ownTask);
        Send(match, owner, RoomSendCommands.COMPLETE_TASK, petTask);
        Assert.Equal((true, true), (ownTask.IsDone, petTask.IsDone));
    }

    [Fact]
    public void An_owner_can_repair_a_sabotage_while_the_pet_is_away()
    {
        var (match, time) = Begin(kShieldAndTasks);
        while (!match.Sabotages.MayBegin) Pass(time, match, 1);
        match.Sabotages.Begin(match.Devils.First(), "S3"); // makes it dark
        // The pets of bots may have used up their tasks by now. This gives them new ones.
        match.Pets.Begin();
        Suspect owner = match.Pumbles.First();
        // The pet is reported as away but has not started a task, so the repair is the first start
        // to arrive after the report. It must count as the owner's all the same.
        ReportPetAsSent(owner);
        Chore repair = match.Sabotages.OpenFixes.First();
        GoTo(match, owner, repair);
        Send(match, owner, RoomSendCommands.START_TASK, repair);
        time.Jump(TimeSpan.FromSeconds(repair.MinSeconds + 0.1));
        Send(match, owner, RoomSendCommands.COMPLETE_TASK, repair);
        Assert.Null(match.Sabotages.Active);
    }

    [Fact]
    public void A_player_who_disconnected_during_the_pets_task_can_begin_a_task()
    {
        var (match, _) = Begin(kShieldAndTasks);
        Suspect owner = match.Pumbles.First();
        ReportPetAsSent(owner);
        SendPet(match, owner, FarTask(match, owner));
        // The pet's task is still under way here. Coming back must clear the report that the pet
        // is sent, and leave the owner free to start a task.
        match.CameBack(owner.Seat);
        Assert.False(IsSent(owner));
        Chore ownTask = FarTask(match, owner);
        GoTo(match, owner, ownTask);
        Send(match, owner, RoomSendCommands.START_TASK, ownTask);
        Assert.NotNull(ownTask.Started);
    }

    [Fact]
    public void A_devil_on_autopilot_kills_with_the_help_of_the_pet()
    {
        var (match, time) = Begin(kShieldAndTasks);
        // Looks after every second and stops at the first kill, because a spree lasts only a
        // limited time. Gives up after 240 seconds of play.
        for (int seconds = 0; seconds < 240 && match.Devils.Sum(devil => devil.Kills) == 0; seconds++) Pass(time, match, 1);
        // A devil is on a spree while the pet lets them kill without a pause.
        Assert.Contains(match.Devils, match.Pets.IsOnSpree);
    }

    [Fact]
    public void A_bot_leaves_a_task_to_its_pet_and_walks_on()
    {
        var (match, time) = Begin(kShieldAndTasks);
        Suspect? owner = null;
        for (int seconds = 0; seconds < 120 && owner is null; seconds++)
        {
            Pass(time, match, 1);
            owner = match.Pumbles.FirstOrDefault(IsSent);
        }
        Assert.NotNull(owner);
        // Single also checks that the pet is busy with exactly one chore.
        Chore task = owner.Chores.Single(chore => match.Pets.IsBusyWith(owner, chore));
        // After 5 seconds the pet still needs time, but the bot must have left. With the 4 seconds
        // below, 9 have passed, more than the 8 that the task takes.
        Pass(time, match, 5);
        Assert.False(match.Tasks.IsNear(owner, task.Id));
        Pass(time, match, 4);
        Assert.True(task.IsDone);
        Assert.False(IsSent(owner));
    }

    /// <summary>Reports, as a client does, that the pet is doing a task. The next task that begins is then the pet's.</summary>
    static void ReportPetAsSent(Suspect owner) =>
        owner.Seat.CustomData = new KeyValues().PutBool(PlayerCustomData.IS_PET_DOING_TASK, true);

    /// <summary>
    /// A seat without custom data counts as not sent, since null is not equal to true.
    /// </summary>
    static bool IsSent(Suspect owner) => owner.Seat.CustomData?.GetBool(PlayerCustomData.IS_PET_DOING_TASK) == true;

    /// <summary>
    /// Throws if no such chore is left. Being far away matters: a start sent from where the owner
    /// stands is then refused.
    /// </summary>
    static Chore FarTask(MysteryMatch match, Suspect owner) =>
        owner.Chores.First(chore => chore is { IsOpen: true, IsDone: false, Started: null } && !match.Tasks.IsNear(owner, chore.Id));

    /// <summary>Lets the owner bring the pet to its task and go back.</summary>
    static void SendPet(MysteryMatch match, Suspect owner, Chore task)
    {
        // The owner is at the task only for the start request. No time passes before the return,
        // so the task has to be completed from afar.
        Position before = owner.Seat.Position!;
        GoTo(match, owner, task);
        Send(match, owner, RoomSendCommands.START_TASK, task);
        owner.Seat.MoveTo(before);
    }

    /// <summary>
    /// Puts the player straight into the middle of the task's first place, without walking.
    /// </summary>
    static void GoTo(MysteryMatch match, Suspect who, Chore task)
    {
        var place = match.Tasks.PlacesOf(task.Id).First().Box.Middle;
        who.Seat.MoveTo(new Position(place.X, place.Y, ventId: null, hiddenAtId: null, Direction.LEFT, animationState: 0));
    }

    /// <summary>Uses the power of a player's pet, and claims that it lasts long and never has to rest.</summary>
    static void UsePower(MysteryMatch match, Suspect who) =>
        match.Receive(who.Seat, RoomSendCommands.SET_PET_POWER_TIME,
            new KeyValues().PutInt(RequestKeys.PET_POWER_TIMER, 999).PutInt(RequestKeys.PET_COOL_TIMER, 0));

    [Fact]
    public void Each_pet_has_the_strengths_recorded_in_its_journal()
    {
        var content = new GameContent(GameFolders.Content);
        var pets = new PetBook(content);
        // The ids come from the content, so a pet added there appears in the journal without a
        // change here.
        string[] ids = [.. content.Config("jsons/zor_pets").GetProperty("pets").EnumerateArray().Select(pet => pet.GetProperty("id").GetString()!)];
        var journal = new Journal("pets");
        foreach (GameMode mode in (GameMode[])[GameMode.MURDER_MYSTERY, GameMode.HIDE_N_SEEK, GameMode.COPS_N_ROBBERS, GameMode.SQUID_ISLAND])
            journal.Note($"{mode}: for a pumble, and for a devil", ids.Select(id => $"{id}: {Describe(pets.Of(id, mode))}"));
        journal.Close();

        // Each pair holds the value for a pumble and then for a devil, except for tasks, where it
        // is their number and the seconds for each. A pair is left out only if both values are
        // zero, so (0, 5) still appears as "0 5".
        static string Describe(PetStrength pet)
        {
            (string Name, (float First, float Second) Values)[] powers =
            [
                ("sees farther", pet.Sight), ("runs faster", pet.Speed), ("for seconds", pet.SpeedTime), ("then rests", pet.SpeedRest),
                ("saves for seconds", pet.SafeTime), ("then rests", pet.SafeRest), ("does tasks, each in seconds", (pet.Tasks, pet.TaskTime)),
            ];
            IEnumerable<string> parts =
                from power in powers
                where power.Values != default
                select FormattableString.Invariant($"{power.Name} {power.Values.First} {power.Values.Second}");
            return string.Join("; ", parts);
        }
    }

    static void Send(MysteryMatch match, Suspect who, string command, Chore task) =>
        match.Receive(who.Seat, command, new KeyValues().PutUtf(RequestKeys.TASK_ID, task.Id));

    /// <summary>
    /// The clock moves before each step, so the room sees the new time. Time is rounded up to whole
    /// steps, and zero seconds make no step.
    /// </summary>
    static void Pass(ManualTime time, MysteryMatch match, double seconds)
    {
        for (double passed = 0; passed < seconds; passed += RoomLoop.Step.TotalSeconds)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }
    }

    /// <summary>Begins a match of bots who all have this pet.</summary>
    static (MysteryMatch Match, ManualTime Time) Begin(string pet)
    {
        var content = new GameContent(GameFolders.Content);
        var time = new ManualTime();
        var accounts = new TestAccounts(content);
        var world = new RoomWorld(accounts, new ServerClock(speed: 1, time), content, seed: 5);
        RoomPlan plan = world.Events.ByMode(GameMode.MURDER_MYSTERY, GameMap.MANSION)!;
        var room = new ClassicRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1, isPublic: false);
        // Changes copies of the person and of the equipment, so the pets in the accounts stay as
        // they are.
        foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(8))
            room.AddBot(person with { Equipped = new Dictionary<string, string>(person.Equipped) { [Avatar.PET_SLOT] = pet } });
        var match = new MysteryMatch(room);
        // The room must know its match before Pass steps the room, or the steps would not reach
        // the match.
        room.Match = match;
        match.Begin();
        while (!match.IsRunning) Pass(time, match, 0.1);
        return (match, time);
    }
}
