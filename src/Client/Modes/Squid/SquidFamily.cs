using System.Text.Json.Nodes;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using MapFrame = Maps.MapFrame;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The playground, a series of children's games with fewer players in each, and the island, where two squads win crowns in the same games.</summary>
public sealed class SquidFamily : MatchFamily
{
    const string kTurnData = "trnd";

    public override IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; } = new Dictionary<GameMode, MatchTraits>
    {
        [GameMode.SQUID_ROYALE] = new() { HasSides = false, ScreensMuteMap = false, TakesSpectatorsAlong = false, SharesWins = true },
        [GameMode.SQUID_ISLAND] = new() { AreRolesOpen = true, CombinesGoldAndExperience = true, SharesWins = true },
    };

    // Only the island has objects that players can use.
    public override ReachRules Reach => MatchRules.Of<IslandRules>().Reach;

    public override WalkRules Walk => Game.Mode == GameMode.SQUID_ROYALE ? MatchRules.Of<PlaygroundRules>().Walk : MatchRules.Of<IslandRules>().Walk;

    public override string KeysPanel => Game.Mode == GameMode.SQUID_ISLAND ? "Roles" : "Party";

    public override RoleReveal RoleReveal { get; } = new SquidReveal();

    public override GameEndInfo? GameEnd => SquidResults.Of(Game.GameData);

    public override (string Name, Color Color)? RoleOf(Player player) => SquidResults.ResultOf(Game.GameData, player);

    public override int Reached(Player player) => SquidResults.Reached(Game.GameData, player);

    public override IReadOnlyList<PopUp.Id> ResultScreens { get; } =
        [ScreenId.EventInProgressResultScreenId, ScreenId.GameEndScreenId, ScreenId.SquadGameEndScreenId, ScreenId.GameEndStatsScreenId];

    public override IEnumerable<PopUp.Id> ScreensInMatch =>
        [ScreenId.SquadVotingScreenId, ScreenId.SquadVotingResultScreenId, ScreenId.GameOverPopupId, .. ResultScreens];

    public override IEnumerable<PopUp.Id> RoundScreens =>
    [
        ScreenId.EventInProgressResultScreenId, ScreenId.SquidGameWinnerPopUpId, ScreenId.SquadGameResultScreenId, ScreenId.SquadVotingScreenId,
        ScreenId.SquadVotingResultScreenId, .. SILManager.OverMap,
    ];

    /// <summary>True once the scene of the playground or the island is ready.</summary>
    static bool IsOpen => SRGameSceneManager.Instance is { startCallDone: true } || SILGameSceneManager.Instance is { startCallDone: true };

    public override bool IsInMatch => IsOpen && Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND };

    public override bool AllowsWalking => Game.GameData.Game is { GameStatus: GameStatus.IN_ISLAND };
    public override bool CoversFigures => SquidRound.Current is { CoversPeople: true };

    public override bool ClearsBodies => SquidRound.Current is { ClearsBodies: true };

    public override IEnumerable<MapSign> MapSigns => IslandSigns.All;
    public override IReadOnlyList<RoomTask> MyTasks => Game.GameData.Game?.SquidIslandData is { } island ? island.MyTasks : base.MyTasks;
    public override int? TasksLeft => IslandSigns.TasksLeft;
    public override string MapNote => IslandSigns.Note;

    /// <summary>
    /// Whether the player is counted on the map that shows how many players are in each room. True only for the local player's squad, whose players all have
    /// the same role.
    /// </summary>
    public override bool IsOnAdminMap(Player player) => player.PlayerRole == IslandQueries.MySquad;

    public override void LookFrom(MapFrame? camera) => SILManager.Instance?.LookFrom(camera);

    /// <summary>
    /// Position of the voice buttons during the rounds, where the usual position would cover players. Null while players roam the island and after the match,
    /// since the tasks or the home button take this position then.
    /// </summary>
    public override Vector2? VoiceButtons => Game.GameData.Game is { GameStatus: GameStatus.IN_ISLAND or GameStatus.GAME_END } ? null : new(36, -24);

    /// <summary>Question before the player quits the match; null for eliminated players, who leave without being asked.</summary>
    public override string? QuitQuestion => IsOut ? null : base.QuitQuestion;
    public override int? MyRank
    {
        get
        {
            if (!IsOut) return null;
            int? playersLeft = Game.GameData.Game?.PlayersInclGameEnd?.Count(player => player is { IsAlive: true, IsSpectator: false });
            return playersLeft + 1;
        }
    }

    static bool IsOut => Game.GameData.GetMyPlayer() is { IsDead: true, IsSpectator: false };

    /// <summary>Leaves the match and shows the player's rewards. The next round can't close the screen, since the player is out of the room by then.</summary>
    public override void ShowRank()
    {
        string myResult = SquidResults.MyResultText(Game.GameData);
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        UIManager.Instance.CloseScreen(ScreenId.EventInProgressResultScreenId, playAnimation: false);
        QZGameEndStatsScreen.Open(isVictory: false, myResult);
    }

    public override void Report(JsonObject report) => SquidReport.AddTo(report);

    public override bool SetAutopilot(bool on) => SquidAutopilot.Switch(on);

    public override bool HandleServerEvents(string cmd, KeyValues data)
    {
        KeyValues? details = data.GetObject(ResponseKeys.EVENT_DATA);
        CoreEvent? gameEvent = cmd switch
        {
            RoomHandleCommands.BATTLE_ROYALE_DATA => new BattleRoyaleDataEvent(),
            RoomHandleCommands.BATTLE_ROYALE_SEED_DATA => new BattleRoyaleSeedDataEvent(),
            RoomHandleCommands.SQUID_ISLAND_DATA_UPDATED when details is not null => new SquidIslandDataUpdatedEvent
            {
                Item = details.GetObject(ResponseKeys.ITEM) is { } item ? new MapItem().WithSFS(item) : null,
            },
            RoomHandleCommands.TEAM_UPDATE when details is not null => new TeamUpdatedEvent
            {
                // The room sends the id of a team with the key for the id of a task.
                TeamId = details.GetText(ResponseKeys.TASK_ID) ?? "",
                CurrentTurnData = details.GetObject(kTurnData) is { } turn ? new TurnData().WithSFS(turn) : null,
            },
            _ => null,
        };
        if (gameEvent is null) return false;
        Game.PublishEvent(gameEvent);
        return true;
    }
}
