using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Counts down the last seconds of a round, or shows a short message.</summary>
public sealed class SpectatorPopUpScreen : PopUp
{
    const float kGrowTime = 0.1f, kShrinkTime = 0.5f, kLargeScale = 0.7f, kSmallScale = 0.6f;
    const int kLastSeconds = 10, kLastNumber = 1;

    [Field] Node mHeaderHolder = null!;
    [Field] Label roundText = null!;
    [Field] Label subInfoText = null!;
    [Field] Node mCountDownrHolder = null!;
    [Field] Label countDownText = null!;

    /// <summary>A sound with a tick for each of the last ten seconds.</summary>
    [Field] SoundSource mLastSeconds = null!;

    /// <summary>The number that the countdown shows.</summary>
    int countDownTime;

    /// <summary>Seconds for which each number of the countdown is shown.</summary>
    float inAnimationTime = 1;
    bool mIsTicking;

    /// <summary>True while the countdown is visible. It takes the place of the match clock.</summary>
    public static bool IsCounting =>
        UIManager.Instance.GetScreen<SpectatorPopUpScreen>(ScreenId.SpectatorPopUpScreenId) is { mCountDownrHolder.Active: true };

    static GameManager Game => GameManager.GetInstance();

    /// <param name="stays">Seconds for which the message is shown.</param>
    public static void Open(string header, string subHeader, float stays) =>
        UIManager.Instance.QueuePush(ScreenId.SpectatorPopUpScreenId, new() { ["header"] = header, ["subHeader"] = subHeader, ["hideTime"] = stays });

    /// <summary>Opens the countdown to the end of the round.</summary>
    /// <param name="count">Seconds left. The countdown closes at once if there are none. The numbers that it shows come from the room's timer.</param>
    /// <param name="step">Seconds between two numbers.</param>
    public static void Open(int count, float step) =>
        UIManager.Instance.QueuePush(ScreenId.SpectatorPopUpScreenId, new() { ["count"] = count, ["hideTime"] = step });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnPop() => PopFinished();

    public void InitializeUI(Data data)
    {
        bool isMessage = data.TryGet<string>("header", out var header);
        mHeaderHolder.Active = isMessage;
        mCountDownrHolder.Active = false;
        if (isMessage)
        {
            roundText.Text = header ?? "";
            subInfoText.Text = data.Get<string>("subHeader") ?? "";
            Schedule(ClosedButtonOnTap, data.Get<float>("hideTime"));
        }
        else if (data.TryGet("count", out int secondsLeft))
        {
            // For a countdown, "hideTime" is the time between two numbers.
            inAnimationTime = data.Get<float>("hideTime");
            if (secondsLeft > 0) Run(CountDownTimer());
            else ClosedButtonOnTap();
        }
    }

    public IEnumerator CountDownTimer()
    {
        mIsTicking = false;
        while (!MatchFamilies.AreResultsOpen)
        {
            // One less than the seconds left, so that the countdown is over shortly before the round is.
            countDownTime = GetTimeLeft() - 1;
            if (countDownTime >= 0) ShowCount();
            yield return Wait.Seconds(inAnimationTime);
            if (countDownTime <= kLastNumber) break;
        }
        ClosedButtonOnTap();
    }

    void ShowCount()
    {
        mCountDownrHolder.Active = true;
        countDownText.Text = $"{countDownTime}";
        if (countDownTime > kLastSeconds) QZ_SoundManager.Instance.PlayAudioClip("Count_Tick");
        else if (!mIsTicking) mLastSeconds.Play();
        mIsTicking = countDownTime <= kLastSeconds;
        mCountDownrHolder.ScaleTo(kLargeScale, kLargeScale, kGrowTime);
        mCountDownrHolder.ScaleTo(kSmallScale, kSmallScale, kShrinkTime).With(Ease.OutExpo).After(kGrowTime);
    }

    /// <summary>Seconds that the running round has left, without full minutes; 0 if none is running.</summary>
    public int GetTimeLeft()
    {
        Actor? room = Game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, Game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        if (round?.CurrentStatus != Statuses.TDM_ROUND_START) return 0;
        return room.GetTimer(round.TimerId) is { } timer ? timer.TimeLeft / 1000 % 60 : 0;
    }

    public void ClosedButtonOnTap()
    {
        Unschedule(ClosedButtonOnTap);
        UIManager.Instance.CloseScreen(id, playAnimation: false);
    }
}
