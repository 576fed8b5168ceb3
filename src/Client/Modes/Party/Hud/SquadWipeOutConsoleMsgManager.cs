using System.Collections;

namespace Client;

/// <summary>One line of news about the squads at the lower edge. The newest counts.</summary>
public sealed class SquadWipeOutConsoleMsgManager : Component
{
    const float kSlide = 0.5f, kAway = -200, kFlash = 0.75f;
    const int kFlashes = 6;

    [Field] Node imgObjectiveBg = null!;
    [Field] Label txtObjective = null!;

    Routine? mMessage;
    Tween? mFlashing;
    Vector2 mStands;

    public static SquadWipeOutConsoleMsgManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        mStands = imgObjectiveBg.Rect!.Position;
        imgObjectiveBg.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void InitConsoleMessage(string sMsg, float showDelay, float hideDelay, bool shouldFlashText)
    {
        StopConsoleMessage();
        mMessage = Run(Show(sMsg, showDelay, hideDelay, shouldFlashText));
    }

    public void StopConsoleMessage()
    {
        Stop(mMessage);
        mFlashing?.Stop();
        imgObjectiveBg.Active = false;
    }

    IEnumerator Show(string message, float showDelay, float hideDelay, bool flashes)
    {
        yield return Wait.Seconds(showDelay);
        txtObjective.Text = message;
        txtObjective.Alpha = 1;
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Rect!.Position = mStands with { Y = kAway };
        imgObjectiveBg.Rect.SlideTo(null, mStands.Y, kSlide).With(Ease.OutBack);
        if (flashes) mFlashing = txtObjective.FadeTo(0, kFlash).Loop(kFlashes, LoopKind.Back);
        yield return Wait.Seconds(hideDelay);
        yield return imgObjectiveBg.Rect.SlideTo(null, kAway, kSlide);
        mFlashing?.Stop();
        imgObjectiveBg.Active = false;
    }
}
