using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Records what the client shows while the player does what their role allows, such as hiding or searching.</summary>
public sealed class HiddenRolesDeedsJournalTests : StagedHunt
{
    /// <summary>A pet that can do a task for its owner.</summary>
    const string kTaskPet = "IGP-003";

    [Fact]
    public void A_pumble_calls_a_meeting_looks_at_the_admin_map_and_reports_bodies()
    {
        Begin(GameMode.MURDER_MYSTERY, PlayerRole.PUMBLE, "deeds_pumble");
        Room.Timers = TimersOf((TimerType.EMERGENCY_COOLDOWN, 2.5f));
        // Only the second ring calls a meeting. At the first, the bell is still cooling down, and at the third, the player has no meeting left.
        StandAt("EMERGENCY_MEETING");
        Press(kUse);
        Tap("Ring");
        RecordAfter(2);
        // The open bell can't be rung during a sabotage. In the room's data, a sabotage is "done" as long as it lasts.
        Protocol.Rooms.Classic.Task sabotage = new() { Id = "S3", Enabled = true };
        Room.Sabotages = [sabotage];
        Step("something is broken", () => sabotage.IsDone = true);
        Step("it is mended", () => sabotage.IsDone = false);
        Press("Escape", kUse);
        Tap("Ring");
        Me.EmergencyMeetingsLeft = 0;
        Press(kUse);
        Tap("Ring");
        Press("Escape");
        StandAt("ADMIN");
        Press(kUse, "Escape");
        SendPet();
        foreach (string body in (string[])["Ann", "Cat"])
        {
            Step($"Ben catches {body}", () => Catch("Ben", body));
            Step("stands beside it", () => PutInHall("Mop", Room.FindPlayer(body)!.Position!.GetPosX()));
            Press(kReport);
        }
        AutoCompleteTask();
        CloseJournal();
    }

    /// <summary>Turns the player into a ghost, then switches the automatic completion of their tasks on and off.</summary>
    void AutoCompleteTask()
    {
        const string openTask = InGameTaskManager.MINI_GAME_6;
        Me.Tasks!.Add(new() { Id = openTask, Enabled = true });
        Step("Ben catches me", () => Catch("Ben", "Mop"), seconds: 6);
        foreach (bool isOn in (bool[])[true, false])
        {
            Tap("Switch");
            Step(isOn ? "the house works" : "it rests", () =>
            {
                Me.IsAutoCompleteEnabled = isOn;
                Me.AutoCompleteTaskId = openTask;
                Me.Timers = TimersOf((TimerType.AUTO_COMPLETE_TASK, 9.5f));
                PublishEvent(new MyPlayerAutoCompleteStatusUpdatedEvent());
            }, seconds: 2);
        }
    }

    /// <summary>Lets the pet do the first task. The player has to do the second one.</summary>
    void SendPet()
    {
        const string first = InGameTaskManager.MINI_GAME_4, second = InGameTaskManager.MINI_GAME_5;
        Step("hears what he has to do", () =>
        {
            Me.Tasks = [new() { Id = first, Enabled = true }, new() { Id = second, Enabled = true }];
            PublishEvent(new TaskbarUpdatedEvent());
        });
        StandAt(first);
        // The game asks who shall do the task. The player closes the question once, then opens it again and chooses the pet.
        Press(kUse, "Escape", kUse);
        Tap("PetDoes");
        Step("a meeting calls it off", () => Room.GameStatus = GameStatus.MEETING_DISCUSSION);
        Step("it has done nothing yet", () => Room.GameStatus = GameStatus.IN_PROGRESS);
        Press(kUse);
        Tap("PetDoes");
        // The player reads that the pet is already at it.
        Press(kUse);
        RecordAfter(20);
        Step("it is done", () => Finish(first));
        StandAt(second);
        Press(kUse);
        Step("he has done it", () => QZ_MiniTasksManager.mInstance!.EndMiniTask(delay: 0.3f), seconds: 2);
        Step("the room knows", () => Finish(second));
    }

    static void Finish(string task)
    {
        Me.Tasks!.First(mine => mine.Id == task).IsDone = true;
        PublishEvent(new TaskCompletedEvent { TaskId = task, TaskType = TaskType.SHORT });
    }

    [Theory]
    [InlineData(PlayerRole.PUMBLE, "deeds_hider")]
    [InlineData(PlayerRole.DEVIL, "deeds_seeker")]
    public void A_hiding_place_can_be_used_searched_left_and_used_again(PlayerRole mine, string journal)
    {
        Begin(GameMode.HIDE_N_SEEK, mine, journal);
        HiddenScript place = HiddenManager.Instance!.Places[0];
        Step("stands before a place", () => PutMeAt(place.trExitLocation));
        for (int time = 0; time < 2; time++)
        {
            Animate("Ann", AnimationType.HIDDEN_IN);
            // The second time, a shield protects Ann.
            Room.FindPlayer("Ann")!.IsPetPowerActive = time == 1;
            // A seeker looks for Ann inside. A hider finds the place taken and, the second time, comes out of it.
            Press(kUse);
            RecordAfter(3);
            Animate("Ann", AnimationType.HIDDEN_OUT);
            RecordAfter(3);
            // Now a seeker finds nobody, and a hider hides here.
            Press(kUse);
            Animate("Ben", AnimationType.SEARCHING);
            // While Ben is looking inside, a hider can't come out. A seeker has to wait before the next search.
            Press(kUse);
            RecordAfter(5);
        }
        if (mine == PlayerRole.PUMBLE)
        {
            Me.Position = new(place.Inside.X, place.Inside.Y, ventId: null, $"{place.iHiddenId}", Direction.LEFT, (int)PlayerState.Idle);
            Reconnect();
        }
        RecordAfter(20);
        CloseJournal();

        void Animate(string name, AnimationType type) => Step($"{name}: {type}", () => PublishEvent(new AnimationDataEvent
        {
            // Only vents have arrows, so there is none here.
            AnimationData = new() { Type = type, PlayerId = new(name), VentId = place.iHiddenId, VentArrowId = -1 },
        }));
    }

    [Theory]
    [InlineData(PlayerRole.PUMBLE, "deeds_robber")]
    [InlineData(PlayerRole.DEVIL, "deeds_cop")]
    public void A_touch_catches_or_frees_a_robber(PlayerRole mine, string journal)
    {
        const float besideAnn = 0.3f, farFromAnn = -3;
        bool isCop = mine == PlayerRole.DEVIL;
        Begin(GameMode.COPS_N_ROBBERS, mine, journal);
        for (int time = 0; time < 2; time++)
        {
            Player ann = Room.FindPlayer("Ann")!;
            // A robber can only free Ann if somebody has caught her before.
            if (!isCop) Step("Ben catches Ann", () => Catch("Ben", "Ann"), seconds: 5);
            ann.IsInvincible = true;
            Step("Ann can't be touched", () => PutInHall("Mop", besideAnn));
            // Mop still stands beside her, so now the client reports the touch.
            Step("she can", () => ann.IsInvincible = false);
            Step("he goes away", () => PutInHall("Mop", farFromAnn));
            // The room responds to the touch. A cop has caught Ann, and later Cat frees her. A robber has freed her at once.
            if (isCop) Step("he has caught her", () => Catch("Mop", "Ann"), seconds: 2);
            Step("she is free", () =>
            {
                ann.IsCaptured = false;
                PublishEvent(new ReleasedEvent { RobberId = "Ann", ReleaserId = isCop ? "Cat" : "Mop" });
            }, seconds: 2);
        }
        CloseJournal();
    }

    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, "race_hunt")]
    [InlineData(GameMode.COPS_N_ROBBERS, "race_prison")]
    public void The_player_runs_through_the_maze_and_can_walk_in_the_house_afterwards(GameMode mode, string journal)
    {
        Enter(mode, journal, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        string[] racers = mode == GameMode.MURDER_MYSTERY ? ["Mop", "Ann", "Ben", "Cat"] : ["Mop", "Ann"];
        if (mode == GameMode.COPS_N_ROBBERS)
        {
            foreach (string racer in racers) Room.FindPlayer(racer)!.IsCaptured = true;
        }
        for (int race = 0; race < 2; race++)
        {
            Maps.MapMaze maze = StartRace(racers);
            Hold("W");
            Step("stands on the line", () => PutMeAt(maze.Finish.Middle));
            foreach (string racer in (string[])["Mop", "Ann"])
            {
                Step($"{racer} is through", () =>
                {
                    Place(racer, maze.Ends[0]);
                    Room.FindPlayer(racer)!.MazeFinishedAt = 1;
                    PublishEvent(new PlayerMazeCompletedEvent { Id = racer });
                }, seconds: 2);
            }
            SetMazeStatus(MazeStatus.IN_MAZE_EJECTION, 3.5f, racers);
            foreach (Player player in Room.Players) player.MazeFinishedAt = 0;
            foreach (string racer in racers) Place(racer, new(-1.5f, -7.8f));
            SetMazeStatus(MazeStatus.IN_COOLDOWN, 20.5f, racers);
            Hold("W");
        }
        if (mode == GameMode.MURDER_MYSTERY)
        {
            Step("Ben catches me", () => Catch("Ben", "Mop"), seconds: 3);
            string[] others = ["Ann", "Ben"];
            Maps.MapMaze maze = StartRace(others);
            Step("the others run, and a ghost flies along", () =>
            {
                System.Numerics.Vector2 ahead = maze.Starts[0] + new System.Numerics.Vector2(4, 4);
                foreach (string runner in others)
                {
                    Place(runner, ahead);
                    Game.GetClassicFigure(runner)!.SpawnAt(ahead, withAnimation: false);
                }
            }, seconds: 3);
            Hold("D");
        }
        CloseJournal();

        // Puts the runners at the start and opens the gates.
        Maps.MapMaze StartRace(string[] runners)
        {
            SetMazeStatus(MazeStatus.STARTING, 2.5f, runners);
            Maps.MapMaze maze = MapThings.Layout!.Mazes[1];
            for (int place = 0; place < runners.Length; place++) Place(runners[place], maze.Starts[place]);
            SetMazeStatus(MazeStatus.IN_MAZE, 30.5f, runners);
            RecordAfter((float)Game.MazeRules.Gates);
            return maze;
        }

        static void Place(string name, System.Numerics.Vector2 at) =>
            Room.FindPlayer(name)!.Position = new(at.X, at.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);

        void SetMazeStatus(MazeStatus status, float timeLeft, string[] runners) => Step($"the maze is {status}", () =>
        {
            // The race decides about one player: Cat is ejected, or Mop released.
            string decidedAbout = mode == GameMode.MURDER_MYSTERY ? "Cat" : "Mop";
            Room.MazeState = new() { MazeStatus = status, MazeIndex = 1, PlayerId = decidedAbout, ForPlayers = [.. runners] };
            Room.Timers![TimerType.MAZE_TIMER] = TimerOf(TimerType.MAZE_TIMER, timeLeft);
            PublishEvent(new MazeStateUpdatedEvent());
        }, seconds: 2);
    }

    void Begin(GameMode mode, PlayerRole mine, string journal)
    {
        Player me = MakePlayer("Mop", mine, x: -1.5f);
        me.Avatar!.Pet = kTaskPet;
        me.EmergencyMeetingsLeft = 1;
        Enter(mode, journal, me, status: GameStatus.MATCH_INIT);
        Step("it begins", () =>
        {
            Room.GameStatus = GameStatus.IN_PROGRESS;
            PublishEvent(new GameStatusUpdatedEvent());
        }, seconds: 6);
    }

    /// <param name="what">Id of a task, or the type of the object's button.</param>
    void StandAt(string what)
    {
        ActionableObject thing = ActionableObjectManager.gameTaskList.First(thing => thing.sTaskId == what || $"{thing.buttonType}" == what);
        Step($"stands at {what}", () => PutMeAt(thing.Node.WorldPosition));
    }

    static void PutInHall(string name, float x) => Game.GetClassicFigure(name)!.SpawnAt(new(x, -7.8f), withAnimation: false);
}
