using Protocol.Rooms;
using Protocol.Rooms.Classic;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Base class for tests of the modes with hidden roles. Mop is the local player and Ben a hunter; Ann and Cat take part too.</summary>
public abstract class StagedHunt : StagedMatch
{
    /// <summary>Keys of the buttons on the screen.</summary>
    protected const string kUse = "E", kReport = "R", kCatch = "Q", kPetPower = "Space", kSabotageMap = "F", kMap = "M", kChat = "Enter", kEmotes = "T";

    protected static Game Room => Game.GameData.Game!;
    protected static Player Me => Game.GameData.GetMyPlayer()!;

    protected void Enter(GameMode mode, string? journal, Player me, Action? begin = null, GameStatus status = GameStatus.IN_PROGRESS,
        GameMap map = GameMap.MANSION)
    {
        Game.GameData.Game = new Game
        {
            GameStatus = status,
            RefreshRate = 10,
            GameSettings = new()
            {
                Mode = mode,
                Map = mode == GameMode.COPS_N_ROBBERS ? GameMap.PRISON : map,
                PlayerSpeed = 1,
                PumbleVision = 1,
                DevilVision = 1,
                NoOfHideSpots = 10,
                HideEjectCoolDown = 25000,
                HideCoolDown = 5000,
            },
            PlayersInclGameEnd =
            [
                me,
                MakePlayer("Ann", PlayerRole.PUMBLE, x: 0),
                MakePlayer("Ben", PlayerRole.DEVIL, x: -4),
                MakePlayer("Cat", PlayerRole.PUMBLE, x: 4),
            ],
            MazeState = new() { MazeStatus = MazeStatus.AVAILABLE },
            Timers = [],
            TotalTaskCount = 8,
            CompletedTaskCount = 2,
        };
        Open("QZ_GameScene", () => GameSceneManager.Instance is { startCallDone: true }, journal, begin);
    }

    /// <summary>Publishes the event that follows a reconnection, when the client has received the whole state of the room.</summary>
    protected void Reconnect() => Step("his line was cut", () => PublishEvent(new FullStateRefreshEvent()));

    /// <summary>Moves the local player to this place at once.</summary>
    protected static void PutMeAt(System.Numerics.Vector2 place) => Game.GetMyClassicFigure()!.SpawnAt(place, withAnimation: false);

    /// <summary>Lets one player eliminate another or, in Jailbreak, capture them.</summary>
    protected static void Catch(string by, string whom)
    {
        var victim = Room.FindPlayer(whom)!;
        if (Room.GameSettings!.Mode == GameMode.COPS_N_ROBBERS)
        {
            victim.IsCaptured = true;
            PublishEvent(new CapturedEvent { CopId = by, RobberId = whom });
            return;
        }
        victim.IsDead = true;
        victim.DeadAt = victim.Position;
        PublishEvent(new PlayerKilledEvent { KillerId = by, VictimId = whom, KillAnimationTimeout = 2000 });
    }

    /// <summary>Holds two votes about kicking the player. The first fails, the second succeeds.</summary>
    protected void VoteToKick(string name)
    {
        foreach (string answer in (string[])["Cancel", "Confirm"])
        {
            bool isKicked = answer == "Confirm";
            Room.Timers![TimerType.KICK_VOTE_IN] = TimerOf(TimerType.KICK_VOTE_IN, 20.5f);
            Room.KickByVotesState = new() { ToPlayer = name, VotesNeeded = 3, KickVotes = ["Ann"] };
            Step($"Ann wants {name} to go", () => PublishEvent(new VoteKickStartedEvent { StartedByPlayerId = "Ann" }));
            Tap(answer);
            Step("the others vote", () =>
            {
                Room.KickByVotesState.KickVotes = isKicked ? ["Ann", "Mop", "Ben"] : ["Ann"];
                Room.KickByVotesState.SkipVotes = isKicked ? [] : ["Mop", "Ben"];
                PublishEvent(new VoteKickUpdatedEvent());
            });
            string result = isKicked ? $"{name} has to go" : $"{name} may stay";
            string kickedId = isKicked ? name : "";
            Step(result, () => PublishEvent(new VoteKickEndedEvent { KickedPlayerId = kickedId }));
            RecordAfter(5);
        }
    }

    /// <param name="x">X coordinate of the player, who stands near the middle of the map.</param>
    protected static Player MakePlayer(string name, PlayerRole role, float x) => new()
    {
        Id = name,
        IsMe = name == "Mop",
        InGameStatus = PlayerInGameStatus.IN_GAME,
        PlayerRole = role,
        Position = new(x, y: -7.8f, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle),
        Avatar = new() { DisplayName = name, Color = name[0] % 8, Pet = "IGP-002" }, // The colours of the four players differ.
        Timers = [],
    };
}
