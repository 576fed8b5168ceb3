using System.Collections;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>
/// The coach of tutorials with steps. Can start the next step when a message closes, when the player reaches a place, or when toys are knocked out.
/// </summary>
public sealed class ShowOnboardingStepsScript : CoachBubble
{
    const float kFadeTime = 0.5f;

    FadeGroup mWhole = null!;
    bool actionAutoClose, actionAfterReachTarget, actionPlayAnim, actionZombiesTarget;
    bool CanSkipZombieDead;
    int DeathZombiesCount;
    Routine? initCoroutine;

    public static ShowOnboardingStepsScript? Instance { get; private set; }

    /// <param name="autoCloseTime">Minimum time in seconds until the message closes, or <see cref="CoachBubble.kStays"/>. Long texts stay longer.</param>
    /// <param name="autoClose">True if the next step begins when the message closes.</param>
    /// <param name="afterReachTarget">True if the next step begins when the two nodes are closer than the target distance.</param>
    /// <param name="playAnim">
    /// True if the next step begins when a message that stays has appeared, and again when the target is reached. No tutorial asks for this.
    /// </param>
    /// <param name="zombiesTarget">True if the next step begins when all toys are knocked out.</param>
    public void Show(string text, float delay, float autoCloseTime, bool autoClose, Node? fromTarget = null, Node? toTarget = null,
        float targetDistance = 0, bool afterReachTarget = false, bool playAnim = false, bool zombiesTarget = false)
    {
        fAutoCloseTime = autoCloseTime;
        actionAutoClose = autoClose;
        actionAfterReachTarget = afterReachTarget;
        actionPlayAnim = playAnim;
        SetTargets(fromTarget, toTarget, targetDistance);
        // Other messages don't end the wait for the toys.
        if (zombiesTarget)
        {
            actionZombiesTarget = true;
            SetZombieSpawn();
        }
        CanSkipZombieDead = false;
        Stop(initCoroutine);
        initCoroutine = Run(Init(text, delay));
    }

    public override void ReSetAllVarialbles()
    {
        base.ReSetAllVarialbles();
        actionAutoClose = actionAfterReachTarget = actionPlayAnim = actionZombiesTarget = false;
        Stop(initCoroutine);
    }

    /// <summary>Starts to count knocked-out toys, including those that are already down.</summary>
    public void SetZombieSpawn()
    {
        isZombieSpawn = true;
        DeathZombiesCount = 0;
    }

    /// <summary>Prevents single knocked-out toys from starting the next step.</summary>
    public void SetCanSkipZombieDeadInvoke() => CanSkipZombieDead = true;

    protected override void OnCreated()
    {
        Instance = this;
        mWhole = Node.Get<FadeGroup>()!;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override IEnumerator Close()
    {
        mWhole.FadeTo(0, kFadeTime);
        yield return Wait.Seconds(1);
        mSpeechBubbleContainer.Active = false;
        NextIf(actionAutoClose);
    }

    protected override void OnStays() => NextIf(actionPlayAnim);

    protected override void OnReached()
    {
        // Both are read first, because the next step changes them.
        bool isForAnimation = actionPlayAnim;
        bool isForTarget = actionAfterReachTarget;
        // A message that asks for both starts two steps.
        NextIf(isForAnimation);
        NextIf(isForTarget);
    }

    protected override void OnToyDown(int count)
    {
        // Called in every physics step, also for toys that are already counted.
        if (DeathZombiesCount >= count) return;
        if (!CanSkipZombieDead) OnBoardingAction.OnZombiDeath?.Invoke();
        // The call above may have started a step that resets the count, but this toy has been reported.
        DeathZombiesCount = count;
    }

    protected override void OnAllToysDown()
    {
        CanSkipZombieDead = false;
        NextIf(actionZombiesTarget);
    }

    static void NextIf(bool isDone)
    {
        if (isDone) OnBoardingAction.NextOnboarding?.Invoke();
    }

    IEnumerator Init(string text, float delay)
    {
        yield return Wait.Seconds(delay);
        Tween.StopAll(mWhole.Node);
        mWhole.Alpha = 1;
        Say(text, watchesTarget: actionAfterReachTarget);
    }
}
