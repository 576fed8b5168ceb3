using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>How a round of hidden roles ended, in words and colours.</summary>
static class DeductionEnd
{
    const string mmAddress = "mm_gameend", crAddress = "cr_gameend";

    static readonly Color mPumbleHdrFontColor = Color.Parse("#FFE14D")!.Value, mDevilHdrFontColor = Color.Parse("#FF5A6E")!.Value;

    public static GameEndInfo? Of(GameData data)
    {
        if (data.Game is not { } room) return null;
        bool didDevilsWin = room.Winner == PlayerRole.DEVIL;
        var players = room.PlayersInclGameEnd?.FindAll(player => player.InGameStatus == PlayerInGameStatus.IN_GAME_END) ?? [];
        var me = data.GetMyPlayer();
        return new()
        {
            Address = data.Mode == GameMode.COPS_N_ROBBERS ? crAddress : mmAddress,
            Show = (panel, info, showHeader) =>
            {
                panel.Get<QZCopsAndRobberEndScreen>()?.InitializeEndScreen(!didDevilsWin, info.Players, showHeader);
                panel.Get<QZMMHSGameEndScreen>()?
                    .InitializeMMHSGameEnd(data.Map, didDevilsWin, info.Players.FindAll(player => player.IsDevil == didDevilsWin), showHeader);
            },
            Title = data.Mode == GameMode.COPS_N_ROBBERS ? ScriptLocalization.Get(didDevilsWin ? "COP_WIN" : "ROBBER_WIN") : didDevilsWin ? DEVIL_WIN
                : PUMBLE_WIN,
            TitleColor = didDevilsWin ? mDevilHdrFontColor : mPumbleHdrFontColor,
            highlightType = room.Highlight,
            teamWon = room.Winner ?? PlayerRole.NONE,
            Players = players,
            winners = room.Winners,
            DidIWin = me is { IsSpectator: false } && me.IsDevil == didDevilsWin,
            Role = RoleOf(data.Mode, me),
            audioClip = "Result_" + (data.Mode == GameMode.COPS_N_ROBBERS ? didDevilsWin ? "Cops" : "Robbers" : didDevilsWin ? "Devils" : "Pumbles"),
        };
    }

    static string RoleOf(GameMode mode, Player? me) => me is null or { IsSpectator: true } ? SPECTATOR : mode == GameMode.COPS_N_ROBBERS
        ? ScriptLocalization.Get(me.IsDevil ? "COP" : "ROBBER")
        : ScriptLocalization.Get(me.IsDevil ? "DEVIL" : "PUMBLE");
}
