/*
 * Stages a round of the squid modes without a server: Enter builds the whole room by hand, loads
 * the scene and starts the journal, and Turn then moves that same room from one status to the
 * next. A derived test sets mWatches before it calls Enter, because Guest reads the field while
 * the players are being created. Turn has to come after Enter, since it needs both the room and
 * the open journal.
 */
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Base class for tests of the Playground and its island. Mop, the local player, plays with Ann, and Ben with Cat.</summary>
public abstract class StagedSquid : StagedMatch
{
    protected static Game Room => Game.GameData.Game!;

    /// <summary>Changes the status of the match.</summary>
    protected void Turn(GameStatus status) => Step($"{status}", () =>
    {
        Room.GameStatus = status;
        // Replaces the whole dictionary, so timers of the previous status are gone.
        Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 9.5f));
        // The event carries no data, so the room must already hold the new status and timer when
        // it is published.
        PublishEvent(new GameStatusUpdatedEvent());
    }, seconds: 2);

    /// <summary>True if the local player is a spectator.</summary>
    protected bool mWatches;

    /// <summary>
    /// The scene depends on the mode alone; the map only goes into the settings. In the doll's
    /// timetable, 4000 ms falls into SCANNING, which begins at 3700 and lasts until 5500.
    /// </summary>
    protected void Enter(GameMode mode, GameMap map, GameStatus status, SquidGameType round, string journal)
    {
        Game.GameData.Game = new Game
        {
            GameStatus = status,
            CurrentSquidGame = round,
            SquidGameFlow = [new() { Type = round, SquadWinsNeeded = 2, TotalWinners = 2 }],
            SquidGameData = new()
            {
                // What the doll begins to do, by the milliseconds since the start of the round.
                dollStatusMap = new()
                {
                    [0] = DollStatus.SINGING,
                    [3000] = DollStatus.TURN_TO_SCAN,
                    [3700] = DollStatus.SCANNING,
                    [5500] = DollStatus.TURN_TO_SING,
                    [6200] = DollStatus.SINGING,
                    [8200] = DollStatus.TURN_TO_SCAN,
                    [8900] = DollStatus.SCANNING,
                    [10700] = DollStatus.TURN_TO_SING,
                    [11400] = DollStatus.SINGING,
                },
                // The lower pane of each row holds, except in the second row.
                glassBridge = [.. Enumerable.Range(0, 30).Select(row => row == 1 ? "T" : "B")],
            },
            SquidIslandData = new() { PumbleTasks = [new() { Id = "mine", Enabled = true }], GuardTasks = [new() { Id = "theirs", IsDone = true }] },
            GameSettings = new() { Mode = mode, Map = map, PlayerSpeed = 1, PumbleVision = 1, DevilVision = 1 },
            PlayersInclGameEnd =
            [
                Guest("Mop", PlayerRole.PUMBLE, x: 1),
                Guest("Ann", PlayerRole.PUMBLE, x: 2),
                Guest("Ben", PlayerRole.DEVIL, x: 3),
                Guest("Cat", PlayerRole.DEVIL, x: 4),
            ],
            Teams = [new() { Id = "1", PlayersInTeam = ["Mop", "Ann"] }, new() { Id = "2", PlayersInTeam = ["Ben", "Cat"] }],
            Timers = [],
        };
        bool isOnIsland = mode == GameMode.SQUID_ISLAND;
        // Open polls IsReady frame by frame, calls Begin once, and records "begins" only after the
        // opening time has run out.
        Open(isOnIsland ? "QZ_SRGameScene_SIL" : "QZ_SRGameScene", IsReady, journal, Begin);

        bool IsReady()
        {
            // Only the island waits for a layout; elsewhere this is true at once.
            bool hasMap = !isOnIsland || MapThings.Layout != null;
            return SRUIManager.IsReady && hasMap;
        }

        void Begin()
        {
            if (!isOnIsland) Scenes.Find<SRUIManager>()!.InitGameMode(v3CameraPos: default);
            Scenes.Find<SRPeople>()!.AddMissing(Room);
            SILManager.Instance?.PlayerJoinTheMatch();
            // PressAndClose presses Escape until this mode is back, so the match has to start in
            // it.
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        }
    }

    /// <summary>
    /// The team follows from the role and must agree with the Teams lists in Enter. The colours
    /// come from the first letter: M is 77, and 77 % 8 = 5, while A, B and C give 1, 2 and 3.
    /// </summary>
    Player Guest(string name, PlayerRole role, float x) => new()
    {
        Id = name,
        IsMe = name == "Mop",
        IsSpectator = mWatches && name == "Mop",
        InGameStatus = PlayerInGameStatus.IN_GAME,
        PlayerRole = role,
        Team = role == PlayerRole.PUMBLE ? "1" : "2",
        Position = new(x, 1.5f, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle),
        Avatar = new() { DisplayName = name, Color = name[0] % 8 }, // a different colour for each of the four
        PlayerCustomData = new(),
        Timers = [],
    };
}
