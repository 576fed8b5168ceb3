using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The end of a party: whether my squad has won, then all squads on their drums.</summary>
public sealed class DPGGameEndScreen : Component
{
    const float kStands = 5;

    [Field] DPGSquadRevealScreen m_squadWinLoseStatusScreen = null!;
    [Field] Node m_winnerRevealScreen = null!;
    [Field] DPGPodiums mPodiums = null!;

    static DevilsPlayground? Party => PartyRoom.Party;

    public static bool DidIWin => Party?.SquadIds.FirstOrDefault() is { } first && first == PartyRoom.MySquadId;

    public void InitializeDPGGameEndScreen() => Run(Play());

    IEnumerator Play()
    {
        m_winnerRevealScreen.Active = false;
        m_squadWinLoseStatusScreen.Node.Active = !PartyRoom.IsWatching;
        if (!PartyRoom.IsWatching)
        {
            m_squadWinLoseStatusScreen.InitializeScreen(DidIWin ? SQUAD_WON : SQUAD_LOST, false, false, DidIWin);
            yield return Wait.Seconds(kStands);
            m_squadWinLoseStatusScreen.Node.Active = false;
        }
        m_winnerRevealScreen.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip("Crowd");
        // The room has put them into their order.
        mPodiums.Show(Party?.SquadIds ?? [], winnersCheer: true);
        yield return Wait.Seconds(kStands);
        if (Party is { miniGameList.Count: > 1 } && PartyRoom.SquadOf(PartyRoom.MySquadId) is not null)
            UIManager.Instance.QueuePush(ScreenId.DPGSquadStatsScreenId, callback: _ => Close());
        else ShowPay(Close);
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.GameEndScreenId, false);

    /// <summary>What it paid, and who was there with how many points.</summary>
    public static void ShowPay(Action shown)
    {
        var players = PartyRoom.State.MatchPlayers().Where(player => player.PlayerIds() is not null).DistinctBy(player => player.PlayerIds()!.SEId).ToList();
        UIManager.Instance.QueuePush(ScreenId.GameEndStatsScreenId, new()
        {
            ["impWin"] = DidIWin || PartyRoom.IsWatching,
            ["winnrs"] = null,
            ["scr"] = players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.GetScore()),
            ["sqr"] = players.ToDictionary(player => player.PlayerIds()!.SEId, player => player.PlayerIds()!.SquadId),
            ["clr"] = GameManager.GetSquardColor(PartyRoom.MySquadId),
            ["subhdr"] = PartyRoom.NameOf(PartyRoom.SquadOf(PartyRoom.MySquadId)),
        }, callback: _ => shown());
    }
}
