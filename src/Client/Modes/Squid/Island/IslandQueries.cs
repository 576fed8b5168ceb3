using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>Looks up the tasks, crowns and players of the island's squads.</summary>
public static class IslandQueries
{
    static GameData Data => GameManager.GetInstance().GameData;

    extension(SquidIslandData? island)
    {
        /// <summary>The tasks of the local player's squad.</summary>
        public List<RoomTask> MyTasks => (Data.GetMyPlayer() is { IsPumble: true } ? island?.PumbleTasks : island?.GuardTasks) ?? [];

        /// <summary>True once the local player's squad has finished its tasks. Unlike <see cref="AreOthersReady"/>, also true if the squad has none.</summary>
        public bool IsMySquadReady => island.MyTasks.TrueForAll(task => task.IsDone);

        /// <summary>True once the other squad has finished its tasks, so that it may press the buzzer.</summary>
        public bool AreOthersReady
        {
            get
            {
                var tasks = Data.GetMyPlayer() is { IsPumble: true } ? island?.GuardTasks : island?.PumbleTasks;
                return tasks is { Count: > 0 } && tasks.TrueForAll(task => task.IsDone);
            }
        }

        /// <summary>Number of crowns that a squad has won, including those for the buzzer.</summary>
        public int GetWinCountForTeam(PlayerRole squad) => island?.PlayedGames?.Count(played => played.WonBy == squad) ?? 0;

        /// <summary>Number of crowns with which a squad wins the match: more than half of all.</summary>
        public int CrownsToWin => (island?.MaxRounds ?? MatchRules.Of<IslandRules>().Crowns) / 2 + 1;
    }

    /// <summary>The players of a squad, including those who are at the results. Spectators are left out.</summary>
    public static List<Player> GetSquadPlayerListFor(PlayerRole squad)
    {
        var players = Data.Game?.PlayersInclGameEnd?.FindAll(player => !player.IsSpectator) ?? [];
        return players.FindAll(player => squad == PlayerRole.DEVIL ? player.IsDevil : player.IsPumble);
    }

    public static PlayerRole MySquad => Data.GetMyPlayer()?.PlayerRole ?? PlayerRole.NONE;

    public static PlayerRole OtherSquad => MySquad == PlayerRole.PUMBLE ? PlayerRole.DEVIL : PlayerRole.PUMBLE;

    public static string NameOf(PlayerRole squad) => squad == PlayerRole.PUMBLE ? QZ_UI_Screen_Strings.PUMBLE : QZ_UI_Screen_Strings.GUARD;

    public static string GetGameNameFor(SquidGameType round) => SquidQueries.KindOf(round) is { } kind ? ScriptLocalization.Get(kind.Name) : "";

    /// <summary>Number of players in a squad who have to get through a round to win it.</summary>
    public static int SquadWinsNeededCount(SquidGameType round) => Data.Game?.SquidGameFlow?.Find(flow => flow.Type == round)?.SquadWinsNeeded ?? 0;

    public static string GetWinConditonDescriptionFor(SquidGameType round) =>
        SquidQueries.KindOf(round) is { } kind ? ScriptLocalization.Format(kind.Wins, SquadWinsNeededCount(round)) : "";
}
