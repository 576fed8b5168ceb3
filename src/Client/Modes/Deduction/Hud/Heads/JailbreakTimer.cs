using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>How long the match still lasts.</summary>
public sealed class JailbreakTimer : Component
{
    const float kLate = 30;
    const int kLastSeconds = 10;
    const float kLeap = 0.9f, kStays = 2, kFades = 0.5f;
    static readonly Color sRed = Color.Parse("FF0000")!.Value, sGreen = Color.Parse("1AB717")!.Value;

    [Field] Label txtMsg = null!, txtTimer = null!, mCutWords = null!;
    [Field] FadeGroup mCut = null!;
    [Field] Node mTimerContainer = null!;
    [Field] SoundSource mLastSeconds = null!;
    [Field] bool showHUDInteraction = true;

    int mShown = -1;
    float mLeft;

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
        float t = Game.GameData.Game!.TimeLeftForTimerType(TimerType.GAME_END_TIMER) ?? 0;
        TellLeap(mLeft - t - Clock.Delta);
        mLeft = t;
        if ((int)t == mShown) return;
        mShown = (int)t;
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{mShown / 60:00} : {mShown % 60:00}");
        txtTimer.Color = t <= kLate ? sRed : sGreen;
        // a task that shortens the hunt may leap over the tenth
        if (mShown is > 0 and <= kLastSeconds && !mLastSeconds.IsPlaying) mLastSeconds.Play();
    }

    /// <summary>Somebody has done a task, and the hunt is so much shorter: good for those who hide, bad for who seeks.</summary>
    void TellLeap(float seconds)
    {
        if (Game.Mode != GameMode.HIDE_N_SEEK || seconds < kLeap) return;
        Tween.StopAll(mCut.Node);
        mCutWords.Text = ScriptLocalization.Format("CLOCK_CUT", MathF.Round(seconds));
        mCutWords.Color = Game.GameData.GetMyPlayer() is { IsDevil: true } ? sRed : sGreen;
        mCut.Alpha = 1;
        mCut.Node.Active = true;
        mCut.Node.Scale = new(1.3f);
        mCut.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        mCut.FadeTo(0, kFades).After(kStays).OnEnd(() => mCut.Node.Active = false);
    }
}
