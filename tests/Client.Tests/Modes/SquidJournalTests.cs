/*
 * Plays the rounds of the Playground and the tasks and votes of Playground Island in a staged
 * room, with one journal for each case. The tests act as the room: they change the data of Room
 * first and then publish the event, or call Turn with the new status, that lets the client react.
 * Play is the common script, which calls a helper for the rounds that need input of their own. The
 * autopilot tests instead listen to the commands that the client sends and answer them as the room
 * would. Each test begins with Enter and closes its journal after the last recorded step.
 */
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Tarsel;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

public sealed class SquidJournalTests : StagedSquid
{
    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, "doll")]
    [InlineData(SquidGameType.HONEYCOMB, "biscuit")]
    [InlineData(SquidGameType.TUG_OF_WAR, "rope")]
    [InlineData(SquidGameType.MARBLES, "marbles")]
    [InlineData(SquidGameType.GLASS_BRIDGE, "bridge")]
    public void Each_round_of_the_Playground_is_played(SquidGameType round, string journal)
    {
        Enter(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, round, journal);
        Play();
    }

    /// <summary>
    /// The first case stays on the island and goes on to the votes. The second plays a round under
    /// the island's rules, where a fall doesn't kill and the room returns to the island.
    /// </summary>
    [Theory]
    [InlineData(GameStatus.IN_ISLAND, SquidGameType.NONE, "island")]
    [InlineData(GameStatus.IN_PROGRESS, SquidGameType.GLASS_BRIDGE, "island_bridge")]
    public void Two_squads_do_tasks_and_play_a_round_on_Playground_Island(GameStatus status, SquidGameType round, string journal)
    {
        Enter(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, status, round, journal);
        Play();
    }

    /// <summary>
    /// Runs the script that both theories above share. The mode decides whether players die, and
    /// the status whether the end is a vote or the result of a round.
    /// </summary>
    void Play()
    {
        Step("the clock runs", () => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 12.5f), (TimerType.TURN_TIMER, 8.5f)));
        RecordAfter(1, 1);
        Hold("W", "A", "S", "D");
        Press("Space", "Up", "E", "Down");
        RecordAfter(1);
        if (Room.CurrentSquidGame == SquidGameType.TUG_OF_WAR)
        {
            // Pulls the rope to one side and then past the middle to the other, so the journal has
            // both.
            foreach (float rope in (float[])[2, -2]) Step($"the rope is at {rope}", () => Room.SquidGameData!.tugOfWarRopeAt = rope);
        }
        if (Room.CurrentSquidGame == SquidGameType.HONEYCOMB) Stray();
        if (Room.CurrentSquidGame == SquidGameType.GLASS_BRIDGE) CrossBridge();
        if (Room.CurrentSquidGame == SquidGameType.MARBLES) ThrowMarbles();
        Step("Ann sulks", () => PublishEvent(new AnimationDataEvent
        {
            AnimationData = new() { Type = AnimationType.EMOTE, PlayerId = new("Ann"), ReactionEmojiId = 3 },
        }));
        foreach (bool isLost in new[] { true, false })
        {
            Step(isLost ? "Ann's line breaks" : "she is back", () =>
            {
                // The same event reports the loss and the return. Only this flag tells them apart,
                // so it has to be set before the event is published.
                Room.FindPlayer("Ann")!.AboutToBeDisconnected = isLost;
                PublishEvent(new PlayerConnectedUpdatedEvent { Id = "Ann" });
            });
        }
        Step("Ann is out", () =>
        {
            var ann = Room.FindPlayer("Ann")!;
            // Only SQUID_ROYALE kills a player who is out. On the island Ann just sits out the
            // current game, which the custom data below says in both modes.
            ann.IsDead = Room.GameSettings!.Mode == GameMode.SQUID_ROYALE;
            ann.PlayerCustomData = new() { IsEliminatedCurrentGame = true };
            PublishEvent(new PlayerCustomDataUpdatedEvent { Id = "Ann" });
        });
        RecordAfter(2);
        // On the island there is no round to finish, so the script goes on to the tasks and votes
        // instead.
        if (Room.GameStatus == GameStatus.IN_ISLAND) Vote();
        else
        {
            Step("Cat is through", () =>
            {
                // Getting through a round counts as a task. It has to be marked as done before the
                // event that names it.
                Room.FindPlayer("Cat")!.Tasks = [new() { Id = Util.GetSRTaskID(), IsDone = true }];
                PublishEvent(new TaskCompletedEvent { TaskId = Util.GetSRTaskID() });
            });
            foreach (string name in (string[])["Ben", "Mop"])
            {
                // Ben falls first and then Mop, the local player. Each step lasts as long as the
                // kill animation of 2000 ms, so that the first fall is over before the second
                // begins.
                Step($"{name} falls", () =>
                {
                    var fallen = Room.FindPlayer(name)!;
                    bool isOut = Room.GameSettings!.Mode == GameMode.SQUID_ROYALE;
                    fallen.IsDead = isOut;
                    fallen.PlayerCustomData = new() { IsEliminatedCurrentGame = true };
                    // Nobody is eliminated on the island.
                    PublishEvent(isOut ? new PlayerKilledEvent { VictimId = name, KillAnimationTimeout = 2000 }
                        : new PlayerCustomDataUpdatedEvent { Id = name });
                }, seconds: 2);
            }
            RecordAfter(2);
            if (Room.CurrentSquidGame == SquidGameType.MARBLES) HearOfOthers();
            // The local player has fallen, too, and still tries to move.
            Hold("D", "S");
            Turn(GameStatus.IN_PROGRESS_CUTSCENE);
            // The royale shows the result of the round, while the island takes its players back
            // for further tasks.
            Turn(Room.GameSettings!.Mode == GameMode.SQUID_ROYALE ? GameStatus.IN_PROGRESS_RESULT : GameStatus.IN_ISLAND);
            // The button is the same after each round, so one of them is enough.
            if (Room.CurrentSquidGame == SquidGameType.RED_LIGHT_GREEN_LIGHT) Tap("ToRewards");
        }
        CloseJournal();
    }

    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, "doll_won")]
    [InlineData(SquidGameType.HONEYCOMB, "biscuit_won")]
    [InlineData(SquidGameType.TUG_OF_WAR, "rope_won")]
    [InlineData(SquidGameType.GLASS_BRIDGE, "bridge_won")]
    public void The_autopilot_survives_each_round_of_the_Playground(SquidGameType round, string journal)
    {
        Enter(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, round, journal);
        var me = Room.FindPlayer("Mop")!;
        var trace = Game.SFS.traceSent;
        // Takes the place of the handler that was there but still calls it first, so whatever
        // listened before goes on hearing each command.
        Game.SFS.traceSent = (command, data) =>
        {
            trace?.Invoke(command, data);
            // When the autopilot has finished the round, the room confirms it.
            if (command != RoomSendCommands.COMPLETE_TASK) return;
            me.Tasks = [new() { Id = Util.GetSRTaskID(), IsDone = true }];
            // Posted instead of published on the spot, so that the answer doesn't reach the client
            // while it is still sending the command.
            App.Post(() => PublishEvent(new TaskCompletedEvent { TaskId = Util.GetSRTaskID() }));
        };
        bool isRope = round == SquidGameType.TUG_OF_WAR;
        float roundTime = isRope ? 12 : 60;
        Step("the clock runs", () => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, roundTime)));
        SquidAutopilot.Switch(on: true);
        // Limits the loop in case the autopilot never gets through. Both limits stay within the
        // time on the clock: 4 * 2.5 = 10 of 12 seconds for the rope, and 16 * 2.5 = 40 of 60 for
        // the others.
        int maxSteps = isRope ? 4 : 16;
        for (int steps = 0; steps < maxSteps && !SquidRound.IsThrough(me); steps++)
        {
            RecordAfter(2.5f);
            // Moves the rope towards the player's team. The other rounds ignore this.
            Room.SquidGameData!.tugOfWarRopeAt += 0.8f;
        }
        RecordAfter(3);
        // Named before the status changes, so that the cutscene and the result find the winners in
        // the room.
        Room.Winners = ["Mop", "Ann"];
        Turn(GameStatus.IN_PROGRESS_CUTSCENE);
        RecordAfter(3);
        Turn(GameStatus.IN_PROGRESS_RESULT);
        RecordAfter(4);
        Room.Winner = PlayerRole.PUMBLE;
        // The results of the whole match need the winning role and the status of each player, so
        // both are set before the turn to GAME_END.
        foreach (Player player in Room.Players) player.InGameStatus = PlayerInGameStatus.IN_GAME_END;
        Turn(GameStatus.GAME_END);
        RecordAfter(3, 3);
        CloseJournal();
    }

    /// <summary>The spectator sees the others run, jump and fall, and may walk around meanwhile and leave at the end.</summary>
    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, "doll_watched")]
    [InlineData(SquidGameType.GLASS_BRIDGE, "bridge_watched")]
    public void A_spectator_of_a_Playground_round_sees_the_others_play(SquidGameType round, string journal)
    {
        // Has to be set before Enter, which stages the room for a player or for a spectator.
        mWatches = true;
        Enter(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, round, journal);
        Step("the clock runs", () => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 12.5f)));
        Hold("D");
        Press("Space", "Up");
        Step("Cat leaps or runs", () =>
        {
            var cat = Room.FindPlayer("Cat")!;
            // Serves both rounds: the position and the walking state make Cat run across the
            // field, and the cell and tile below make her leap on the bridge.
            cat.Position = new(5, 1, ventId: null, hiddenAtId: null, Direction.RIGHT, (int)PlayerState.Walk);
            cat.PlayerCustomData = new() { CellIndex = 0, TileIndex = 1, IsMoving = true };
            PublishEvent(new PlayerCustomDataUpdatedEvent { Id = "Cat" });
        });
        Step("Ben falls", () =>
        {
            Room.FindPlayer("Ben")!.IsDead = true;
            PublishEvent(new PlayerKilledEvent { VictimId = "Ben", KillAnimationTimeout = 2000 });
        }, seconds: 3);
        Room.Winners = ["Ann", "Cat"];
        Turn(GameStatus.IN_PROGRESS_CUTSCENE);
        Turn(GameStatus.IN_PROGRESS_RESULT);
        CloseJournal();
        // Remembered to recognise that the spectator has left. This happens after the journal is
        // closed, so the way out isn't part of the recording.
        string scene = Scenes.Active;
        Hand.Tap(Quorrels.Elements.MiddleOf(Quorrels.Elements.Find("WayOut/Quit")!));
        TestGame.Until(() => Scenes.Active != scene);
    }

    /// <summary>Moves the pin out of the groove and back again. The biscuit cracks a little, but doesn't break.</summary>
    void Stray()
    {
        foreach (string key in (string[])["W", "S"])
        {
            Step($"strays with {key}", () => InputQueue.Post(new(InputKind.KeyDown, Text: key)), seconds: 2);
            // Released only after the step, which holds the key down for two seconds. The short
            // advance lets the release take effect before the opposite key goes down.
            InputQueue.Post(new(InputKind.KeyUp, Text: key));
            App.Advance(0.1f);
        }
    }

    /// <summary>Jumps twice, each time onto a pane that holds. Ann jumps in between.</summary>
    void CrossBridge()
    {
        Press("Up");
        // Ann's cell and tile are the same in both events. IsMoving alone tells whether she is
        // still in the air or has landed on the pane.
        foreach (bool isMoving in new[] { true, false })
        {
            Step(isMoving ? "Ann jumps" : "Ann has landed", () =>
            {
                Room.FindPlayer("Ann")!.PlayerCustomData = new() { CellIndex = 0, TileIndex = 1, IsMoving = isMoving };
                PublishEvent(new PlayerCustomDataUpdatedEvent { Id = "Ann" });
            });
        }
        Press("Down");
        RecordAfter(2);
    }

    /// <summary>Plays three rounds of marbles. Ann wins the first, the player the others.</summary>
    void ThrowMarbles()
    {
        var pair = Room.Teams![0];
        foreach (var (number, winner) in new[] { "Ann", "Mop", "Mop" }.Index())
        {
            // The targets are 5, 6 and 7 units away, as the index starts at 0.
            var round = new RoundData { TargetDistance = 5 + number };
            pair.Rounds.Add(round);
            // Counts from 0 and points into Rounds, so the round has to be added before. The
            // titles of the steps add 1.
            pair.CurrentRound = number;
            foreach (string thrower in pair.PlayersInTeam)
            {
                // The winner's 5 is nearer to each of the targets 5, 6 and 7 than the loser's 3,
                // so the throws agree with the winner that is set afterwards.
                var turn = new TurnData { ByPlayerId = thrower, Force = 7, Angle = 60, ThrownDistance = thrower == winner ? 5 : 3 };
                round.Turns.Add(turn);
                // The states have to come in this order. The local player can aim only while his
                // turn is at START, so his key presses belong between this and THROWN.
                Change(turn, TurnState.START);
                if (thrower == "Mop") Throw(number);
                Change(turn, TurnState.THROWN);
                Change(turn, TurnState.LANDED);
            }
            round.WonBy = winner;
        }
        // The other pair is still playing when this one has finished.
        var turnOfBen = new TurnData { ByPlayerId = "Ben", TurnState = TurnState.START };
        Room.Teams[1].Rounds.Add(new() { TargetDistance = 5, Turns = [turnOfBen] });
        // With a position, Ben would look idle instead of holding a marble.
        Room.FindPlayer("Ben")!.Position = null;
        Step("the pair has a winner", () =>
        {
            // Mop has won two of the three rounds. The event carries the last turn of the last
            // round, as no new turn has begun.
            pair.WonBy = "Mop";
            PublishEvent(new TeamUpdatedEvent { TeamId = pair.Id, CurrentTurnData = pair.Rounds[^1].Turns[^1] });
        }, seconds: 2);
        RecordAfter(1);
        Step("Ben throws", () =>
        {
            turnOfBen.TurnState = TurnState.THROWN;
            PublishEvent(new TeamUpdatedEvent { TeamId = Room.Teams[1].Id, CurrentTurnData = turnOfBen });
        }, seconds: 0.3f);
        RecordAfter(1.7f);

        // Changes the state before the event that reports it. The step gives each state 1.5
        // seconds, so that the movement it starts can be seen.
        void Change(TurnData turn, TurnState state) => Step($"round {pair.CurrentRound + 1}, {turn.ByPlayerId}: {state}", () =>
        {
            turn.TurnState = state;
            PublishEvent(new TeamUpdatedEvent { TeamId = pair.Id, CurrentTurnData = turn });
        }, seconds: 1.5f);

        // Stops the power bar early in the first round and late in the second. In the third one the room throws for the player.
        void Throw(int number)
        {
            // The first press comes too early, before the aiming begins. The second chooses the angle and starts the power bar.
            Press("Space", "Space");
            if (number == 2) return;
            RecordAfter(number == 0 ? 0.4f : 1.7f);
            Press("Space");
        }
    }

    /// <summary>Lets Cat win against Ben, which the client announces.</summary>
    void HearOfOthers()
    {
        // The pair of Ben and Cat is still open here, because ThrowMarbles ends only the first
        // one.
        var pair = Room.Teams![1];
        pair.WonBy = "Cat";
        Step("Cat wins against Ben", () => PublishEvent(new TeamUpdatedEvent { TeamId = pair.Id, CurrentTurnData = new() }));
    }

    /// <summary>The player's squad finishes its tasks and votes on the next game. The other squad then votes on the game after that.</summary>
    void Vote()
    {
        Step("all tasks of mine are done", () =>
        {
            Room.SquidIslandData!.PumbleTasks![0].IsDone = true;
            PublishEvent(new TaskCompletedEvent { TaskId = "mine" });
        });
        Step("Ann presses the buzzer", () => PublishEvent(new PlayerEmergencyCalledEvent { ById = "Ann" }), seconds: 2);
        // The order matters below: the keys 1 to 3 and the indexes into GamesForVote both follow
        // it.
        SquidGameType[] games = [SquidGameType.HONEYCOMB, SquidGameType.MARBLES, SquidGameType.GLASS_BRIDGE];
        var island = Room.SquidIslandData!;
        Room.MeetingCalledBy = "Ann";
        island.MaxRounds = 5;
        island.VoteBy = PlayerRole.PUMBLE;
        island.GamesForVote = [.. games.Select(game => new SquidIslandGameData { Game = game })];
        Turn(GameStatus.MEETING_VOTING);
        RecordAfter(4);
        // Chooses the second game but doesn't confirm it, and then votes for the first.
        Press("2");
        Tap("No");
        Press("1");
        Tap("Yes");
        Step("Ann votes", () => PublishEvent(new PlayerVotedEvent { Id = "Ann" }));
        Room.CurrentSquidGame = SquidGameType.HONEYCOMB;
        // Index 0 is the honeycomb, which the player has just confirmed with the first key. The
        // votes and the chosen game are set before the turn, because the results show them.
        island.GamesForVote[0].Votes = ["Mop", "Ann"];
        Turn(GameStatus.MEETING_VOTING_RESULTS);
        RecordAfter(4);
        Turn(GameStatus.IN_ISLAND);
        island.PlayedGames = [new() { Game = SquidGameType.HONEYCOMB, WonBy = PlayerRole.PUMBLE }];
        island.VoteBy = PlayerRole.DEVIL;
        // The honeycomb has been played and drops out, which moves the others up: marbles are now
        // at 0 and the glass bridge at 1. So Cat's vote at index 1 below fits the next game.
        island.GamesForVote = [.. games.Skip(1).Select(game => new SquidIslandGameData { Game = game })];
        Turn(GameStatus.MEETING_VOTING);
        // The player has no vote now, so the key does nothing.
        Press("2");
        Step("Cat votes", () => PublishEvent(new PlayerVotedEvent { Id = "Cat" }));
        Room.CurrentSquidGame = SquidGameType.GLASS_BRIDGE;
        island.GamesForVote[1].Votes = ["Cat"];
        Turn(GameStatus.MEETING_VOTING_RESULTS);
        RecordAfter(4);
    }

    [Fact]
    public void The_autopilot_collects_items_and_does_tasks_on_Playground_Island()
    {
        const string cookies = "si.cl.ck", puzzle = "si.mg.ptc";
        Enter(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_ISLAND, SquidGameType.NONE, "island_work");
        var island = Room.SquidIslandData!;
        // Two tasks of different kinds: the first is finished by collecting two cookies, the
        // second by playing its puzzle.
        island.PumbleTasks = [new() { Id = cookies, Enabled = true, ItemType = MapItemType.COOKIE, ItemsNeeded = 2 }, new() { Id = puzzle, Enabled = true }];
        Step("things lie about", () =>
        {
            var here = Game.GetMySRPlayerController()!.Node.WorldPosition;
            // Takes the four places nearest to the player, twice as many as the task needs, which
            // keeps the walk short.
            var nearest = MapThings.Layout!.Items.OrderBy(place => System.Numerics.Vector2.Distance(place.At, here)).Take(4);
            island.Items = [.. nearest.Select(place => new MapItem { LocationId = place.LocationId, ItemType = MapItemType.COOKIE })];
            // The items were put into the room without an event, so the map has to be told to draw
            // them.
            SILCollectableManagerScript.Instance!.ReDrawMapItems();
        });
        var trace = Game.SFS.traceSent;
        // Stands in for the room: each of these three commands gets its answer from here, and
        // without one the autopilot's work would never be confirmed. The answers are posted, so
        // that they come after the client has finished sending.
        Game.SFS.traceSent = (command, data) =>
        {
            trace?.Invoke(command, data);
            if (command == RoomSendCommands.COLLECT_ITEM) App.Post(() => Collect(data.GetInt(MapItem.LOCATION_ID)));
            // A finished task sent by the client can only mean the puzzle here, since the cookies
            // are completed by Collect when enough of them are there.
            if (command == RoomSendCommands.COMPLETE_TASK) App.Post(FinishPuzzle);
            if (command == RoomSendCommands.EMERGENCY_MEETING) App.Post(() => PublishEvent(new PlayerEmergencyCalledEvent { ById = "Mop" }));
        };
        SquidAutopilot.Switch(on: true);
        // Ends when the pressed buzzer is announced, or after 12 * 4 = 48 seconds if the autopilot
        // doesn't get that far.
        for (int steps = 0; steps < 12 && !UIManager.Instance.IsOpen(ScreenId.BuzzerPressedPopupId); steps++) RecordAfter(4);
        CloseJournal();

        void Collect(int location)
        {
            // Throws if the location is unknown or occurs twice, so a wrong command from the
            // client doesn't pass unnoticed.
            var item = island.Items!.Single(item => item.LocationId == location);
            item.Collected = true;
            var task = island.MyTasks.Single(task => task.Id == cookies);
            task.ItemsCollected++;
            PublishEvent(new SquidIslandDataUpdatedEvent { Item = item });
            // The comparison is for equality, so the task is finished just once: the first cookie
            // makes it 1 of 2, the second 2 of 2, and a third would only raise the count.
            if (task.ItemsCollected == task.ItemsNeeded) Finish(task);
        }

        void FinishPuzzle() => Finish(island.MyTasks.Single(task => task.Id == puzzle));

        static void Finish(Protocol.Rooms.Classic.Task task)
        {
            task.IsDone = true;
            PublishEvent(new TaskCompletedEvent { TaskId = task.Id });
        }
    }
}
