using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Describes how a hidden-role match has ended: the winners, the reason, and the player's own role.</summary>
static class DeductionEnd
{
    const string mmAddress = "mm_gameend", crAddress = "cr_gameend";

    static readonly Color mPumbleHdrFontColor = Color.Parse("#FFE14D")!.Value, mDevilHdrFontColor = Color.Parse("#FF5A6E")!.Value;

    public static GameEndInfo? Of(GameData data)
    {
        if (data.Game is not { } room) return null;
        bool didDevilsWin = room.Winner == PlayerRole.DEVIL;
        // All who took part and were still there at the end. Spectators aren't shown.
        var players = room.PlayersInclGameEnd?.FindAll(player => player.InGameStatus == PlayerInGameStatus.IN_GAME_END) ?? [];
        var me = data.GetMyPlayer();
        bool isPrisonBreak = data.Mode == GameMode.COPS_N_ROBBERS;
        (string title, string clip) = (isPrisonBreak, didDevilsWin) switch
        {
            (true, true) => (ScriptLocalization.Get("COP_WIN"), "Result_Cops"),
            (true, false) => (ScriptLocalization.Get("ROBBER_WIN"), "Result_Robbers"),
            (false, true) => (DEVIL_WIN, "Result_Devils"),
            (false, false) => (PUMBLE_WIN, "Result_Pumbles"),
        };
        return new()
        {
            Address = isPrisonBreak ? crAddress : mmAddress,
            Show = (panel, info, showHeader) =>
            {
                // Each of the two panels has only one of these screens.
                panel.Get<QZCopsAndRobberEndScreen>()?.InitializeEndScreen(didRobberWin: !didDevilsWin, info.Players, showHeader);
                panel.Get<QZMMHSGameEndScreen>()?
                    .InitializeMMHSGameEnd(data.Map, didDevilsWin, winningPlayers: info.Players.FindAll(player => player.IsDevil == didDevilsWin), showHeader);
            },
            Title = title,
            Reason = WhyOf(data.Mode, room, didDevilsWin),
            TitleColor = didDevilsWin ? mDevilHdrFontColor : mPumbleHdrFontColor,
            highlightType = room.Highlight,
            teamWon = room.Winner ?? PlayerRole.NONE,
            Players = players,
            winners = room.Winners,
            DidIWin = me is { IsSpectator: false } && me.IsDevil == didDevilsWin,
            Role = RoleOf(data.Mode, me),
            audioClip = clip,
        };
    }

    /// <summary>Explains the result in a sentence. The room doesn't send the reason, so it is derived from the remaining players and tasks.</summary>
    static string WhyOf(GameMode mode, Game room, bool didDevilsWin)
    {
        var remaining = room.PlayersInclGameEnd?
            .FindAll(player => player is { IsAlive: true, IsSpectator: false, InGameStatus: not PlayerInGameStatus.LEFT }) ?? [];
        int devils = remaining.Count(player => player.IsDevil), pumbles = remaining.Count - devils;
        bool isAllDone = room.TotalTaskCount > 0 && room.CompletedTaskCount >= room.TotalTaskCount;
        bool isRobberFree = remaining.Exists(player => player is { IsDevil: false, IsCaptured: false });
        string term = (mode, didDevilsWin) switch
        {
            (GameMode.COPS_N_ROBBERS, true) => isRobberFree ? "END_LOCKDOWN" : "END_ALL_CAUGHT",
            (GameMode.COPS_N_ROBBERS, _) when devils == 0 => "END_NO_COPS",
            // In a match without crimes, the robbers win if one of them is still free at the end.
            (GameMode.COPS_N_ROBBERS, _) => room.TotalTaskCount > 0 ? "END_CRIMES_DONE" : "END_STILL_FREE",
            (GameMode.HIDE_N_SEEK, true) => "END_ALL_FOUND",
            (GameMode.HIDE_N_SEEK, _) when devils == 0 => "END_NO_SEEKERS",
            (GameMode.HIDE_N_SEEK, _) => isAllDone ? "END_TASKS_DONE" : "END_NOT_ALL_FOUND",
            // While they are fewer than the pumbles, the devils can win only by a sabotage.
            (_, true) => devils < pumbles ? "END_SABOTAGE" : "END_FEW_PUMBLES",
            _ => devils == 0 ? "END_DEVILS_OUT" : "END_TASKS_DONE",
        };
        return ScriptLocalization.Format(term, pumbles, devils);
    }

    public static string RoleOf(GameMode mode, Player? player)
    {
        if (player is null or { IsSpectator: true }) return SPECTATOR;
        if (mode == GameMode.COPS_N_ROBBERS) return ScriptLocalization.Get(player.IsDevil ? "COP" : "ROBBER");
        return ScriptLocalization.Get(player.IsDevil ? "DEVIL" : "PUMBLE");
    }

    public static Color ColorOf(Player player) => player.IsDevil ? DeductionColors.DevilOnPaper : DeductionColors.PumbleOnPaper;
}
