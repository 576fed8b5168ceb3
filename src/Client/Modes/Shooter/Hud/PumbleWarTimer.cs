using Protocol.Rooms;

namespace Client;

/// <summary>The time that is left in the round.</summary>
public sealed class PumbleWarTimer : Component
{
    [Field] Node mTimerContainer = null!;
    [Field] Label txtTimer = null!;

    bool isSetCountDowun;

    /// <summary>Time on the clock; -1 until the round has begun.</summary>
    int mShownSeconds = -1;

    static TeamRules Rules => MatchRules.Of<TeamRules>();

    protected override void OnFrame() => UpdateTimer();

    void UpdateTimer()
    {
        GameManager game = GameManager.GetInstance();
        Actor? room = game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        bool isRunning = round?.CurrentStatus == Statuses.TDM_ROUND_START;
        // After the round the clock keeps its last time. During the final countdown a large number takes its place.
        bool isShown = (isRunning || mShownSeconds >= 0) && !SpectatorPopUpScreen.IsCounting;
        if (mTimerContainer.Active != isShown) mTimerContainer.Active = isShown;
        if (!isRunning) return;
        // Before the timer has arrived, the clock shows the length of the whole round, which the rules list under the status of the match.
        int left = room.GetTimer(round!.TimerId) is { } timer ? timer.TimeLeft / 1000 : (int)Rules.Status[Statuses.PW_IN_MINIGAME];
        if (left == mShownSeconds) return;
        mShownSeconds = left;
        txtTimer.Text = $"{left / 60:00} : {left % 60:00}";
        AnnounceEnd(left);
    }

    /// <summary>Begins the tense music and the final countdown when it is time. Called in each second of the round.</summary>
    void AnnounceEnd(int left)
    {
        if (MatchFamilies.AreResultsOpen) return;
        // Tense music that is already playing goes on.
        if (left <= Rules.Alerts.Tense && PWGameManager.Instance is { IsInitialised: true } match) match.PlayTension();
        if (left > Rules.Alerts.Counted || isSetCountDowun) return;
        isSetCountDowun = true;
        PWConsoleMessageScript.Instance?.ShowGameEndCountDown(left, hideDelay: 1);
    }
}
