/*
 * Shows a wire's symbol in the wire's colour, and plays the hand's swipe once per call of
 * ShowTutorial, so repeating it is up to the caller.
 */
namespace JB_MiniTasks.DefuseBomb;

/// <summary>The symbol below a wire, and the hand that shows how to cut the wire.</summary>
public sealed class DBWireIcon : Component
{
    const float kSwipeTime = 0.5f, kFadeTime = 0.1f;

    [Field] Image mIcon = null!, mHandIcon = null!;
    [Field] Node mStartPos = null!, mEndPos = null!;

    public void InitializeWireIcon(Sprite icon, Color iconColor)
    {
        mIcon.Sprite = icon;
        mIcon.Color = iconColor;
        HideTutorial();
    }

    public void ShowTutorial()
    {
        // Ends a swipe that is still running, so its fade can't hide the hand that starts anew.
        HideTutorial();
        mHandIcon.Node.Position = mStartPos.Position;
        mHandIcon.Alpha = 1;
        // The fade follows the move, so one swipe takes 0.6 seconds.
        Tween.Row(mHandIcon.Node.MoveTo(mEndPos.Position.X, mEndPos.Position.Y, kSwipeTime), mHandIcon.FadeTo(0, kFadeTime));
    }

    public void HideTutorial()
    {
        Tween.StopAll(mHandIcon.Node);
        mHandIcon.Alpha = 0;
    }
}
