using System.Numerics;
using System.Text.Json.Nodes;
using Maps;
using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>The hidden-role modes: murder mystery, hide-and-seek, and cops and robbers.</summary>
public sealed class DeductionFamily : MatchFamily
{
    /// <summary>Time left, in milliseconds, that an event reports if the room doesn't have the event's timer.</summary>
    const int kNoTimer = -1000;

    public override IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; } = new Dictionary<GameMode, MatchTraits>
    {
        [GameMode.MURDER_MYSTERY] = new() { DefeatsTerm = "CATCHES", CanLivingWrite = false, VotesInPlay = false, IsTaughtBefore = true, ShowsMissions = true },
        [GameMode.HIDE_N_SEEK] = new()
        {
            Hunters = HunterKind.Seekers,
            DefeatsTerm = "CATCHES",
            AreRolesOpen = true,
            GhostsAreHeard = true,
            HasBell = false,
            HasTable = false,
            PointsToTasks = false,
            IsTaughtBefore = true,
            ShowsMissions = true,
        },
        [GameMode.COPS_N_ROBBERS] = new()
        {
            Hunters = HunterKind.Cops,
            DefeatsTerm = "ARRESTS",
            AreRolesOpen = true,
            HasBell = false,
            OnlyMap = GameMap.PRISON,
            IsTaughtBefore = true,
            ShowsMissions = true,
        },
    };

    public override WalkRules Walk => Game.DeductionRules.Walk;
    public override ReachRules Reach => Game.DeductionRules.Reach;

    public override string KeysPanel => "Roles";

    public override string? LockReason(GameMode mode)
    {
        if (Game.configData is not { } config || config.featureData.GetFeatureDataForMode(mode, isPublic: true) is not { } feature) return null;
        if (Game.IsFeatureUnlockedAtCurrentXP(feature.id)) return null;
        return $"{config.GetUnlockXPPointsForItem(feature.id)} {QZ_UI_Screen_Strings.XP} {QZ_UI_Screen_Strings.TO_UNLOCK}";
    }

    public override RoleReveal RoleReveal { get; } = new DeductionReveal();

    public override GameEndInfo? GameEnd => DeductionEnd.Of(Game.GameData);

    public override (string Name, Color Color)? RoleOf(Player player) => (DeductionEnd.RoleOf(Game.Mode, player), DeductionEnd.ColorOf(player));

    public override IReadOnlyList<PopUp.Id> ResultScreens { get; } = [ScreenId.GameEndScreenId, ScreenId.GameEndStatsScreenId];

    public override IEnumerable<PopUp.Id> ScreensInMatch => [.. MatchNews.RoundScreens, .. ResultScreens];

    public override IEnumerable<PopUp.Id> RoundScreens => [.. MatchNews.RoundScreens, .. QZ_InGameUIManager.OverMap];

    public override bool IsInMatch => GameSceneManager.Instance is { startCallDone: true } && Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS };

    public override bool AllowsWalking => Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS, MeetingCalledBy: null or "" };

    public override Vector2? RefugeFrom(Vector2 here) => MazeManagerScript.Exit ?? CopRobberMazeScript.UnseenWayOut ?? HiddenManager.Instance?.RefugeFrom(here);
    public override bool HidesWayOut(Box panel) => CopRobberMazeScript.IsHatchCoveredBy(panel);

    /// <summary>
    /// The only robber who still has crimes to do, once the local player has finished. Null if the robber is captured, since an arrow already leads to the
    /// cell, or if the room doesn't send the robber's position.
    /// </summary>
    public override ClassicFigure? FriendToHelp
    {
        get
        {
            if (InGameTaskManager.Instance?.LastUnfinishedRobber is not { IsCaptured: false } friend) return null;
            return Game.GetClassicFigure(friend.Id) is PlayerController { IsFarOff: false } figure ? figure : null;
        }
    }

    public override IEnumerable<MapSign> MapSigns => MatchSigns.All;

    /// <summary>False for a hidden player if the server keeps the hiding place secret. It then sends "0" as the id of the place.</summary>
    public override bool IsOnAdminMap(Player player) => player.Position is not { HiddenAtId: "0" };

    public override int? TasksLeft =>
        Game.GameData.GetMyPlayer() is { IsDevil: false, IsSpectator: false } ? InGameTaskManager.Instance?.listMyActiveTasks.Count : null;

    public override void LookFrom(MapFrame? camera) => GameSceneManager.Instance?.People.LookFrom(camera);

    public override void Report(JsonObject report) => DeductionReport.AddTo(report);

    public override bool SetAutopilot(bool on) => MatchAutopilot.Switch(on);

    public override bool HandleServerEvents(string cmd, KeyValues data)
    {
        if (cmd == RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED) FixSabotageHeldTogether();
        CoreEvent? gameEvent = cmd switch
        {
            RoomHandleCommands.MAZE_STATE_UPDATE => new MazeStateUpdatedEvent(),
            RoomHandleCommands.PLAYER_AUTOCOMPLETE_STATUS_UPDATED => new MyPlayerAutoCompleteStatusUpdatedEvent(),
            _ => data.GetObject(ResponseKeys.EVENT_DATA) is { } details ? Read(cmd, details) : null,
        };
        if (gameEvent is null) return false;
        Game.PublishEvent(gameEvent);
        return true;
    }

    static CoreEvent? Read(string cmd, KeyValues details)
    {
        string id = details.GetText(ResponseKeys.PLAYER_ID) ?? "";
        string victim = details.GetText(ResponseKeys.VICTIM_ID) ?? "";
        string task = details.GetText(ResponseKeys.TASK_ID) ?? "";
        return cmd switch
        {
            RoomHandleCommands.PLAYER_CAPTURED => new CapturedEvent { CopId = id, RobberId = victim },
            // Here the id of the "victim" is that of the player who has freed the robber.
            RoomHandleCommands.PLAYER_RELEASED => new ReleasedEvent { RobberId = id, ReleaserId = victim },
            RoomHandleCommands.PLAYER_MAZE_COMPLETED_EVENT => new PlayerMazeCompletedEvent { Id = id },
            RoomHandleCommands.PLAYER_INMAZEACTIVATION_UPDATED => new PlayerMazeActivationEvent { Id = id },
            RoomHandleCommands.PLAYER_REPORT_BODY => new PlayerReportedBodyEvent
            {
                ReporterId = id,
                BodyId = details.GetText(ResponseKeys.BODY_ID) ?? "",
                BodyReportedAnimationTimeout = details.GetLong(ResponseKeys.TIME_OUT),
            },
            RoomHandleCommands.SABOTAGE_DONE => new SabotageDoneEvent { TaskId = task, SabotageTime = MillisecondsLeft(TimerType.SABOTAGE_WIN_IN) },
            RoomHandleCommands.SABOTAGE_FIXED => new SabotageFixedEvent
            {
                TaskId = task,
                SabotageCoolDownTime = MillisecondsLeft(TimerType.SABOTAGE_COOLDOWN),
                FixedByPlayerId = id,
            },
            _ => null,
        };
    }

    /// <summary>
    /// If players have to hold several spots at once to fix the sabotage, reports it as fixed as soon as they do so. The server ignores this report, since it
    /// checks by itself which spots are held.
    /// </summary>
    static void FixSabotageHeldTogether()
    {
        if (Game.GameData.Game is not { } room || Game.Mischief is not { Spots: > 1 } sabotage) return;
        if (PlayerCustomData.CountUniqueTouchDownLocation(room.Players) < sabotage.Spots) return;
        // All spots belong to the same repair.
        string repairId = sabotage.Fixes.Keys.First();
        Game.SFS.CompleteTask(repairId);
    }

    static long MillisecondsLeft(TimerType timer) =>
        Game.GameData.Game?.TimeLeftForTimerType(timer) is { } seconds ? (long)(seconds * 1000) : kNoTimer;
}
