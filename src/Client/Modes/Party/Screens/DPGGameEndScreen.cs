using System.Collections;
using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The end of a Pool Party match: shows whether the player's squad has won, then the ranking of all squads.</summary>
public sealed class DPGGameEndScreen : Component
{
    const float kResultTime = 5;

    [Field] DPGSquadRevealScreen m_squadWinLoseStatusScreen = null!;
    [Field] DPGWinnerRevealScreen m_winnerRevealScreen = null!;

    /// <summary>True if the local player's squad has won. Valid only once the match is over, when the squads are sorted by their ranking.</summary>
    public static bool DidIWin => PartyRoom.Party?.SquadIds.FirstOrDefault() is { } first && first == PartyRoom.MySquadId;

    public void InitializeDPGGameEndScreen() => Run(Play());

    IEnumerator Play()
    {
        m_winnerRevealScreen.Node.Active = false;
        m_squadWinLoseStatusScreen.Node.Active = !PartyRoom.IsWatching;
        if (!PartyRoom.IsWatching)
        {
            string header = DidIWin ? SQUAD_WON : SQUAD_LOST;
            m_squadWinLoseStatusScreen.InitializeScreen(header, showTimer: false, isActingAsRevealScreen: false, celebratoryUI: DidIWin);
            yield return Wait.Seconds(kResultTime);
            m_squadWinLoseStatusScreen.Node.Active = false;
        }
        m_winnerRevealScreen.Node.Active = true;
        m_winnerRevealScreen.InitailizeScreen();
    }

    /// <summary>Opens the screen with the rewards and the scores of all players.</summary>
    public static void ShowRewards(Action shown)
    {
        // The results find players by their account, which may appear only once.
        var players = PartyRoom.State.MatchPlayers().Where(player => player.PlayerIds() is not null).DistinctBy(player => player.PlayerIds()!.SEId).ToList();
        var scores = players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.GetScore());
        var squads = players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.PlayerIds()!.SquadId);
        string mySquad = PartyRoom.NameOf(PartyRoom.SquadOf(PartyRoom.MySquadId));
        // Spectators see the results in the look of a victory.
        bool isVictory = DidIWin || PartyRoom.IsWatching;
        QZGameEndStatsScreen.Open(isVictory, mySquad, scores, squads, GameManager.GetSquardColor(PartyRoom.MySquadId), shown);
    }
}
