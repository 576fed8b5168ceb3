/*
 * Slides two halves in from the sides, holds them, then parts them and closes the screen. OnPush
 * has the subclass supply its content through Fill, starts the entrance and schedules
 * PauseTimeLine, which raises IsTimeLinePaused and keeps the burst pulsing. Nothing here ends that
 * wait by itself: ResumeTimeLine has to be called, and it plays the exit.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>The curtain before a royale: it opens when everybody is ready.</summary>
public abstract class RoyaleReveal : PopUp, IRevealScreen
{
    const float kWaitsFrom = 2, kOpens = 0.45f, kCloses = 3;

    [Field] Node mLeftHalf = null!;
    [Field] Node mRightHalf = null!;
    [Field] Node mRest = null!;
    [Field] Node mBurst = null!;
    [Field] Label txtStart = null!;
    [Field] Node mPlace = null!;
    [Field] Particles? mConfetti;

    Tween? mBreath;

    public bool IsTimeLinePaused { get; private set; }

    protected abstract void Fill();

    public override void OnPush(Data data)
    {
        PushFinished();
        txtStart.Text = "";
        Fill();
        mLeftHalf.Rect!.Position = new(-1000, mLeftHalf.Rect.Position.Y);
        mRightHalf.Rect!.Position = new(1000, mRightHalf.Rect.Position.Y);
        mLeftHalf.Rect.SlideTo(0, null, 0.35f).With(Ease.OutBack);
        mRightHalf.Rect.SlideTo(0, null, 0.35f).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Reveal_Teams");
        mBurst.Scale = Vector2.Zero;
        mBurst.ScaleTo(1, 1, 0.3f).With(Ease.OutBack).After(0.6f);
        Schedule(PauseTimeLine, kWaitsFrom);
    }

    public override void OnPop() => PopFinished();

    public void ResumeTimeLine()
    {
        IsTimeLinePaused = false;
        // The pulse loops without end, so it stops before the punch and the shrinking below drive
        // the same scale.
        mBreath?.Stop();
        mPlace.Active = false;
        txtStart.Text = QZ_UI_Screen_Strings.START;
        mBurst.Punch(new(0.35f, 0.35f), 0.4f);
        QZ_SoundManager.Instance.PlayAudioClip("Match_Start");
        if (mConfetti.IsAlive()) mConfetti.Play();
        mLeftHalf.Rect!.SlideTo(-1300, null, kOpens).With(Ease.InBack).After(0.5f);
        mRightHalf.Rect!.SlideTo(1300, null, kOpens).With(Ease.InBack).After(0.5f);
        mRest.Rect!.SlideTo(null, -700, kOpens).With(Ease.InBack).After(0.5f);
        mBurst.ScaleTo(0, 0, 0.25f).After(1.1f);
        // The halves are gone after 0.5 + 0.45 = 0.95 s and the burst after 1.1 + 0.25 = 1.35 s,
        // so closing at 3 s cuts neither short.
        Schedule(() => UIManager.Instance.CloseScreen(id), kCloses);
    }

    void PauseTimeLine()
    {
        IsTimeLinePaused = true;
        mBreath = mBurst.ScaleTo(1.05f, 1.05f, 0.4f).Loop(-1, LoopKind.Back);
    }
}
