using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The curtain that closes before a change of screens and opens after it.</summary>
public sealed class Fader : Component
{
    const float kClosedTime = 0.15f;

    [Field] Animator m_fadeInTml = null!;
    [Field] Animator m_fadeOutTml = null!;
    [Field] FadeGroup canvasGroup = null!;

    Action? mChanges;

    /// <summary>True while the curtain covers the screens. All presses then go to the curtain.</summary>
    public static bool IsClosed => Pointer.TargetAt(Engine.Screen.Size / 2)?.GetAbove<Fader>() is not null;

    /// <summary>Makes a change behind the closed curtain, or at once if there is no curtain.</summary>
    public static void ChangeBehind(Action change)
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

    /// <summary>Closes the curtain, makes the change behind it, and opens the curtain again.</summary>
    public void FadeIn(Action continuation)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ScreenTransition);
        canvasGroup.Touchable = true;
        canvasGroup.Alpha = 1;
        // A change that is requested while the curtain closes is made together with the first one.
        bool isClosing = mChanges != null;
        mChanges += continuation;
        if (isClosing) return;
        StopRoutines();
        // The curtain must cover the screen at once, or a press in the next frame could open another screen.
        Switch(m_fadeInTml, m_fadeOutTml);
        Run(CloseAndOpen());
    }

    public void FadeOut() => Run(Open());

    IEnumerator CloseAndOpen()
    {
        yield return Wait.Until(() => HasEnded(m_fadeInTml));
        var continuation = mChanges;
        mChanges = null;
        Safely.Call(continuation);
        yield return Open();
    }

    IEnumerator Open()
    {
        yield return Wait.Seconds(kClosedTime);
        Switch(m_fadeOutTml, m_fadeInTml);
        yield return Wait.Until(() => HasEnded(m_fadeOutTml));
        canvasGroup.Touchable = false;
        canvasGroup.Alpha = 0;
    }

    /// <summary>Ends one timeline and starts the other. An animator begins from its start whenever its node becomes active.</summary>
    static void Switch(Animator on, Animator off)
    {
        off.Node.Active = false;
        on.Node.Active = true;
    }

    static bool HasEnded(Animator timeline) => timeline.Time >= timeline.Duration;
}
