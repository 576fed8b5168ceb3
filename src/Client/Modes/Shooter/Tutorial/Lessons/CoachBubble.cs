using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for the coach, who explains things in a speech bubble. Notices when the player reaches a place or knocks out toys.</summary>
public abstract class CoachBubble : Component
{
    /// <summary>Passed as the closing time of a message that stays open.</summary>
    public const float kStays = -1;

    /// <summary>Seconds that players need for each word, and to notice a text.</summary>
    const float kTimePerWord = 0.25f, kTimeToNotice = 0.5f;

    [Field] protected Node mSpeechBubbleContainer = null!;
    [Field] protected FadeGroup msgCanvasGroup = null!;
    [Field] Node imgAvatarImage = null!;
    [Field] Label txtMsg = null!;

    /// <summary>Seconds that players need to read a text.</summary>
    public static float TimeToRead(string text) => kTimeToNotice + kTimePerWord * text.Count(' ');

    protected float fAutoCloseTime;
    /// <summary>True while knocked-out toys are counted, which ends when all toys are down.</summary>
    protected bool isZombieSpawn;
    Node? goFromTarget, goToTarget;
    float fTargetDistance;
    bool mWasThere;
    Routine? msgCoroutine, closeCoroutine;

    public virtual void ReSetAllVarialbles()
    {
        fAutoCloseTime = 0;
        SetTargets(from: null, to: null, distance: 0);
        StopTalking();
        mSpeechBubbleContainer.Active = false;
    }

    /// <summary>Closes a message whose time is over.</summary>
    protected abstract IEnumerator Close();

    /// <summary>Called when a message without closing time has appeared.</summary>
    protected abstract void OnStays();

    protected abstract void OnReached();

    /// <summary>Called in every physics step for each toy that is knocked out, until all are.</summary>
    /// <param name="count">Number of this toy among those that are knocked out, starting at 1.</param>
    protected virtual void OnToyDown(int count)
    {
    }

    protected abstract void OnAllToysDown();

    protected void SetTargets(Node? from, Node? to, float distance)
    {
        goFromTarget = from;
        goToTarget = to;
        fTargetDistance = distance;
        mWasThere = false;
    }

    /// <summary>Shows a message in the speech bubble. Without a text, the bubble stays hidden, and only the time of the message passes.</summary>
    protected void Say(string term, bool watchesTarget)
    {
        StopTalking();
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = term.Length > 0;
        msgCoroutine = Run(Write(term.Length > 0 ? ScriptLocalization.Get(term) : ""));
        if (watchesTarget) Schedule(CheckReached, after: 1, every: 0.5f);
        if (term.Length == 0) return;
        imgAvatarImage.Punch(new(0.06f, -0.06f), time: 0.35f, swings: 3);
        mSpeechBubbleContainer.Scale = new(0.6f, 0.6f);
        mSpeechBubbleContainer.ScaleTo(1, 1, time: 0.25f).With(Ease.OutBack);
        msgCanvasGroup.FadeTo(1, time: 1).After(0.1f);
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
        // CheckReached runs only twice a second, and a running player may have passed the place by then.
        if (IsThere()) mWasThere = true;
        if (isZombieSpawn && PWTutorialGameManager.Instance is { } manager) CountToysDown(manager);
    }

    /// <summary>Removes toys that are knocked out, and reports each. Ends the count when all are down.</summary>
    void CountToysDown(PWTutorialGameManager manager)
    {
        int dead = 0;
        for (int i = 0; i < manager.listHealth.Count; i++)
        {
            if (manager.listHealth[i].Current > 0) continue;
            dead++;
            var toy = manager.listZombie[i];
            // The toy stays visible while it falls.
            if (toy.Active && !manager.Toys.IsLeaving(toy)) manager.Run(manager.Toys.DisableZombie(toy, dead));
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
