/*
 * Answers questions about the squads from the game data as it is at the moment of the call, and
 * keeps no state of its own. Missing data, such as no room, no island or no local player, leads to
 * an empty list, zero, NONE or an empty text instead of an exception, so callers need no null
 * checks first.
 */
using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>What the island asks about its squads.</summary>
public static class IslandQuestions
{
    static GameData Data => GameManager.GetInstance().GameData;

    /// <summary>
    /// The receiver may be null, so these members can be called on a missing island. A player who
    /// is not a Pumble, or no player at all, is given the guards' tasks.
    /// </summary>
    extension(SquidIslandData? island)
    {
        /// <summary>What my squad has to do.</summary>
        public List<RoomTask> MyTasks => (Data.GetMyPlayer() is { IsPumble: true } ? island?.PumbleTasks : island?.GuardTasks) ?? [];
        // TrueForAll is true for an empty list, so a squad without tasks, or a null island, counts
        // as ready.
        public bool IsMySquadReady => island.MyTasks.TrueForAll(task => task.IsDone);

        /// <summary>Crowns of a squad, also those that the buzzer brought.</summary>
        public int GetWinCountForTeam(PlayerRole squad) => island?.PlayedGames?.Count(played => played.WonBy == squad) ?? 0;
        // More than half of the rounds, by integer division: 3 rounds need 2 crowns, 4 need 3 and
        // 5 need 3. Without an island, 3 rounds are assumed.
        public int CrownsToWin => (island?.MaxRounds ?? 3) / 2 + 1;
    }

    /// <summary>Those of a squad who play, also when the match has just ended.</summary>
    public static List<Player> GetSquadPlayerListFor(PlayerRole squad) =>
        Data.Game?.PlayersInclGameEnd?.FindAll(player => !player.IsSpectator && (squad == PlayerRole.DEVIL ? player.IsDevil : player.IsPumble)) ?? [];

    public static PlayerRole MySquad => Data.GetMyPlayer()?.PlayerRole ?? PlayerRole.NONE;

    /// <summary>
    /// Any role but PUMBLE gets the guards' name, NONE included.
    /// </summary>
    public static string NameOf(PlayerRole squad) => squad == PlayerRole.PUMBLE ? QZ_UI_Screen_Strings.PUMBLE : QZ_UI_Screen_Strings.GUARD;

    /// <summary>
    /// Rounds not listed here give an empty text, not an error.
    /// </summary>
    public static string GetGameNameFor(SquidGameType round) => round switch
    {
        SquidGameType.RED_LIGHT_GREEN_LIGHT => QZ_UI_Screen_Strings.RED_LIGHT_GREEN_LIGHT,
        SquidGameType.HONEYCOMB => QZ_UI_Screen_Strings.HONEYCOMB,
        SquidGameType.TUG_OF_WAR => QZ_UI_Screen_Strings.TUG_OF_WAR,
        SquidGameType.MARBLES => QZ_UI_Screen_Strings.MARBLES,
        SquidGameType.GLASS_BRIDGE => QZ_UI_Screen_Strings.GLASS_BRIDGE,
        _ => "",
    };

    /// <summary>How many of a squad have to get through.</summary>
    public static int SquadWinsNeededCount(SquidGameType round) => Data.Game?.SquidGameFlow?.Find(flow => flow.Type == round)?.SquadWinsNeeded ?? 0;

    public static string GetWinConditonDescriptionFor(SquidGameType round)
    {
        // This is 0 if the match's flow has no entry for the round, and the text then shows 0. Tug
        // of war and glass bridge have texts that take no number.
        int needed = SquadWinsNeededCount(round);
        return round switch
        {
            SquidGameType.RED_LIGHT_GREEN_LIGHT => ScriptLocalization.Format("RLGL_WIN_COND", needed),
            SquidGameType.HONEYCOMB => ScriptLocalization.Format("COOKIE_WIN_COND", needed),
            SquidGameType.MARBLES => ScriptLocalization.Format("MARBLE_WIN_COND", needed),
            SquidGameType.TUG_OF_WAR => QZ_UI_Screen_Strings.TUGOFWAR_WIN_COND,
            SquidGameType.GLASS_BRIDGE => QZ_UI_Screen_Strings.GLASSBRIDGE_WIN_COND,
            _ => "",
        };
    }
}
