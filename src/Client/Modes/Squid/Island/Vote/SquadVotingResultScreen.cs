/*
 * Presents the round that won the vote, with both squads, the crowns and the text on how to win.
 * OnPush fills it once through the base class's ShowSquads, which also clears the timer label.
 * OnFrame then rewrites that label while the room stays in MEETING_VOTING_RESULTS.
 */
using System.Globalization;
using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows which round comes next, and how to win it.</summary>
public sealed class SquadVotingResultScreen : SquadsScreen
{
    public static void Open() => UIManager.Instance.QueuePush(ScreenId.SquadVotingResultScreenId);

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeVotingResultScreen();
    }

    void InitializeVotingResultScreen()
    {
        ShowSquads(squadsAfter: 1.5f, gameAfter: 0.5f);
        m_HeaderCrownInfo.SetCrownInfo();
        m_screenNameTxt.Text = VOTING_RESULTS.ToUpperInvariant();
        m_winConditionTxt.Text = IslandQueries.GetWinConditonDescriptionFor(Room?.CurrentSquidGame ?? SquidGameType.NONE);
    }

    protected override void OnFrame() => UpdateNextRoundStartTimer();

    void UpdateNextRoundStartTimer()
    {
        // In any other status, or without a room, the last text stays.
        if (Room is not { GameStatus: GameStatus.MEETING_VOTING_RESULTS } room) return;
        // The cast drops the fraction, so 4.9 seconds show as 4.
        int mTimeRemainingForNextRound = (int)(room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0);
        string words = room.NextStatus == GameStatus.GAME_END ? GAME_ENDS_IN : NEXT_ROUND_STARTS;
        m_nextScreenTimer.Text = string.Format(CultureInfo.InvariantCulture, words, mTimeRemainingForNextRound);
    }
}
