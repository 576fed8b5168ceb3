/*
 * InitConsoleMessage stops whatever is running and starts the routine Show, which waits, slides
 * the panel in, holds it and slides it out. The routine and the flashing tween are kept in fields
 * so that StopConsoleMessage can end both from outside.
 */
using System.Collections;

namespace Client;

/// <summary>Shows short messages at the lower edge of the screen. A new one replaces the last.</summary>
public sealed class SquadWipeOutConsoleMsgManager : Component
{
    const float kSlideTime = 0.5f, kHiddenY = -200, kFlashTime = 0.75f;
    const int kFlashCount = 6;

    [Field] Node imgObjectiveBg = null!;
    [Field] Label txtObjective = null!;

    Routine? mMessage;
    Tween? mFlashing;
    Vector2 mShownPosition;

    public static SquadWipeOutConsoleMsgManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        // Taken before any message moves the panel, as Show needs the resting place as the target
        // of its slide.
        mShownPosition = imgObjectiveBg.Rect!.Position;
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
        // The flashing is a tween of its own, which stopping the routine doesn't end.
        mFlashing?.Stop();
        imgObjectiveBg.Active = false;
    }

    IEnumerator Show(string message, float showDelay, float hideDelay, bool flashes)
    {
        yield return Wait.Seconds(showDelay);
        txtObjective.Text = message;
        // A flash that was cut short may have left the text partly transparent.
        txtObjective.Alpha = 1;
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Rect!.Position = mShownPosition with { Y = kHiddenY };
        // Not waited for, so hideDelay includes the 0.5 seconds of sliding in, and the flashing
        // starts along with the slide.
        imgObjectiveBg.Rect.SlideTo(x: null, mShownPosition.Y, kSlideTime).With(Ease.OutBack);
        if (flashes) mFlashing = txtObjective.FadeTo(0, kFlashTime).Loop(kFlashCount, LoopKind.Back);
        yield return Wait.Seconds(hideDelay);
        yield return imgObjectiveBg.Rect.SlideTo(x: null, kHiddenY, kSlideTime);
        mFlashing?.Stop();
        imgObjectiveBg.Active = false;
    }
}
