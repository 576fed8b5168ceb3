using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the final ranking of all squads, and then opens the next screen of the results.</summary>
public sealed class DPGWinnerRevealScreen : Component
{
    const float kDisplayTime = 5;

    [Field] DPGPodiums mPodiums = null!;

    public void InitailizeScreen()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Crowd");
        // The server has sorted the squads by their final position.
        mPodiums.Show(PartyRoom.Party?.SquadIds ?? [], winnersCheer: true);
        Schedule(GoOn, kDisplayTime);
    }

    static void GoOn()
    {
        // The points of the squad are listed by game, if there were several games. Spectators have no squad.
        if (PartyRoom.Party is { miniGameList.Count: > 1 } && PartyRoom.SquadOf(PartyRoom.MySquadId) is not null)
            UIManager.Instance.QueuePush(ScreenId.DPGSquadStatsScreenId, callback: _ => Close());
        else DPGGameEndScreen.ShowRewards(Close);
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.GameEndScreenId, playAnimation: false);
}
