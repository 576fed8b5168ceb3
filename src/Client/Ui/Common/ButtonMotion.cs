/*
 * Builds the tweens for pressed controls and collected items, and ties sounds and callbacks to
 * their start and end. Press and Turn both go through Begin, so a button's action waits until its
 * motion is over. Press also keeps its last motion in a static field, which all buttons share, to
 * refuse overlapping presses.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Short animations with sounds, for pressed controls and collected items.</summary>
static class ButtonMotion
{
    const float kPressTime = 0.05f, kTurnAngle = 90;
    const float kRippleAlpha = 0.6f, kRippleScale = 10, kRippleTime = 0.3f;

    static (Node? Button, Tween? Motion) sLastPress;

    /// <summary>Plays the press animation, then calls back. Ignored while the last one is still playing: otherwise two screens could open at once.</summary>
    public static void Press(Node button, Action? playSound, Action? onComplete, Image? ripple, float factor, Node? rippleEffect)
    {
        // A button that is gone doesn't hold the lock, so other buttons can be pressed even if its
        // motion still counts as playing.
        if (sLastPress is { Motion.IsPlaying: true } last && last.Button.IsAlive()) return;
        if (ripple != null) Ripple(ripple, rippleEffect);
        var motion = Begin(button.ScaleTo(factor, factor, kPressTime), playSound, onComplete);
        sLastPress = (button, motion);
    }

    public static void Turn(Node button, Action? playSound, Action? onComplete)
    {
        var motion = Begin(button.TurnTo(kTurnAngle, kPressTime), playSound, onComplete);
        // A press that was interrupted may have left the button smaller.
        motion.OnStart(() => button.Scale = Vector2.One);
    }

    /// <summary>
    /// With kPressTime for each way, onComplete runs after 0.05 + 0.05 = 0.1 seconds.
    /// </summary>
    static Tween Begin(Tween motion, Action? playSound, Action? onComplete) => motion
        .Loop(times: 2, LoopKind.Back) // there and back
        .InAppTime()
        .OnStart(() => playSound?.Invoke())
        .OnEnd(() => onComplete?.Invoke());

    public static void Ripple(Image image, Node? effect)
    {
        // A ripple that is still running would compete with the new one for the scale and alpha
        // set below.
        Tween.StopAll(image.Node);
        if (effect != null) effect.Active = true;
        image.Node.Active = true;
        image.Node.Scale = Vector2.One;
        image.Alpha = kRippleAlpha;
        // The image itself stays active at the end, but has faded to alpha 0.
        Tween.Row(image.Node.ScaleTo(kRippleScale, kRippleScale, kRippleTime), image.FadeTo(0, kRippleTime)).OnEnd(() =>
        {
            if (effect.IsAlive()) effect.Active = false;
        });
    }

    /// <summary>
    /// Expects active children, since it only switches them off, each on arrival. Their random
    /// times spread out the arrivals.
    /// </summary>
    public static void Collect(Node parent, Vector2 start, Vector2 target, float minTime, float maxTime)
    {
        foreach (var child in parent.Children)
        {
            child.WorldPosition = start;
            child.FlyTo(target.X, target.Y, Util.GetRandomNumber(minTime, maxTime)).With(Ease.OutQuint).OnEnd(() => child.Active = false);
        }
    }

    public static void FlyAndReturn(Node node, Vector2 start, Vector2 target, float minTime, float maxTime)
    {
        node.Position = start;
        // The node jumps back without an animation and stays active, ready for the next flight.
        node.FlyTo(target.X, target.Y, Util.GetRandomNumber(minTime, maxTime)).With(Ease.OutQuint).OnEnd(() => node.Position = start);
    }

    /// <summary>
    /// Wrapped in an action, so that a press that is refused makes no sound: Begin plays it only
    /// when the motion starts.
    /// </summary>
    public static Action Sound(string clipName) => () => QZ_SoundManager.Instance.PlayAudioClip(clipName);

    public static Action Sound(Sound clip, bool useSecondAudioSource) => () => QZ_SoundManager.Instance.PlayAudioClip(clip, useSecondAudioSource);
}
