using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Tarsel;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

public sealed class SquidJournalTests : StagedMatch
{
    static Game Room => Game.GameData.Game!;

    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT, "doll")]
    [InlineData(SquidGameType.HONEYCOMB, "biscuit")]
    [InlineData(SquidGameType.TUG_OF_WAR, "rope")]
    [InlineData(SquidGameType.MARBLES, "marbles")]
    [InlineData(SquidGameType.GLASS_BRIDGE, "bridge")]
    public void Each_round_is_played(SquidGameType round, string journal)
    {
        Enter(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, round, journal);
        Play();
    }

    [Theory]
    [InlineData(GameStatus.IN_ISLAND, SquidGameType.NONE, "island")]
    [InlineData(GameStatus.IN_PROGRESS, SquidGameType.GLASS_BRIDGE, "island_bridge")]
    public void On_the_island_two_squads_work_and_play(GameStatus status, SquidGameType round, string journal)
    {
        Enter(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, status, round, journal);
        Play();
    }

    void Play()
    {
        See("the clock runs", () => Room.Timers = Clocks((TimerType.STATUS_CHANGE_IN, 12.5f), (TimerType.TURN_TIMER, 8.5f)));
        Pass(1, 1);
        Hold("W", "A", "S", "D");
        Press("Space", "Up", "E", "Down");
        Pass(1);
        if (Room.CurrentSquidGame == SquidGameType.TUG_OF_WAR)
        {
            foreach (float rope in (float[])[2, -2]) See($"the rope is at {rope}", () => Room.SquidGameData!.tugOfWarRopeAt = rope);
        }
        if (Room.CurrentSquidGame == SquidGameType.GLASS_BRIDGE) CrossBridge();
        if (Room.CurrentSquidGame == SquidGameType.MARBLES) ThrowMarbles();
        See("Ann is out", () =>
        {
            var ann = Room.FindPlayer("Ann")!;
            (ann.IsDead, ann.PlayerCustomData) = (Room.GameSettings!.Mode == GameMode.SQUID_ROYALE, new() { IsEliminatedCurrentGame = true });
            Tell(new PlayerCustomDataUpdatedEvent { Id = "Ann" });
        });
        Pass(2);
        if (Room.GameStatus == GameStatus.IN_ISLAND) Vote();
        else
        {
            See("Cat is through", () =>
            {
                Room.FindPlayer("Cat")!.Tasks = [new() { Id = Util.GetSRTaskID(), IsDone = true }];
                Tell(new TaskCompletedEvent { TaskId = Util.GetSRTaskID() });
            });
            foreach (string name in (string[])["Ben", "Mop"])
            {
                See($"{name} falls", () =>
                {
                    var fallen = Room.FindPlayer(name)!;
                    (fallen.IsDead, fallen.PlayerCustomData) = (Room.GameSettings!.Mode == GameMode.SQUID_ROYALE, new() { IsEliminatedCurrentGame = true });
                    Tell(new PlayerKilledEvent { VictimId = name, KillAnimationTimeout = 2000 });
                }, 2);
            }
            Turn(GameStatus.IN_PROGRESS_CUTSCENE);
            Turn(Room.GameSettings!.Mode == GameMode.SQUID_ROYALE ? GameStatus.IN_PROGRESS_RESULT : GameStatus.IN_ISLAND);
        }
        Close();
    }

    /// <summary>After me Ann jumps, and the third pane breaks.</summary>
    void CrossBridge()
    {
        Press("Up");
        foreach (bool isMoving in new[] { true, false })
        {
            See(isMoving ? "Ann jumps" : "Ann has landed", () =>
            {
                Room.FindPlayer("Ann")!.PlayerCustomData = new() { CellIndex = 0, TileIndex = 1, IsMoving = isMoving };
                Tell(new PlayerCustomDataUpdatedEvent { Id = "Ann" });
            });
        }
        Press("Down");
        Pass(2);
    }

    /// <summary>Each wins a round before the third decides.</summary>
    void ThrowMarbles()
    {
        var pair = Room.Teams![0];
        foreach (var (number, winner) in new[] { "Ann", "Mop", "Mop" }.Index())
        {
            var round = new RoundData { TargetDistance = 5 + number };
            pair.Rounds.Add(round);
            pair.CurrentRound = number;
            foreach (string thrower in pair.PlayersInTeam)
            {
                var turn = new TurnData { ByPlayerId = thrower, Force = 7, Angle = 60, ThrownDistance = thrower == winner ? 5 : 3 };
                round.Turns.Add(turn);
                foreach (var state in new[] { TurnState.START, TurnState.THROWN, TurnState.LANDED })
                {
                    See($"round {number + 1}, {thrower}: {state}", () =>
                    {
                        turn.TurnState = state;
                        Tell(new TeamUpdatedEvent { TeamId = pair.Id, CurrentTurnData = turn });
                    }, 1.5f);
                    if (thrower == "Mop" && state == TurnState.START) Press("Space", "Space");
                }
            }
            round.WonBy = winner;
        }
        See("the pair has a winner", () =>
        {
            pair.WonBy = "Mop";
            Tell(new TeamUpdatedEvent { TeamId = pair.Id, CurrentTurnData = pair.Rounds[^1].Turns[^1] });
        }, 2);
        Pass(3);
    }

    /// <summary>Whose squad has worked faster chooses what is played.</summary>
    void Vote()
    {
        See("all tasks of mine are done", () =>
        {
            Room.SquidIslandData!.PumbleTasks![0].IsDone = true;
            Tell(new TaskCompletedEvent { TaskId = "mine" });
        });
        See("Ann presses the buzzer", () => Tell(new PlayerEmergencyCalledEvent { ById = "Ann" }), 2);
        SquidGameType[] games = [SquidGameType.HONEYCOMB, SquidGameType.MARBLES, SquidGameType.GLASS_BRIDGE];
        var island = Room.SquidIslandData!;
        (island.VoteBy, island.GamesForVote) = (PlayerRole.PUMBLE, [.. games.Select(game => new SquidIslandGameData { Game = game })]);
        Turn(GameStatus.MEETING_VOTING);
        Pass(4);
        Press("2");
        Tap("No");
        Press("1");
        Tap("Yes");
        See("Ann votes", () => Tell(new PlayerVotedEvent { Id = "Ann" }));
        (island.GamesForVote[0].Votes, Room.CurrentSquidGame) = (["Mop", "Ann"], SquidGameType.HONEYCOMB);
        Turn(GameStatus.MEETING_VOTING_RESULTS);
        Pass(4);
        Turn(GameStatus.IN_ISLAND);
    }

    void Turn(GameStatus status) => See($"{status}", () =>
    {
        (Room.GameStatus, Room.Timers) = (status, Clocks((TimerType.STATUS_CHANGE_IN, 9.5f)));
        Tell(new GameStatusUpdatedEvent());
    }, 2);

    void Enter(GameMode mode, GameMap map, GameStatus status, SquidGameType round, string journal)
    {
        Game.GameData.Game = new Game
        {
            GameStatus = status,
            CurrentSquidGame = round,
            SquidGameFlow = [new() { Type = round, SquadWinsNeeded = 2 }],
            SquidGameData = new()
            {
                dollStatusMap = new()
                {
                    [0] = DollStatus.SINGING,
                    [3000] = DollStatus.TURN_TO_SCAN,
                    [3700] = DollStatus.SCANNING,
                    [5500] = DollStatus.TURN_TO_SING,
                    [6200] = DollStatus.SINGING,
                    [8200] = DollStatus.TURN_TO_SCAN,
                    [8900] = DollStatus.SCANNING,
                },
                glassBridge = [.. Enumerable.Range(0, 30).Select(pane => pane == 1 ? "T" : "B")],
            },
            SquidIslandData = new() { PumbleTasks = [new() { Id = "mine", Enabled = true }], GuardTasks = [new() { Id = "theirs", IsDone = true }] },
            GameSettings = new() { Mode = mode, Map = map, PlayerSpeed = 1 },
            PlayersInclGameEnd =
            [
                Guest("Mop", PlayerRole.PUMBLE, 1), Guest("Ann", PlayerRole.PUMBLE, 2), Guest("Ben", PlayerRole.DEVIL, 3), Guest("Cat", PlayerRole.DEVIL, 4),
            ],
            Teams = [new() { Id = "t0", PlayersInTeam = ["Mop", "Ann"] }, new() { Id = "t1", PlayersInTeam = ["Ben", "Cat"] }],
            Timers = [],
        };
        bool isOnIsland = mode == GameMode.SQUID_ISLAND;
        Open(isOnIsland ? "QZ_SRGameScene_SIL" : "QZ_SRGameScene", () => SRUIManager.IsReady && (!isOnIsland || MapThings.Layout != null), journal, () =>
        {
            if (!isOnIsland) Scenes.Find<SRUIManager>()!.InitGameMode(default);
            Scenes.Find<SRPeople>()!.AddMissing(Room);
            SILManager.Instance?.PlayerJoinTheMatch();
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        });
    }

    static Player Guest(string name, PlayerRole role, float x) => new()
    {
        Id = name,
        IsMe = name == "Mop",
        InGameStatus = PlayerInGameStatus.IN_GAME,
        PlayerRole = role,
        Team = role == PlayerRole.PUMBLE ? "t0" : "t1",
        Position = new(x, 1.5f, null, null, Direction.LEFT, 1),
        Avatar = new() { DisplayName = name, Color = name[0] % 8 },
        PlayerCustomData = new(),
        Timers = [],
    };
}
