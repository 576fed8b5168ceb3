using Protocol.Rooms;

namespace Client;

/// <summary>The clock of the round.</summary>
public sealed class PumbleWarTimer : Component
{
    [Field] Node mTimerContainer = null!;
    [Field] Label txtTimer = null!;

    bool isSetCountDowun;
    int mShown = -1;

    static TeamRules Rules => MatchRules.Of<TeamRules>();

    protected override void OnFrame() => UpdateTimer();

    void UpdateTimer()
    {
        GameManager game = GameManager.GetInstance();
        Actor? room = game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        bool runs = round?.CurrentStatus == Statuses.TDM_ROUND_START;
        // After the round the clock stays where it stopped; the star of the last seconds takes its place.
        bool shows = (runs || mShown >= 0) && !SpectatorPopUpScreen.IsCounting;
        if (mTimerContainer.Active != shows) mTimerContainer.Active = shows;
        if (!runs) return;
        int left = room.GetTimer(round!.TimerId) is { } timer ? timer.TimeLeft / 1000 : (int)Rules.Status[Statuses.PW_IN_MINIGAME];
        if (left == mShown) return;
        mShown = left;
        txtTimer.Text = $"{left / 60:00} : {left % 60:00}";
        if (MatchFamilies.AreResultsOpen) return;
        if (left <= Rules.Alerts.Tense && PWGameManager.Instance is { IsInitialised: true } match) match.PlayTension();
        if (left > Rules.Alerts.Counted || isSetCountDowun) return;
        isSetCountDowun = true;
        PWConsoleMessageScript.Instance?.ShowGameEndCountDown(left, 1);
    }
}
