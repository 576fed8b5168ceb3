using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>What happens around the rounds: who is shown before them, the countdown, mistakes, tasks on the island, and the winners.</summary>
public sealed class SquidMatchJournalTests : StagedSquid
{
    /// <summary>
    /// The screen shows a photograph, the player's pair or two towers, depending on the round. Before the last round it is also shown to an eliminated player.
    /// </summary>
    [Fact]
    public void The_remaining_players_are_shown_before_each_round_of_the_Playground()
    {
        Enter(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, SquidGameType.RED_LIGHT_GREEN_LIGHT, "reveal_playground");
        foreach (var round in new[] { SquidGameType.RED_LIGHT_GREEN_LIGHT, SquidGameType.HONEYCOMB, SquidGameType.TUG_OF_WAR, SquidGameType.MARBLES })
        {
            Reveal(round);
            if (round == SquidGameType.TUG_OF_WAR)
            {
                // The other team loses, so that only the player's pair is left for the marbles.
                Room.FindPlayer("Ben")!.IsDead = true;
                Room.FindPlayer("Cat")!.IsDead = true;
            }
        }
        foreach (bool isOut in new[] { false, true })
        {
            Room.FindPlayer("Mop")!.IsDead = isOut;
            Reveal(SquidGameType.GLASS_BRIDGE);
        }
        CloseJournal();
    }

    /// <summary>Shows the screen before a round or, for NONE, the screen at the start of a match on the island.</summary>
    void Reveal(SquidGameType round)
    {
        Room.CurrentSquidGame = round;
        Room.GameStatus = round == SquidGameType.NONE ? GameStatus.IN_ISLAND_INT : GameStatus.MATCH_INIT;
        Step($"{round} is near", () => UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId), seconds: 1);
        RecordAfter(1, 2);
        Step("it begins", () => UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)!.CloseUI(GameStatus.IN_PROGRESS), seconds: 2);
    }

    /// <summary>Shows the squads, the winners of each game and the winners of the match, once to a pumble and once to a guard.</summary>
    [Theory]
    [InlineData(PlayerRole.PUMBLE, "reveal_island")]
    [InlineData(PlayerRole.DEVIL, "reveal_island_guard")]
    public void Playground_Island_shows_its_squads_and_the_winners_of_each_game(PlayerRole mine, string journal)
    {
        Enter(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_ISLAND, SquidGameType.NONE, journal);
        Room.FindPlayer("Mop")!.PlayerRole = mine;
        Room.FindPlayer("Cat")!.PlayerRole = mine == PlayerRole.DEVIL ? PlayerRole.PUMBLE : PlayerRole.DEVIL;
        Reveal(SquidGameType.NONE);
        var island = Room.SquidIslandData!;
        island.PlayedGames = [];
        foreach (var round in new[] { SquidGameType.HONEYCOMB, SquidGameType.MARBLES, SquidGameType.GLASS_BRIDGE })
        {
            var winner = round == SquidGameType.MARBLES ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
            Room.CurrentSquidGame = round;
            island.PlayedGames.Add(new() { Game = round, WonBy = winner });
            Turn(GameStatus.IN_PROGRESS_RESULT);
            RecordAfter(3, 1, 2);
            Turn(GameStatus.IN_ISLAND);
        }
        Room.Winner = PlayerRole.PUMBLE;
        Turn(GameStatus.GAME_END);
        RecordAfter(2, 4);
        CloseJournal();
    }

    /// <summary>A mistake eliminates the player from the match or, on the island, at most from the round.</summary>
    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, false, "doll_lost")]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, true, "doll_island")]
    [InlineData(SquidGameType.HONEYCOMB, false, "biscuit_lost")]
    [InlineData(SquidGameType.HONEYCOMB, true, "biscuit_island")]
    [InlineData(SquidGameType.TUG_OF_WAR, false, "rope_lost")]
    [InlineData(SquidGameType.MARBLES, false, "marbles_late")]
    [InlineData(SquidGameType.MARBLES, true, "marbles_island")]
    [InlineData(SquidGameType.GLASS_BRIDGE, false, "bridge_lost")]
    [InlineData(SquidGameType.GLASS_BRIDGE, true, "bridge_island")]
    public void A_Playground_round_with_mistakes_is_played_from_the_countdown_to_the_results(SquidGameType round, bool isOnIsland, string journal)
    {
        var mode = isOnIsland ? GameMode.SQUID_ISLAND : GameMode.SQUID_ROYALE;
        var map = isOnIsland ? GameMap.SQUID_ISLAND : GameMap.SQUID_ROYALE;
        Enter(mode, map, GameStatus.MATCH_INIT, round, journal);
        Turn(GameStatus.READY_TO_GO);
        Step("it is near", () => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 3.5f)));
        RecordAfter(1, 1, 0.5f);
        Turn(GameStatus.IN_PROGRESS);
        Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 40.5f), (TimerType.TURN_TIMER, 8.5f));
        MakeMistakes(round);
        RecordAfter(2, 2);
        Step("Ann leaves", () =>
        {
            Room.FindPlayer("Ann")!.LeftReason = LeaveGameReason.DISCONNECTION;
            Room.FindPlayer("Ann")!.InGameStatus = PlayerInGameStatus.LEFT;
            PublishEvent(new PlayerLeftEvent { Id = "Ann" });
        });
        var me = Room.FindPlayer("Mop")!;
        me.IsDead = !isOnIsland;
        me.PlayerCustomData = new() { IsEliminatedCurrentGame = true };
        var elimination = new PlayerKilledEvent { VictimId = "Mop", KillerId = "Mop", KillAnimationTimeout = 2000 };
        if (!isOnIsland) Step("he is out", () => PublishEvent(elimination), seconds: 3);
        Room.Winners = ["Cat"];
        Room.NextStatus = GameStatus.MATCH_INIT;
        Turn(GameStatus.IN_PROGRESS_CUTSCENE);
        Turn(GameStatus.IN_PROGRESS_RESULT);
        RecordAfter(2, 3);
        CloseJournal();
    }

    void MakeMistakes(SquidGameType round)
    {
        if (round == SquidGameType.RED_LIGHT_GREEN_LIGHT)
        {
            // The player keeps running while the doll is looking.
            Press("Space", "Space", "Space", "Space", "Space");
            return;
        }
        if (round == SquidGameType.GLASS_BRIDGE)
        {
            // Space walks to the bridge, and Up jumps onto the upper pane of the first row, which breaks. Both presses of Down are ignored.
            Press("Space", "Down", "Up", "Down");
            return;
        }
        if (round == SquidGameType.TUG_OF_WAR)
        {
            RecordAfter(5);
            TapWrong();
            return;
        }
        // In a marbles round, the mistake is to throw no marble.
        if (round == SquidGameType.MARBLES) return;
        // Leaves the groove until the biscuit breaks.
        foreach (string key in (string[])["W", "W", "S", "S", "W", "W", "S", "S", "W", "W"])
        {
            Step($"holds {key}", () => InputQueue.Post(new(InputKind.KeyDown, Text: key)), seconds: 1.5f);
            InputQueue.Post(new(InputKind.KeyUp, Text: key));
            App.Advance(0.5f);
        }
    }

    /// <summary>Taps two wrong buttons, each of which blocks the player for a while.</summary>
    void TapWrong()
    {
        for (int time = 0; time < 2; time++)
        {
            TestGame.Until(() => Wrong() is not null);
            Step("taps a button with a cross", () => Hand.Tap(Quorrels.Elements.MiddleOf(Wrong()!)));
            RecordAfter(1, 2);
        }

        static Node? Wrong() => Quorrels.Elements.Visible().Find(node => node.Get<Image>()?.Sprite?.Name == "tap_wrong");
    }

    [Fact]
    public void A_player_on_Playground_Island_does_a_task_and_presses_the_buzzer()
    {
        const string puzzle = "si.mg.ptc";
        Enter(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_ISLAND, SquidGameType.NONE, "island_by_hand");
        var island = Room.SquidIslandData!;
        Step("hears what he has to do", () =>
        {
            island.PumbleTasks = [new() { Id = puzzle, Enabled = true }];
            PublishEvent(new SquidIslandDataUpdatedEvent());
            PublishEvent(new GameStatusUpdatedEvent());
        });
        Press("M", "Escape");
        foreach (string thing in (string[])["ADMIN", "SECURITY_CAM", "EMERGENCY_MEETING", puzzle])
        {
            StandAt(thing);
            Press("E", "Escape");
        }
        // The player still stands at the puzzle, and opens it again.
        Press("E");
        Step("he has done it", () => QZ_MiniTasksManager.mInstance!.EndMiniTask(delay: 0.3f), seconds: 2);
        Step("the room knows", () =>
        {
            island.MyTasks[0].IsDone = true;
            PublishEvent(new TaskCompletedEvent { TaskId = puzzle });
        }, seconds: 3);
        StandAt("EMERGENCY_MEETING");
        Press("E");
        Tap("Press");
        RecordAfter(2);
        CloseJournal();

        void StandAt(string what)
        {
            var thing = ActionableObjectManager.gameTaskList.First(thing => thing.sTaskId == what || $"{thing.buttonType}" == what);
            Step($"stands at {what}", () => Game.GetMySRPlayerController()!.SpawnAt(thing.Node.WorldPosition, withAnimation: false));
        }
    }
}
