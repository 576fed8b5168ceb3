/*
 * Shows one coach message per call of Show and raises NextOnboarding when its condition is met.
 * Show stores the conditions in fields and starts Init, which after the delay opens the bubble,
 * starts ShowMessage and, if asked, schedules CheckReached. Separately, OnStep counts fallen toys
 * through PWTutorialGameManager. A handler of NextOnboarding may call Show again, so the code
 * settles its own state before raising it.
 */
using System.Collections;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The coach says one thing at a time, and sees when it is done: by time, by place or by toys that have fallen.</summary>
public sealed class ShowOnboardingStepsScript : Component
{
    const float kOverlayFades = 0.5f, kStays = -1;

    [Field] Node mSpeechBubbleContainer = null!;
    [Field] Node imgAvatarImage = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup msgCanvasGroup = null!;

    /// <summary>
    /// Fades the component's whole node, while msgCanvasGroup fades in only the message.
    /// </summary>
    FadeGroup mWhole = null!;
    float fAutoCloseTime;
    Node? goFromTarget, goToTarget;
    float fTargetDistance;
    /// <summary>
    /// What ends the current step. Show overwrites the first three on each call, but only ever sets
    /// actionZombiesTarget, which then stays true until ReSetAllVarialbles.
    /// </summary>
    bool actionAutoClose, actionAfterReachTarget, actionPlayAnim, actionZombiesTarget;
    bool isZombieSpawn, CanSkipZombieDead;
    int DeathZombiesCount;
    Routine? initCoroutine, msgCoroutine, closeCoroutine;

    public static ShowOnboardingStepsScript? Instance { get; private set; }

    /// <summary>The lesson waits for toys to fall.</summary>
    public bool IsCounting => isZombieSpawn;

    /// <param name="autoCloseTime">Seconds until it goes; -1: it stays.</param>
    /// <param name="autoClose">Then the next step begins.</param>
    public void Show(string text, float delay, float autoCloseTime, bool autoClose, Node? fromTarget = null, Node? toTarget = null,
        float targetDistance = 0, bool afterReachTarget = false, bool playAnim = false, bool zombiesTarget = false)
    {
        // An empty text gives a step without a bubble; its timers and checks still run.
        string message = text.Length > 0 ? ScriptLocalization.Get(text) : "";
        (fAutoCloseTime, actionAutoClose, actionAfterReachTarget, actionPlayAnim) = (autoCloseTime, autoClose, afterReachTarget, playAnim);
        (goFromTarget, goToTarget, fTargetDistance) = (fromTarget, toTarget, targetDistance);
        if (zombiesTarget)
        {
            actionZombiesTarget = true;
            SetZombieSpawn();
        }
        CanSkipZombieDead = false;
        // A message still waiting for its delay is dropped, so only the latest call to Show
        // speaks.
        Stop(initCoroutine);
        initCoroutine = Run(Init(message, delay));
    }

    /// <summary>
    /// Ends the message and its conditions, but leaves isZombieSpawn alone: toys are still counted,
    /// though their fall no longer raises NextOnboarding.
    /// </summary>
    public void ReSetAllVarialbles()
    {
        (fAutoCloseTime, fTargetDistance, goFromTarget, goToTarget) = (0, 0, null, null);
        actionAutoClose = actionAfterReachTarget = actionPlayAnim = actionZombiesTarget = false;
        Stop(closeCoroutine);
        Stop(msgCoroutine);
        Stop(initCoroutine);
        Unschedule(CheckReached);
        mSpeechBubbleContainer.Active = false;
    }

    /// <summary>From now on every toy that falls counts, also those that lie already.</summary>
    public void SetZombieSpawn() => (isZombieSpawn, DeathZombiesCount) = (true, 0);

    /// <summary>They are still swept away, but move nothing on.</summary>
    public void SetCanSkipZombieDeadInvoke() => CanSkipZombieDead = true;

    protected override void OnCreated()
    {
        Instance = this;
        mWhole = Node.Get<FadeGroup>()!;
    }

    protected override void OnEnabled()
    {
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = false;
    }

    protected override void OnDisabled() => ReSetAllVarialbles();

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnStep()
    {
        if (!isZombieSpawn || PWTutorialGameManager.Instance is not { } manager) return;
        int dead = 0;
        // listHealth and listZombie share their order, so index i is the same toy in both.
        for (int i = 0; i < manager.listHealth.Count; i++)
        {
            if (manager.listHealth[i].Current > 0) continue;
            dead++;
            var toy = manager.listZombie[i];
            if (toy.Active) manager.Run(manager.Toys.DisableZombie(toy, dead));
            // Reports each fall once. With DeathZombiesCount at 1 and two toys down, the first is
            // passed over, and the second raises OnZombiDeath and makes the count 2.
            if (DeathZombiesCount >= dead) continue;
            if (!CanSkipZombieDead) OnBoardingAction.OnZombiDeath?.Invoke();
            // the step that has just begun may have started the count anew: this one is told
            DeathZombiesCount = dead;
        }
        // Goes on only when every toy is down. The flags are cleared before NextOnboarding,
        // because its handler may start a new count that clearing them later would wipe out.
        if (dead != manager.listZombie.Count) return;
        (CanSkipZombieDead, isZombieSpawn) = (false, false);
        manager.Toys.StopeTextTypingClip();
        if (!actionZombiesTarget) return;
        DeathZombiesCount = 0;
        OnBoardingAction.NextOnboarding?.Invoke();
    }

    IEnumerator Init(string text, float delay)
    {
        yield return Wait.Seconds(delay);
        msgCanvasGroup.Alpha = 0;
        // A fade begun by Close runs on its own, so stopping that coroutine would not keep it from
        // hiding the new message.
        Tween.StopAll(mWhole.Node);
        mWhole.Alpha = 1;
        mSpeechBubbleContainer.Active = text.Length > 0;
        if (text.Length > 0) Speak();
        Stop(msgCoroutine);
        Stop(closeCoroutine);
        msgCoroutine = Run(ShowMessage(text));
        Unschedule(CheckReached);
        if (actionAfterReachTarget) Schedule(CheckReached, 1, 0.5f);
    }

    /// <summary>The coach hops, and the bubble grows out of his megaphone.</summary>
    void Speak()
    {
        imgAvatarImage.Punch(new(0.06f, -0.06f), 0.35f, 3);
        mSpeechBubbleContainer.Scale = new(0.6f, 0.6f);
        mSpeechBubbleContainer.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        msgCanvasGroup.FadeTo(1, 0.4f).After(0.1f);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip($"Voice_Low_Babble_{App.Random.Next(1, 6)}");
    }

    IEnumerator ShowMessage(string text)
    {
        yield return null;
        txtMsg.Text = text;
        yield return Wait.Seconds(0.04f);
        Stop(closeCoroutine);
        // A message that stays starts no timer; with actionPlayAnim it raises NextOnboarding as
        // soon as its text is set.
        if (fAutoCloseTime != kStays) closeCoroutine = Run(Close(fAutoCloseTime));
        else if (actionPlayAnim) OnBoardingAction.NextOnboarding?.Invoke();
    }

    IEnumerator Close(float after)
    {
        yield return Wait.Seconds(after);
        mWhole.FadeTo(0, kOverlayFades);
        // Covers the fade of 0.5 seconds and leaves as long a pause. With autoCloseTime 3, the
        // next step thus begins about 4 seconds after the text appears.
        yield return Wait.Seconds(1);
        mSpeechBubbleContainer.Active = false;
        if (actionAutoClose) OnBoardingAction.NextOnboarding?.Invoke();
    }

    void CheckReached()
    {
        // While a target is missing or the distance is not below fTargetDistance, nothing happens
        // and the check stays scheduled.
        if (!goFromTarget.IsAlive() || !goToTarget.IsAlive() || Vector2.Distance(goFromTarget.WorldPosition, goToTarget.WorldPosition) >= fTargetDistance) return;
        Unschedule(CheckReached);
        // Copied first, since the handler of the first call may run Show and overwrite the fields.
        // If both are true, NextOnboarding is raised twice.
        bool isAnim = actionPlayAnim, isReach = actionAfterReachTarget;
        if (isAnim) OnBoardingAction.NextOnboarding?.Invoke();
        if (isReach) OnBoardingAction.NextOnboarding?.Invoke();
    }
}
