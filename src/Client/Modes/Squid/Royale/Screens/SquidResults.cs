using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Describes how a match in the playground has ended. Also ranks the players for the results of the playground and the island.</summary>
static class SquidResults
{
    const int kNameLength = 14;

    public static GameEndInfo? Of(GameData data)
    {
        if (data.Game is not { } room) return null;
        // If nobody has won, the room reports the devils as winners, although the playground has none.
        bool isWipeOut = room.Winner != PlayerRole.PUMBLE;
        var players = room.PlayersInclGameEnd?.FindAll(player => player is { InGameStatus: PlayerInGameStatus.IN_GAME_END, IsSpectator: false }) ?? [];
        var firstWinner = room.FindPlayer(room.Winners?.FirstOrDefault());
        var me = data.GetMyPlayer();
        bool didIWin = me != null && room.Winners?.Contains(me.Id) == true;
        bool wasEliminated = me is { IsDead: true, IsSpectator: false } && data.Mode == GameMode.SQUID_ROYALE;
        return new()
        {
            Address = "sr_gameend",
            Show = (panel, info, showHeader) => panel.Get<SRRedGreenLightGameEndScreen>()?
                .InitializeSRGameEnd(isWipeOut, info.winners ?? [], info.Players, showHeader),
            Title = GetWinHeader(isWipeOut, room.CurrentSquidGame, firstWinner, didIWin),
            teamWon = room.Winner ?? PlayerRole.NONE,
            Players = players,
            winners = room.Winners,
            DidIWin = didIWin,
            Role = MyResultText(data),
            Reason = wasEliminated ? PraiseOf(data, me!, room.PlayersInclGameEnd ?? []) : "",
            audioClip = isWipeOut ? "Sting_Lose" : "Sting_Win",
        };
    }

    /// <summary>Text that praises an eliminated player who got farther than at least half of the players; empty for the others.</summary>
    static string PraiseOf(GameData data, Player me, List<Player> players)
    {
        players = players.FindAll(player => !player.IsSpectator);
        int gotAsFar = players.Count(player => Reached(data, player) >= Reached(data, me));
        bool isInBetterHalf = gotAsFar * 2 <= players.Count;
        return isInBetterHalf ? ScriptLocalization.Format("AMONG_THE_LAST", gotAsFar, players.Count) : "";
    }

    /// <summary>
    /// Text about the local player for the results: their squad on the island, how far they have come in the playground, or that they are a spectator.
    /// </summary>
    public static string MyResultText(GameData data)
    {
        if (data.GetMyPlayer() is not { IsSpectator: false } me) return SPECTATOR;
        return ResultOf(data, me)?.Name ?? "";
    }

    /// <summary>
    /// What the results say about a player: on the island their squad; in the playground that they have won, or the round in which they were eliminated.
    /// Null for spectators, and in the playground for players who are still in.
    /// </summary>
    public static (string Name, Color Color)? ResultOf(GameData data, Player player)
    {
        if (player.IsSpectator) return null;
        if (data.Mode == GameMode.SQUID_ISLAND) return player.IsDevil ? (GUARD, SquidColors.GuardOnPaper) : (PUMBLE, SquidColors.PumbleOnPaper);
        if (HasWon(data, player)) return (WON, SquidColors.WonOnPaper);
        return player.IsDead ? ($"{ROUND} {player.BattleRoyaleData?.DeadInRound}", SquidColors.OutOnPaper) : null;
    }

    /// <summary>How far a player got: highest for winners, then for players still in, else the round of elimination. On the island, 0 for all losers.</summary>
    public static int Reached(GameData data, Player player)
    {
        if (HasWon(data, player)) return int.MaxValue;
        if (data.Mode == GameMode.SQUID_ISLAND) return 0;
        return player.IsDead ? player.BattleRoyaleData?.DeadInRound ?? 0 : int.MaxValue - 1;
    }

    /// <summary>Whether a player has won the match. Before the match ends, the room's winners are only those of the latest round.</summary>
    static bool HasWon(GameData data, Player player) =>
        data.Game is { GameStatus: GameStatus.GAME_END, Winners: { } winners } && winners.Contains(player.Id);

    static string GetWinHeader(bool isWipeOut, SquidGameType round, Player? firstWinner, bool didIWin)
    {
        if (isWipeOut) return WIPEOUT;
        if (round == SquidGameType.TUG_OF_WAR) return firstWinner?.Team == Player.RED_TEAM ? TEAM_RED_WON : TEAM_GREEN_WON;
        return didIWin ? YOU_WON : $"{ClassicLooks.NameOf(firstWinner, kNameLength)} {WON}";
    }
}
