using QZ_MiniTasks;

namespace Client;

/// <summary>All squads on their drums after the last game, then who of mine has won how much.</summary>
public sealed class DPGWinnerRevealScreen : Component
{
    const float kStands = 5;

    [Field] DPGPodiums mPodiums = null!;

    public void InitailizeScreen()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Crowd");
        // The room has put them into their order.
        mPodiums.Show(PartyRoom.Party?.SquadIds ?? [], winnersCheer: true);
        Schedule(GoOn, kStands);
    }

    static void GoOn()
    {
        if (PartyRoom.Party is { miniGameList.Count: > 1 } && PartyRoom.SquadOf(PartyRoom.MySquadId) is not null)
            UIManager.Instance.QueuePush(ScreenId.DPGSquadStatsScreenId, callback: _ => Close());
        else DPGGameEndScreen.ShowPay(Close);
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.GameEndScreenId, false);
}
