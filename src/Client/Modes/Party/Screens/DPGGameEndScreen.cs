using System.Collections;
using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The end of a party: whether my squad has won, then how all have done.</summary>
public sealed class DPGGameEndScreen : Component
{
    const float kStands = 5;

    [Field] DPGSquadRevealScreen m_squadWinLoseStatusScreen = null!;
    [Field] DPGWinnerRevealScreen m_winnerRevealScreen = null!;

    public static bool DidIWin => PartyRoom.Party?.SquadIds.FirstOrDefault() is { } first && first == PartyRoom.MySquadId;

    public void InitializeDPGGameEndScreen() => Run(Play());

    IEnumerator Play()
    {
        m_winnerRevealScreen.Node.Active = false;
        m_squadWinLoseStatusScreen.Node.Active = !PartyRoom.IsWatching;
        if (!PartyRoom.IsWatching)
        {
            m_squadWinLoseStatusScreen.InitializeScreen(DidIWin ? SQUAD_WON : SQUAD_LOST, false, false, DidIWin);
            yield return Wait.Seconds(kStands);
            m_squadWinLoseStatusScreen.Node.Active = false;
        }
        m_winnerRevealScreen.Node.Active = true;
        m_winnerRevealScreen.InitailizeScreen();
    }

    /// <summary>What it paid, and who was there with how many points.</summary>
    public static void ShowPay(Action shown)
    {
        var players = PartyRoom.State.MatchPlayers().Where(player => player.PlayerIds() is not null).DistinctBy(player => player.PlayerIds()!.SEId).ToList();
        QZGameEndStatsScreen.Open(DidIWin || PartyRoom.IsWatching, PartyRoom.NameOf(PartyRoom.SquadOf(PartyRoom.MySquadId)),
            players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.GetScore()),
            players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.PlayerIds()!.SquadId),
            GameManager.GetSquardColor(PartyRoom.MySquadId), shown);
    }
}
