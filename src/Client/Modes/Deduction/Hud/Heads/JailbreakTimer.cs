using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the time left in hide-and-seek and in cops and robbers.</summary>
public sealed class JailbreakTimer : Component
{
    /// <summary>The time is shown in red while no more than this many seconds are left.</summary>
    const float kRedTime = 30;
    const int kLastSeconds = 10;
    const float kMinShownCut = 0.9f, kShowTime = 2, kFadeTime = 0.5f;
    static readonly Color sRed = Color.Parse("FF0000")!.Value, sGreen = Color.Parse("1AB717")!.Value;

    [Field] Label txtMsg = null!, txtTimer = null!, mCutWords = null!;
    [Field] FadeGroup mCut = null!;
    [Field] Node mTimerContainer = null!;
    [Field] SoundSource mLastSeconds = null!;

    /// <summary>False to keep the timer hidden.</summary>
    [Field] bool showHUDInteraction = true;

    /// <summary>The seconds left that the timer shows; -1 before it shows any.</summary>
    int mShownSeconds = -1;
    float mLastTimeLeft;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFirstFrame()
    {
        txtMsg.Text = ScriptLocalization.Get(Game.Mode == GameMode.HIDE_N_SEEK ? "TIME LEFT" : "PRISON_LOCKDOWN");
        mTimerContainer.Active = false;
    }

    protected override void OnFrame()
    {
        if (showHUDInteraction) UpdateTimer();
    }

    void UpdateTimer()
    {
        bool isOn = Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS } && Game.Mode is GameMode.COPS_N_ROBBERS or GameMode.HIDE_N_SEEK;
        mTimerContainer.Active = isOn;
        if (!isOn) return;
        float timeLeft = Game.GameData.Game!.TimeLeftForTimerType(TimerType.GAME_END_TIMER) ?? 0;
        // Normally the time left shrinks by the length of the frame. If it has shrunk by more, the match has been shortened.
        float skippedTime = mLastTimeLeft - timeLeft - Clock.Delta;
        ShowCut(skippedTime);
        mLastTimeLeft = timeLeft;
        if ((int)timeLeft == mShownSeconds) return;
        mShownSeconds = (int)timeLeft;
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{mShownSeconds / 60:00} : {mShownSeconds % 60:00}");
        txtTimer.Color = timeLeft <= kRedTime ? sRed : sGreen;
        // Any of the last seconds can start the sound, since a task that shortens the match may skip the first of them.
        if (mShownSeconds is > 0 and <= kLastSeconds && !mLastSeconds.IsPlaying) mLastSeconds.Play();
    }

    /// <summary>If a finished task has shortened the match, shows by how many seconds: in red to seekers, in green to all others.</summary>
    void ShowCut(float seconds)
    {
        if (Game.Mode != GameMode.HIDE_N_SEEK || seconds < kMinShownCut) return;
        Tween.StopAll(mCut.Node);
        mCutWords.Text = ScriptLocalization.Format("CLOCK_CUT", MathF.Round(seconds));
        mCutWords.Color = Game.GameData.GetMyPlayer() is { IsDevil: true } ? sRed : sGreen;
        mCut.Alpha = 1;
        mCut.Node.Active = true;
        mCut.Node.Scale = new(1.3f);
        mCut.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        mCut.FadeTo(0, kFadeTime).After(kShowTime).OnEnd(() => mCut.Node.Active = false);
    }
}
