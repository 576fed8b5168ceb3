using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The curtain that closes before a screen is changed and opens after it.</summary>
public sealed class Fader : Component
{
    const float kClosed = 0.15f;

    [Field] Animator m_fadeInTml = null!;
    [Field] Animator m_fadeOutTml = null!;
    [Field] FadeGroup canvasGroup = null!;

    Action? waiting;

    /// <summary>It lies before the screens: neither finger nor key reaches what goes behind it.</summary>
    public static bool IsShut => Pointer.TargetAt(Engine.Screen.Size / 2)?.GetAbove<Fader>() is not null;

    /// <summary>Does it behind the curtain, or at once where there is none.</summary>
    public static void Behind(Action change)
    {
        if (GameActionManager.ScreenFaderAction.FadeInOut is { } fade) fade(change);
        else change();
    }

    protected override void OnCreated()
    {
        Node.Lasts = true;
        GameActionManager.ScreenFaderAction.FadeInOut += FadeIn;
    }

    protected override void OnDestroyed() => GameActionManager.ScreenFaderAction.FadeInOut -= FadeIn;

    public void FadeIn(Action continuation)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ScreenTransition);
        (canvasGroup.Touchable, canvasGroup.Alpha) = (true, 1);
        // Who comes while it closes is served behind the same curtain.
        bool isClosing = waiting != null;
        waiting += continuation;
        if (isClosing) return;
        StopRoutines();
        // at once: a press in the very next frame would open another screen beside this one
        Switch(m_fadeInTml, m_fadeOutTml);
        Run(CloseAndOpen());
    }

    public void FadeOut() => Run(Open());

    IEnumerator CloseAndOpen()
    {
        yield return Wait.Until(() => HasEnded(m_fadeInTml));
        var continuation = waiting;
        waiting = null;
        Safely.Call(continuation);
        yield return Open();
    }

    IEnumerator Open()
    {
        yield return Wait.Seconds(kClosed);
        Switch(m_fadeOutTml, m_fadeInTml);
        yield return Wait.Until(() => HasEnded(m_fadeOutTml));
        (canvasGroup.Touchable, canvasGroup.Alpha) = (false, 0);
    }

    static void Switch(Animator on, Animator off) => (off.Node.Active, on.Node.Active) = (false, true);

    static bool HasEnded(Animator timeline) => timeline.Time >= timeline.Duration;
}
