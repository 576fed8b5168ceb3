/*
 * Plays matches of three hidden-role modes against room data that the tests set themselves, and
 * checks what the client makes of them. A journal test calls Enter with the local player and a
 * journal name, changes the shared Room, Me and figures in named steps, and ends with
 * CloseJournal. Within a step, the data is written first and the event published last, since the
 * events carry only ids or nothing at all about the new state. Helpers such as RunThroughMaze and
 * HideAndReturn work on the same room and leave their changes in it, so the order of calls
 * matters. Two tests use no journal and assert directly.
 */
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.VoiceChat;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>
/// The local player is "Mop"; Ann, Ben and Cat are the others, and Ben does the catching. Step
/// titles are written to the journal as lines of their own, so renaming, moving or adding a step
/// makes the comparison fail until the journal is recorded anew.
/// </summary>
public sealed class HiddenRolesJournalTests : StagedHunt
{
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.DEVIL, "devil")]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.PUMBLE, "pumble")]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.DEVIL, "seeker")]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.PUMBLE, "hider")]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.DEVIL, "cop")]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE, "robber")]
    public void Each_role_plays_a_match(GameMode mode, PlayerRole mine, string journal)
    {
        // PlaceOf later looks for a thing with this id among the tasks on the map and throws if
        // there is none, so the id has to exist on the map of the mode.
        string task = mode == GameMode.COPS_N_ROBBERS ? InGameTaskManager.JB_BLIND_CAMERA : InGameTaskManager.MINI_GAME_4;
        // Only the devil of MURDER_MYSTERY gets the steps with the sabotage map and the shield.
        // With the six cases above, that is true for the journal "devil" alone.
        bool canSabotage = mode == GameMode.MURDER_MYSTERY && mine == PlayerRole.DEVIL;
        Enter(mode, journal, MakePlayer("Mop", mine, x: -1.5f));
        // Has to come after Enter, because it reads the layout of the loaded map, and before the
        // first step. Otherwise the angle of an arrow would depend on how soon the routes were
        // ready, and could differ from run to run.
        if (mode != GameMode.MURDER_MYSTERY) WaitForRoutes();
        Step("the clocks run", () =>
        {
            Me.Timers = TimersOf((TimerType.KILL_COOLDOWN, 5.5f));
            Me.Tasks = [new() { Id = task, Enabled = true }];
            Room.Timers = TimersOf((TimerType.GAME_END_TIMER, 31.5f), (TimerType.SABOTAGE_COOLDOWN, 3.5f));
            PublishEvent(new TaskbarUpdatedEvent());
        });
        if (canSabotage) Press(kSabotageMap, "Escape");
        RecordAfter(1, 1);
        // A seeker is still counting and can't walk yet.
        if (mode == GameMode.HIDE_N_SEEK) Hold("W");
        RecordAfter(3);
        Hold("W", "A", "S", "D");
        Tap("Fold", "Fold");
        LookBehindBush();
        if (canSabotage)
        {
            Step("Ann has a shield", () => Room.FindPlayer("Ann")!.IsPetPowerActive = true);
            // The catch is tried while Ann's pet power is active. The next step clears the flag
            // again, so that Ben's later catch finds her without it.
            Press(kCatch);
            Step("it is over", () => Room.FindPlayer("Ann")!.IsPetPowerActive = false);
        }
        Step("Ann speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Ann"), Message = "Boo" } }));
        Step("Ann sulks", () => PublishEvent(new AnimationDataEvent
        {
            AnimationData = new() { Type = AnimationType.EMOTE, PlayerId = new("Ann"), ReactionEmojiId = 3 },
        }));
        Step("Ann's line breaks", () =>
        {
            // Nothing in this test resets the flag, so Ann counts as about to be disconnected in
            // all later steps too.
            Room.FindPlayer("Ann")!.AboutToBeDisconnected = true;
            PublishEvent(new PlayerConnectedUpdatedEvent { Id = "Ann" });
        });
        Press(kEmotes);
        // The wheel lies on the screen and the figure in the world, so the box of the wheel is
        // converted to world coordinates before the two are compared. This has to happen between
        // the key that opens the wheel and the tap that chooses an emote.
        Assert.False(Game.GetMyClassicFigure()!.IsCoveredBy(Camera.Main!.BoxInWorld(QZEmojiHandler.instance!.Rect.Box)));
        Tap("Emote1");
        Press(kCatch, kPetPower);
        Step("the pet helps", () =>
        {
            Me.IsPetPowerActive = true;
            // Both entries are added to the timers made in "the clocks run". Assigning a new
            // collection here would drop the KILL_COOLDOWN that is still in it.
            Me.Timers![TimerType.PET_POWER_TIMER] = TimerOf(TimerType.PET_POWER_TIMER, 4.5f);
            Me.Timers[TimerType.PET_POWER_COOLDOWN_TIMER] = TimerOf(TimerType.PET_POWER_COOLDOWN_TIMER, 20.5f);
        });
        if (canSabotage) Sabotage();
        // Leads to a hiding place in HIDE_N_SEEK, to a vent for the devil of MURDER_MYSTERY, and
        // otherwise to the task itself. The use key below therefore does something different from
        // case to case.
        Step("stands where there is something to do", () => PutMeAt(PlaceOf(task)));
        PressAndClose(kUse);
        Hold("D", "A");
        RecordAfter(1);
        PressAndClose(kUse, kMap, kChat, kSabotageMap, "Escape");
        if (mode == GameMode.HIDE_N_SEEK)
        {
            // PlaceOf has already used Places[0], so this is a different hiding place. The map
            // needs at least two of them.
            Step("stands before another place", () => PutMeAt(HiddenManager.Instance!.Places[1].trExitLocation), seconds: 6);
            Press(kUse, kUse);
        }
        Step("stands in the hall", () => PutMeAt(new(-1.5f, -7.8f)));
        Step("Ann is done", () =>
        {
            Room.FindPlayer("Ann")!.AllTasksDone = true;
            Room.CompletedTaskCount = 4;
            PublishEvent(new TaskbarUpdatedEvent());
        });
        // The flag is set for all players while Ben catches Ann and taken back right after. The
        // catch of the local player near the end thus happens without it.
        if (mode == GameMode.COPS_N_ROBBERS) Step("nobody can be touched", () => SetAllInvincible(true));
        Step("Ben catches Ann", () => Catch("Ben", "Ann"));
        if (mode == GameMode.COPS_N_ROBBERS) Step("all can be touched", () => SetAllInvincible(false));
        // Must follow the catch, since there is no body before it, and relies on Ann having been
        // put back at x = 0 by LookBehindBush.
        if (mode == GameMode.MURDER_MYSTERY) ApproachBody();
        Step("stands beside Cat", () => PutMeAt(new(3.2f, -7.8f)));
        Press(kCatch);
        Step("the pet has rested", () =>
        {
            Me.IsPetPowerActive = false;
            // Removes the kill cooldown together with both pet timers, so the keys pressed next
            // are tried with no timer of the local player running.
            Me.Timers = [];
        });
        Press(kPetPower, kReport);
        Step("Ben catches me", () => Catch("Ben", "Mop"));
        // The name of the attacker appears last.
        RecordAfter(0.6f, 4.4f);
        // Held after the catch, so that the journal also shows what a movement key does for a
        // player who has been caught.
        Hold("W");
        CloseJournal();
    }

    /// <summary>Lets Ann stand behind a bush, which must hide her name and emotes too.</summary>
    void LookBehindBush()
    {
        // Takes the first bush of the map. On a map without bushes no step is made, and the
        // journal has no lines about them.
        if (MapThings.Layout!.Bushes is not [var bush, ..]) return;
        Step("Ann stands behind something", () => Meet(bush.Area.Middle, new(0, -1.5f)));
        // Puts Ann at (0, -7.8) and the local player at (0 - 1.5, -7.8 + 0) = (-1.5, -7.8). Later
        // steps count on these places, above all ApproachBody, which measures from x = 0.
        Step("both are back in the hall", () => Meet(new(0, -7.8f), new(-1.5f, 0)));

        static void Meet(System.Numerics.Vector2 at, System.Numerics.Vector2 beside)
        {
            // Moves only the figure. The position in the room's data isn't set here, unlike in
            // HideAndReturn.
            Game.GetClassicFigure("Ann")!.SpawnAt(at, withAnimation: false);
            PutMeAt(at + beside);
        }
    }

    /// <summary>
    /// Each mode takes its own way through the steps: cameras, sabotages and a meeting in
    /// MURDER_MYSTERY, a hiding player in HIDE_N_SEEK, captures and the main gate in
    /// COPS_N_ROBBERS. The last case plays the same prison as a cop, who isn't captured himself but
    /// catches Dan.
    /// </summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.PUMBLE, "mystery_news")]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.PUMBLE, "hide_news")]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE, "prison_news")]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.DEVIL, "prison_news_cop")]
    public void Events_of_a_match_are_shown_until_they_are_over(GameMode mode, PlayerRole mine, string journal)
    {
        Enter(mode, journal, MakePlayer("Mop", mine, x: -1.5f));
        // BreakAndMend and RunThroughMaze put their own timers into this collection, so it has to
        // be there before they run.
        Room.Timers = TimersOf((TimerType.GAME_END_TIMER, 200.5f));
        if (mode != GameMode.MURDER_MYSTERY) WaitForRoutes();
        Step("a task is done", () =>
        {
            string task = mode == GameMode.COPS_N_ROBBERS ? InGameTaskManager.JB_BLIND_CAMERA : InGameTaskManager.MINI_GAME_4;
            Me.Tasks = [new() { Id = task, Enabled = true, IsDone = true }];
            Room.CompletedTaskCount = 3;
            PublishEvent(new TaskCompletedEvent { TaskId = task, TaskType = TaskType.SHORT });
        }, seconds: 2);
        if (mode == GameMode.MURDER_MYSTERY)
        {
            LookThroughCameras();
            BreakAndMend();
        }
        if (mode == GameMode.COPS_N_ROBBERS)
        {
            // Ann's second capture must be shown like her first.
            foreach (string name in (string[])["Ann", "Mop", "Ann"])
            {
                // As a cop, Mop is a devil and is left out, which makes the captures Ann, Ann. As
                // a robber he stays in, and the order is Ann, Mop, Ann.
                if (Room.FindPlayer(name)!.IsDevil) continue;
                Step($"Ben catches {name}", () => Catch("Ben", name), seconds: 3);
                // Only captured robbers can use the hatch to the maze, and the client reports only its own player.
                if (name == "Mop") StandOnHatch();
                Step("Cat frees him", () =>
                {
                    // The event names only the two players, so the capture has to be ended in the
                    // room's data as well. Otherwise Ann would still be captured when her second
                    // turn comes.
                    Room.FindPlayer(name)!.IsCaptured = false;
                    PublishEvent(new ReleasedEvent { RobberId = name, ReleaserId = "Cat" });
                }, seconds: 3);
            }
            // Two captures within one step have to be shown together. Nobody frees Ann and Cat
            // afterwards, except in the cop's run just before Mop catches Dan.
            Step("Ben catches Ann and Cat", () =>
            {
                Catch("Ben", "Ann");
                Catch("Ben", "Cat");
            }, seconds: 3);
            PassMainGate();
        }
        if (mode != GameMode.HIDE_N_SEEK) RunThroughMaze();
        if (mode == GameMode.HIDE_N_SEEK) HideAndReturn("Cat", cupboard: "1");
        if (mode == GameMode.MURDER_MYSTERY) HideAndReturn("Ben", vent: "1");
        // The time left goes from about 200 seconds to 150.5 and then to 130.5. Each step replaces
        // the whole collection, so a MAZE_TIMER left by RunThroughMaze disappears as well.
        foreach (float left in (float[])[150.5f, 130.5f]) Step("the clock is cut", () => Room.Timers = TimersOf((TimerType.GAME_END_TIMER, left)));
        Step("Dan comes", () =>
        {
            // Dan has to be in the room before the event, which carries only his id. The vote to
            // kick and the cop's catch below need him too.
            Room.PlayersInclGameEnd!.Add(MakePlayer("Dan", PlayerRole.PUMBLE, x: 2));
            PublishEvent(new PlayerJoinedEvent { Id = "Dan" });
        });
        // No event tells of the new count, so the client has to notice it in the room's data. The
        // count goes back to 0 to show that the display reacts to that as well.
        foreach (int watchers in (int[])[2, 0]) Step($"{watchers} watch", () => Room.SpectatorCount = watchers, seconds: 1.1f);
        // In Devil Hunt, kick votes are only shown in the chat screen.
        if (mode != GameMode.MURDER_MYSTERY) VoteToKick("Dan");
        Step("has done all", () =>
        {
            Me.AllTasksDone = true;
            PublishEvent(new TaskbarUpdatedEvent());
        }, seconds: 3);
        // First loud, then silent. If there is no voice manager or nobody listens to it, the call
        // does nothing, and only the comparison with the journal can reveal it.
        foreach (float voice in (float[])[0.8f, 0])
            Step(voice > 0 ? "Ann is heard" : "she is silent",
                () => VoiceChatManager.GetInstance()?.OnVoiceChannelAudioEnergyChanged?.Invoke("", "Ann", voice));
        if (mode == GameMode.COPS_N_ROBBERS && mine == PlayerRole.DEVIL)
        {
            Step("catches Dan, and two are free", () =>
            {
                // Both have been captured since Ben caught them in one step. Freeing them first
                // leaves Dan as the only one of the three who is captured when the step ends.
                foreach (string name in (string[])["Ann", "Cat"]) Room.FindPlayer(name)!.IsCaptured = false;
                Catch("Mop", "Dan");
            });
        }
        // Comes after the steps in which Cat frees others, hides or holds a sabotage, since they
        // need her in the match.
        Step("Cat leaves", () =>
        {
            Room.FindPlayer("Cat")!.LeftReason = LeaveGameReason.DISCONNECTION;
            PublishEvent(new PlayerLeftEvent { Id = "Cat" });
        });
        if (mode == GameMode.MURDER_MYSTERY)
        {
            // Cat has already left, so this is a message from a player who is no longer in the
            // match.
            Step("Cat speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Cat"), Message = "Boo" } }));
            Room.MeetingCalledBy = "Ann";
            Step("Ann rings", () => PublishEvent(new PlayerEmergencyCalledEvent { ById = "Ann", EmergencyAnimationTimeout = 2000 }), seconds: 1.5f);
            RecordAfter(1.5f);
            Step("Ann finds Cat",
                () => PublishEvent(new PlayerReportedBodyEvent { ReporterId = "Ann", BodyId = "Cat", BodyReportedAnimationTimeout = 2000 }), seconds: 1.5f);
            RecordAfter(1.5f);
            // The chat keeps both events, so that they can be read later.
            var texts = Scenes.FindAll<OppoChatMsgScript>(includeInactive: true)
                .SelectMany(message => message.Node.GetAllBelow<Label>(includeInactive: true))
                .Select(label => label.Text);
            // Inactive labels are searched too, so the chat needn't be open. The space after "Ann"
            // keeps out labels that hold just her name. Comparing the whole sequence also fails if
            // an event is missing, appears twice or is in the wrong order.
            Assert.Equal(["Ann rang the bell", "Ann raised the alarm"], texts.Where(text => text.StartsWith("Ann ", StringComparison.Ordinal)));
        }
        Step("it is over", () =>
        {
            // The event below is empty, so the status of the players, the status of the room and
            // the winner must all be set before it. In HIDE_N_SEEK Mop is a PUMBLE and the DEVIL
            // wins; in the other modes the winner is Mop's own role, for example DEVIL in the
            // cop's run.
            foreach (Player player in Room.Players) player.InGameStatus = PlayerInGameStatus.IN_GAME_END;
            Room.GameStatus = GameStatus.GAME_END;
            // The local player loses only in Hide & Seek.
            Room.Winner = mode == GameMode.HIDE_N_SEEK ? PlayerRole.DEVIL : mine;
            PublishEvent(new GameStatusUpdatedEvent());
        }, seconds: 3);
        RecordAfter(3);
        CloseJournal();
    }

    /// <summary>Waits until routes can be found on the map. Until then, arrows point straight at their targets, as they always do in Devil Hunt.</summary>
    static void WaitForRoutes() => WayGuide.PreparedMap(MapThings.Layout!).GetAwaiter().GetResult();

    /// <summary>Runs at the main gate twice: while it is shut, and when half of the crimes are done, which opens it.</summary>
    void PassMainGate()
    {
        var gate = Scenes.Find<MainGateScript>()!.Node.WorldPosition;
        // The counts fit only a total of which 3 is less than half and 4 is at least half, such as
        // 8. The total is part of the step's title, so a change of it shows up in the journal.
        foreach (int done in (int[])[3, 4])
        {
            Room.CompletedTaskCount = done;
            // One unit below the gate, so that the W key leads straight into it.
            Step($"{done} of {Room.TotalTaskCount} are done at the main gate",
                () => PutMeAt(gate - new System.Numerics.Vector2(0, 1)), seconds: 5);
            // The key is released only after the step, so the look at its end still finds the
            // player running or pushing against the gate. Without the release he would keep
            // running in the next step.
            Step("runs at it", () => InputQueue.Post(new(InputKind.KeyDown, Text: "W")), seconds: 1);
            InputQueue.Post(new(InputKind.KeyUp, Text: "W"));
        }
        Step("is back in the hall", () => PutMeAt(new(-1.5f, -7.8f)));
    }

    /// <summary>Steps on the hatch to the maze and off it again, which the client reports to the room.</summary>
    void StandOnHatch()
    {
        // The test sets this flag in place of the room: false before the player steps on the
        // hatch, true once the report would have arrived, and false at the end, so that the player
        // isn't left marked as standing there.
        Me.InMazeActivation = false;
        Step("stands on the hatch", () => PutMeAt(MapThings.Layout!.MazeDoor!.At));
        // The room has received the report.
        Me.InMazeActivation = true;
        Step("leaves it", () => PutMeAt(new(-1.5f, -7.8f)));
        Me.InMazeActivation = false;
    }

    /// <summary>Lets a player hide in a vent or a cupboard and come out again, twice. The second time, the local player reconnects in between.</summary>
    /// <param name="vent">Id of the vent; empty if the player hides in a cupboard.</param>
    /// <param name="cupboard">Id of the cupboard; empty if the player hides in a vent.</param>
    void HideAndReturn(string name, string vent = "", string cupboard = "")
    {
        for (int time = 0; time < 2; time++)
        {
            Move("is gone", vent, cupboard);
            // Comes between hiding and returning, so the reconnected client first has to take over
            // a player who is already hidden, and then let him come out.
            if (time == 1) Reconnect();
            Move("is back", ventId: "", hidingPlaceId: "");
        }

        void Move(string what, string ventId, string hidingPlaceId) => Step($"{name} {what}", () =>
        {
            // The coordinates are (2, -7.8) whether the player hides or returns. Only the ids of
            // the vent and the hiding place differ, so what changes on the screen must come from
            // them. The figure is told to update because setting the position changes only the
            // data.
            Room.FindPlayer(name)!.Position = new(2, -7.8f, ventId, hidingPlaceId, Direction.LEFT, (int)PlayerState.Idle);
            Game.GetClassicFigure(name)!.UpdatePlayerPosition();
        }, seconds: 2);
    }

    /// <summary>Lets one sabotage after the other happen and be repaired, one of them twice in a row.</summary>
    void BreakAndMend()
    {
        // Each round ends with the sabotage mended and its timer, fixes and holders removed, so
        // the second S1 starts from the same state as the first.
        foreach (string sabotage in (string[])["S3", "S1", "S1", "S2"])
        {
            Step($"{sabotage} is broken", () =>
            {
                // In the room's data, a sabotage is "done" as long as it lasts.
                Room.Sabotages = [new() { Id = sabotage, Enabled = true, IsDone = true }];
                // One entry is made for each place that the rules name for this sabotage, so the
                // list follows the rules if they change. An unknown id would fail here.
                Room.SabotageFixes = [.. Game.MischiefOf(sabotage)!.Fixes.Keys.Select(fix => new Protocol.Rooms.Classic.Task { Id = fix, Enabled = true })];
                Room.Timers![TimerType.SABOTAGE_WIN_IN] = TimerOf(TimerType.SABOTAGE_WIN_IN, 45.5f);
                PublishEvent(new SabotageDoneEvent { TaskId = sabotage, SabotageTime = 45_000 });
            }, seconds: 2);
            foreach (string name in (string[])["Ann", "Cat"])
            {
                // One step for each player, so the journal holds both states: first only Ann holds
                // a place, then Ann and Cat do.
                Step($"{name} holds it", () =>
                {
                    // The players have to hold different places. Their names serve as places here.
                    Room.FindPlayer(name)!.PlayerCustomData = new() { TouchDownLocation = name };
                    // The message is empty and only announces a change. The client has to read the
                    // new places from the players in the room.
                    Game.SFS.OnServerResponse(RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED, new());
                }, seconds: 0.3f);
            }
            Step("is mended", () =>
            {
                // Clears the places of all players; otherwise Ann and Cat would already be holding
                // them when the next sabotage begins.
                foreach (Player player in Room.Players) player.PlayerCustomData = null;
                Room.Timers!.Remove(TimerType.SABOTAGE_WIN_IN);
                Room.SabotageFixes = [];
                Room.Sabotages![0].IsDone = false;
                PublishEvent(new SabotageFixedEvent { TaskId = sabotage, FixedByPlayerId = "Ann" });
            }, seconds: 2);
        }
    }

    /// <summary>
    /// Takes the maze once through its states, from STARTING back to AVAILABLE. Ann is always the
    /// one named in the state. In COPS_N_ROBBERS only Ann and Cat run, and Mop watches. In
    /// MURDER_MYSTERY everyone alive runs except spectators, so Mop takes part in the news test but
    /// not when he is a spectator. The extra message during the ejection is sent only if he runs.
    /// </summary>
    void RunThroughMaze()
    {
        List<string> runners = ["Ann", "Cat"];
        if (Room.GameSettings!.Mode == GameMode.MURDER_MYSTERY)
            runners = [.. Room.Players.Where(player => player is { IsAlive: true, IsSpectator: false }).Select(player => player.Id)];
        foreach (var status in new[] { MazeStatus.STARTING, MazeStatus.IN_MAZE, MazeStatus.IN_MAZE_EJECTION, MazeStatus.IN_COOLDOWN, MazeStatus.AVAILABLE })
        {
            Step($"the maze is {status}", () =>
            {
                Room.MazeState = new() { MazeStatus = status, MazeIndex = 1, PlayerId = "Ann", ForPlayers = runners };
                // The timer starts anew at 9.5 for each state and is still in the collection when
                // the method ends.
                Room.Timers![TimerType.MAZE_TIMER] = TimerOf(TimerType.MAZE_TIMER, 9.5f);
                PublishEvent(new MazeStateUpdatedEvent());
                // This message must not be shown, since it would cover the text that says how the player's race ended.
                if (status == MazeStatus.IN_MAZE_EJECTION && runners.Contains("Mop"))
                    InGameManager.Instance!.InitConsoleMessage("Ben has done it", showDelay: 0, hideDelay: 1);
            }, seconds: 2);
        }
    }

    /// <summary>Devil Hunt can be played in the prison too.</summary>
    [Theory]
    [InlineData(GameMap.MANSION, "meeting")]
    [InlineData(GameMap.PRISON, "meeting_prison")]
    public void Devil_Hunt_continues_after_a_meeting_with_a_vote(GameMap map, string journal)
    {
        Enter(GameMode.MURDER_MYSTERY, journal, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f), map: map);
        Turn(GameStatus.MEETING_DISCUSSION);
        Step("Ann speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Ann"), Message = "Boo" } }));
        Press(kChat);
        Tap("KickTab");
        VoteToKick("Cat");
        Press("Escape");
        Turn(GameStatus.MEETING_VOTING);
        // The first vote is withdrawn with "No", so only the second one is confirmed.
        Tap("Seat3/Vote", "No", "Seat4/Vote", "Yes");
        Step("Ann has voted", () => PublishEvent(new PlayerVotedEvent { Id = "Ann" }));
        Room.VotingResults =
        [
            new() { ToPlayerId = "Ben", ByPlayers = ["Ann", "Cat"], Count = 2 },
            new() { ToPlayerId = "Cat", ByPlayers = ["Mop"], Count = 1 },
            new() { ToPlayerId = Player.SKIP, ByPlayers = ["Ben"], Count = 1 },
        ];
        Turn(GameStatus.MEETING_VOTING_RESULTS);
        // Set before the turn, because the event that Turn publishes doesn't say who is ejected.
        // It agrees with the results above, where Ben has two votes and Cat and skipping have one
        // each.
        Room.Ejected = "Ben";
        Turn(GameStatus.MEETING_EJECTION);
        RecordAfter(4);
        Turn(GameStatus.IN_PROGRESS);
        Hold("W");
        Turn(GameStatus.MEETING_DISCUSSION);
        ChatAboutTwo();
        Turn(GameStatus.MEETING_VOTING);
        Tap("SkipVote", "Yes");
        Turn(GameStatus.MEETING_VOTING_RESULTS);
        // The player is ejected from a meeting that they called themselves.
        Room.Ejected = "Mop";
        Me.IsDead = true;
        Room.MeetingCalledBy = "Mop";
        Turn(GameStatus.MEETING_EJECTION);
        RecordAfter(4);
        Turn(GameStatus.IN_PROGRESS);
        // A third meeting, which Mop now sees as a dead player, since IsDead stays set. He only
        // reads what Cat writes and doesn't vote.
        Turn(GameStatus.MEETING_DISCUSSION);
        Step("Cat speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Cat"), Message = "Boo" } }));
        Turn(GameStatus.MEETING_VOTING);
        CloseJournal();

        // Replaces all timers of the room with the one that counts down to the next status.
        // Whatever a status shows, such as VotingResults or Ejected, has to be set before the
        // call.
        void Turn(GameStatus status) => Step($"{status}", () =>
        {
            Room.GameStatus = status;
            Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 9.5f));
            PublishEvent(new GameStatusUpdatedEvent());
        });
    }

    /// <summary>Sends a ready-made chat message with gaps for two players.</summary>
    void ChatAboutTwo()
    {
        ReadHeroes();
        // Done before the chat opens, since the players are offered there under the names of their
        // heroes, ROCCO and ZUZU, and not as Ann and Cat.
        foreach (var (name, hero) in ((string, string)[])[("Ann", "IGS-1-1"), ("Cat", "IGS-2-1")]) Room.FindPlayer(name)!.Hero = new() { heroAvatarId = hero };
        Press(kChat);
        Tap("Handle");
        TapOn("WHO?", "I saw (A) near (B).");
        Tap("OptionROCCO");
        // The player in the first gap isn't offered for the second.
        Assert.Null(Quorrels.Elements.Find("OptionROCCO"));
        Tap("OptionZUZU");
        RecordAfter(1);
        Press("Escape");
        // Otherwise the figures of the heroes would have to be loaded for the next meeting.
        foreach (Player player in Room.Players) player.Hero = null;
    }

    /// <summary>
    /// Looks only at the template of the player, without a match. The order decides what is drawn
    /// on top only within one layer, so the layers are compared first. An equal order fails too.
    /// </summary>
    [Fact]
    public void The_hole_of_a_vent_opens_below_the_player_who_enters()
    {
        var figure = Content.Get<Template>("MansionPlayer")!.Make();
        var hole = figure.Find("Puff")!.Get<Skeleton>()!;
        var body = figure.Find("Avatar")!.Get<Skeleton>()!;
        Assert.Equal(body.SortLayer, hole.SortLayer);
        Assert.True(hole.SortOrder < body.SortOrder);
    }

    [Fact]
    public void The_emote_wheel_closes_after_a_while_but_not_while_the_player_chooses()
    {
        Enter(GameMode.MURDER_MYSTERY, journal: null, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        Hand.Tap(Quorrels.Elements.MiddleOf(Quorrels.Elements.Find("Emote")!), rest: 0.5f);
        // Read while the wheel is open, because the emote is needed as a resting place for the
        // mouse after the wheel has closed.
        var emotePosition = Quorrels.Elements.MiddleOf(Quorrels.Elements.Find("Emote1")!);
        // Over an emote, the wheel is still open after 6 seconds. Once the mouse is back on the
        // button, it is open after 4 seconds and closed after 4 + 2 = 6. The rows build on each
        // other and can't be reordered.
        foreach (var (pointedAt, seconds, isOpen) in new[] { ("Emote1", 6, true), ("Emote", 4, true), ("Emote", 2, false) })
        {
            Hand.Move(Quorrels.Elements.MiddleOf(Quorrels.Elements.Find(pointedAt)!));
            App.Advance(seconds);
            Assert.Equal(isOpen, QZEmojiHandler.instance!.isEmoteWheelOpen);
        }
        // When a key has opened the wheel, an emote may lie under the resting mouse. That must not keep the wheel open.
        Hand.Move(emotePosition);
        InputQueue.Post(new(InputKind.KeyDown, Text: kEmotes));
        App.Advance(0.1f);
        InputQueue.Post(new(InputKind.KeyUp, Text: kEmotes));
        Assert.True(QZEmojiHandler.instance!.isEmoteWheelOpen);
        // The same 6 seconds over the same emote as in the first row above, but here the mouse
        // hasn't moved since the wheel opened, so the wheel has to close.
        App.Advance(6);
        Assert.False(QZEmojiHandler.instance!.isEmoteWheelOpen);
    }

    [Fact]
    public void A_spectator_of_Devil_Hunt_can_switch_between_players()
    {
        var me = MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f);
        // Set before Enter, so that the match already starts with him as a spectator.
        me.IsSpectator = true;
        me.InGameStatus = PlayerInGameStatus.SPECTATING;
        Enter(GameMode.MURDER_MYSTERY, "watcher", me, () =>
        {
            UIManager.Instance.CloseScreen(ScreenId.RoleRevealScreenId, playAnimation: false);
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        });
        Step("looks into the garden", () => PutMeAt(new(28.5f, -31.5f)));
        // The three taps on "Follow" switch it on, off and on again. Somebody must be followed at
        // the end, since the next step reads followPlayer.
        Tap("Follow", "Next", "Next", "Previous", "Follow", "Follow");
        Step("whom he follows is caught", () => Catch("Ben", SpectatorInGameUI.Instance!.followPlayer!.Id), seconds: 3);
        Tap("Follow", "Next");
        Step("whom he follows leaves", () =>
        {
            // The id is kept because followPlayer may change as soon as the others learn that this
            // player has left.
            string left = SpectatorInGameUI.Instance!.followPlayer!.Id;
            Room.FindPlayer(left)!.LeftReason = LeaveGameReason.DISCONNECTION;
            PublishEvent(new PlayerLeftEvent { Id = left });
        });
        RunThroughMaze();
        CloseJournal();
    }

    [Fact]
    public void A_touch_moves_the_player_with_the_chosen_kind_of_joystick()
    {
        Enter(GameMode.HIDE_N_SEEK, "sticks", MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        System.Numerics.Vector2 stickPosition = new(208, 288);
        foreach (bool isFixed in new[] { true, false })
        {
            string kind = isFixed ? "fixed" : "floating";
            Game.ProfileManager.isFixedJoystick = isFixed;
            // Each kind of stick is touched at (208, 288) and 240 further right, at (448, 288),
            // which makes four pushes. Each goes up by 110, for example from (208, 288) to (208,
            // 398).
            foreach (var (where, at) in new[] { ("on its place", stickPosition), ("beside it", stickPosition + new System.Numerics.Vector2(240, 0)) })
            {
                Step($"a {kind} stick is pushed up {where}", () =>
                {
                    InputQueue.Post(new(InputKind.PointerDown, at, Finger: 1));
                    // Lets the client handle the touch before the finger moves. The finger is
                    // lifted only after the step, so the journal shows the stick while it is
                    // pushed.
                    App.Advance(0.1f);
                    InputQueue.Post(new(InputKind.PointerMoved, at + new System.Numerics.Vector2(0, 110), Finger: 1));
                }, seconds: 0.2f);
                InputQueue.Post(new(InputKind.PointerUp, at, Finger: 1));
                App.Advance(0.2f);
            }
        }
        CloseJournal();
    }

    /// <summary>Where the local player has something to do: at a hiding place, a vent or the task, depending on mode and role.</summary>
    static System.Numerics.Vector2 PlaceOf(string task) => Room.GameSettings!.Mode switch
    {
        GameMode.HIDE_N_SEEK => HiddenManager.Instance!.Places[0].trExitLocation,
        GameMode.MURDER_MYSTERY when Me.IsDevil => VentManager.Instance!.Vents[0].Thing.Node.WorldPosition,
        _ => ActionableObjectManager.gameTaskList.First(thing => thing.sTaskId == task).Node.WorldPosition,
    };

    static void SetAllInvincible(bool isInvincible)
    {
        // Changes only the data of those who are in the room now, and publishes no event.
        foreach (var player in Room.Players) player.IsInvincible = isInvincible;
    }

    /// <summary>Approaches the body of Ann: at first it is too far away to report, then near enough.</summary>
    void ApproachBody()
    {
        // Only the first factor is out of reach. With a reach of 4, for example, he would stand at
        // x = -4.2, -3.8 and -2.8. The distance is taken from the rules, so the steps stay on the
        // right side of the limit if it changes.
        foreach (float factor in (float[])[1.05f, 0.95f, 0.7f])
        {
            float distance = Game.DeductionRules.Reach.Report * factor;
            // Ann's body lies at x = 0.
            Step($"stands {factor} times as far from Ann as he can report her", () => PutMeAt(new(-distance, -7.8f)));
        }
    }

    /// <summary>Chooses two things on the devil's sabotage map. Each time, something breaks and is repaired again.</summary>
    void Sabotage()
    {
        // In the room's data, a sabotage is "done" as long as it lasts.
        var sabotage = new Protocol.Rooms.Classic.Task { Id = "S1", Enabled = true };
        // The room holds this same object, so setting IsDone in the steps below changes the room's
        // data directly. No event is published. S1 is what breaks both times, whichever place was
        // tapped on the map.
        Room.Sabotages = [sabotage];
        for (int time = 0; time < 2; time++)
        {
            Press(kSabotageMap);
            TapOn(time == 0 ? "HELL'S GATE" : "MAZE");
            Step("it is broken", () => sabotage.IsDone = true);
            Step("it is mended", () => sabotage.IsDone = false);
        }
    }
}
