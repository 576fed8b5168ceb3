using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The coach with his bubble. He says one thing at a time, and watches for a place to be reached and for toys that fall.</summary>
public abstract class CoachBubble : Component
{
    /// <summary>As the time after which a message goes: never.</summary>
    public const float kStays = -1;

    /// <summary>Seconds to read a word, and to begin.</summary>
    const float kWord = 0.25f, kLooksUp = 0.5f;

    [Field] protected Node mSpeechBubbleContainer = null!;
    [Field] protected FadeGroup msgCanvasGroup = null!;
    [Field] Node imgAvatarImage = null!;
    [Field] Label txtMsg = null!;

    /// <summary>Seconds that a text must stand.</summary>
    public static float TimeToRead(string text) => kLooksUp + kWord * text.Count(' ');

    protected float fAutoCloseTime;
    protected bool isZombieSpawn;
    Node? goFromTarget, goToTarget;
    float fTargetDistance;
    bool mWasThere;
    Routine? msgCoroutine, closeCoroutine;

    public virtual void ReSetAllVarialbles()
    {
        fAutoCloseTime = 0;
        SetTargets(null, null, 0);
        StopTalking();
        mSpeechBubbleContainer.Active = false;
    }

    /// <summary>Runs when a message has stood for its time.</summary>
    protected abstract IEnumerator Close();

    /// <summary>A message that stays has been written.</summary>
    protected abstract void OnStays();

    protected abstract void OnReached();

    /// <summary>Called on every step for each toy that lies, counted from one.</summary>
    protected virtual void OnToyDown(int count)
    {
    }

    protected abstract void OnAllToysDown();

    protected void SetTargets(Node? from, Node? to, float distance)
    {
        (goFromTarget, goToTarget, fTargetDistance) = (from, to, distance);
        mWasThere = false;
    }

    /// <summary>The coach hops, and the bubble grows out of his megaphone; without words only the clock runs.</summary>
    protected void Say(string term, bool watchesTarget)
    {
        StopTalking();
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = term.Length > 0;
        msgCoroutine = Run(Write(term.Length > 0 ? ScriptLocalization.Get(term) : ""));
        if (watchesTarget) Schedule(CheckReached, 1, 0.5f);
        if (term.Length == 0) return;
        imgAvatarImage.Punch(new(0.06f, -0.06f), 0.35f, 3);
        mSpeechBubbleContainer.Scale = new(0.6f, 0.6f);
        mSpeechBubbleContainer.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        msgCanvasGroup.FadeTo(1, 1).After(0.1f);
        QZ_SoundManager.Instance.PlayAudioClip($"Voice_Low_Babble_{App.Random.Next(1, 6)}");
    }

    protected override void OnEnabled()
    {
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = false;
    }

    protected override void OnDisabled() => ReSetAllVarialbles();

    protected override void OnStep()
    {
        // the coach looks only now and then, and who runs is past the place by then
        mWasThere |= IsThere();
        if (!isZombieSpawn || PWTutorialGameManager.Instance is not { } manager) return;
        int dead = 0;
        for (int i = 0; i < manager.listHealth.Count; i++)
        {
            if (manager.listHealth[i].Current > 0) continue;
            dead++;
            var toy = manager.listZombie[i];
            if (toy.Active) manager.Run(manager.Toys.DisableZombie(toy, dead));
            OnToyDown(dead);
        }
        if (dead != manager.listZombie.Count) return;
        isZombieSpawn = false;
        manager.Toys.StopeTextTypingClip();
        OnAllToysDown();
    }

    void StopTalking()
    {
        Stop(msgCoroutine);
        Stop(closeCoroutine);
        Unschedule(CheckReached);
    }

    IEnumerator Write(string text)
    {
        yield return null;
        txtMsg.Text = text;
        yield return Wait.Seconds(0.04f);
        if (fAutoCloseTime == kStays)
        {
            OnStays();
            yield break;
        }
        yield return Wait.Seconds(MathF.Max(fAutoCloseTime, TimeToRead(text)));
        closeCoroutine = Run(Close());
    }

    bool IsThere() =>
        goFromTarget.IsAlive() && goToTarget.IsAlive() && Vector2.Distance(goFromTarget.WorldPosition, goToTarget.WorldPosition) < fTargetDistance;

    void CheckReached()
    {
        if (!mWasThere) return;
        Unschedule(CheckReached);
        OnReached();
    }
}
