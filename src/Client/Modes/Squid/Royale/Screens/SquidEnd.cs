using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>How a match in the playground ended, in words.</summary>
static class SquidEnd
{
    const int kNameLength = 14;

    public static GameEndInfo? Of(GameData data)
    {
        if (data.Game is not { } room) return null;
        bool isWipeOut = room.Winner != PlayerRole.PUMBLE;
        var players = room.PlayersInclGameEnd?.FindAll(player => player is { InGameStatus: PlayerInGameStatus.IN_GAME_END, IsSpectator: false }) ?? [];
        var first = room.FindPlayer(room.Winners?.FirstOrDefault());
        var me = data.GetMyPlayer();
        bool didIWin = me != null && room.Winners?.Contains(me.Id) == true;
        return new()
        {
            Address = "sr_gameend",
            Show = (panel, info, showHeader) => panel.Get<SRRedGreenLightGameEndScreen>()?
                .InitializeSRGameEnd(isWipeOut, info.winners ?? [], info.Players, showHeader),
            Title = GetWinHeader(isWipeOut, room.CurrentSquidGame, first, didIWin),
            teamWon = room.Winner ?? PlayerRole.NONE,
            Players = players,
            winners = room.Winners,
            DidIWin = didIWin,
            Role = SideOf(data),
            Why = me is { IsDead: true, IsSpectator: false } && data.Mode == GameMode.SQUID_ROYALE ? PraiseOf(data, me, room.PlayersInclGameEnd ?? []) : "",
            audioClip = isWipeOut ? "Sting_Lose" : "Sting_Win",
        };
    }

    /// <summary>Who came further than most has lost, but not badly.</summary>
    static string PraiseOf(GameData data, Player me, List<Player> players)
    {
        players = players.FindAll(player => !player.IsSpectator);
        int last = players.Count(player => Reached(data, player) >= Reached(data, me));
        return last * 2 <= players.Count ? ScriptLocalization.Format("AMONG_THE_LAST", last, players.Count) : "";
    }

    /// <summary>What I was. Where all are the same it tells how far I have come.</summary>
    public static string SideOf(GameData data) => data.GetMyPlayer() is { IsSpectator: false } me ? FateOf(data, me)?.Name ?? "" : SPECTATOR;

    /// <summary>On the island his squad, else the round in which he dropped out; nothing yet of who still plays.</summary>
    public static (string Name, Color Color)? FateOf(GameData data, Player player)
    {
        if (player.IsSpectator) return null;
        if (data.Mode == GameMode.SQUID_ISLAND) return player.IsDevil ? (GUARD, SquidColors.GuardOnPaper) : (PUMBLE, SquidColors.PumbleOnPaper);
        if (HasWon(data, player)) return (WON, SquidColors.WonOnPaper);
        return player.IsDead ? ($"{ROUND} {player.BattleRoyaleData?.DeadInRound}", SquidColors.OutOnPaper) : null;
    }

    /// <summary>Who has won, then who still plays, then the others by the round that they saw.</summary>
    public static int Reached(GameData data, Player player)
    {
        if (HasWon(data, player)) return int.MaxValue;
        if (data.Mode == GameMode.SQUID_ISLAND) return 0;
        return player.IsDead ? player.BattleRoyaleData?.DeadInRound ?? 0 : int.MaxValue - 1;
    }

    /// <summary>After each round the room names those who stay; only at the end have they won.</summary>
    static bool HasWon(GameData data, Player player) =>
        data.Game is { GameStatus: GameStatus.GAME_END, Winners: { } winners } && winners.Contains(player.Id);

    static string GetWinHeader(bool isWipeOut, SquidGameType round, Player? first, bool didIWin)
    {
        if (isWipeOut) return WIPEOUT;
        if (round == SquidGameType.TUG_OF_WAR) return first?.Team == Player.RED_TEAM ? TEAM_RED_WON : TEAM_GREEN_WON;
        return didIWin ? YOU_WON : $"{ClassicLooks.NameOf(first, kNameLength)} {WON}";
    }
}
