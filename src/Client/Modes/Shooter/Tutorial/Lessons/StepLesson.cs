using System.Collections;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>Base class for tutorials with a list of steps. The next step starts when the player has read a message or done what it says.</summary>
public abstract class StepLesson : Lesson
{
    const float kStartDelay = 2.5f;

    bool bProjectileInputStart;

    protected static ShowOnboardingStepsScript Coach => ShowOnboardingStepsScript.Instance!;

    protected abstract bool HasStepsLeft { get; }

    /// <summary>Starts the first step of any tutorial with steps, not only of the one for Team Rumble.</summary>
    public void StartRumbleOnboarding() => NextOnboarding();

    /// <summary>Ends the current step and starts the next one.</summary>
    public void NextOnboarding()
    {
        if (!HasStepsLeft) return;
        Manager.SetLeftHandAnim(isShow: false, iType: 0);
        Manager.SetRightHandAnim(isShow: false, iType: 0);
        Manager.HideNextButton();
        Coach.ReSetAllVarialbles();
        RunNextStep();
    }

    public IEnumerator ShowCompletedPopup()
    {
        yield return null;
        Coach.ReSetAllVarialbles();
        ShowKeys(move: false, aim: false);
        Manager.HideAllButtons();
        // The question whether to skip the tutorial may be open.
        UIManager.Instance.CloseScreen(ScreenId.TutorialSkipPopupID, playAnimation: false);
        yield return null;
        UIManager.Instance.QueuePush(ScreenId.OnboardingRumbleCompletedPopupId, shouldHideCurrentScreen: true);
    }

    protected abstract void RunNextStep();

    protected abstract void OnProjectileInputReleased(Vector2 direction);

    protected override void OnEnabled() => OnBoardingAction.NextOnboarding += NextOnboarding;

    protected override void OnDisabled()
    {
        OnBoardingAction.NextOnboarding -= NextOnboarding;
        if (PWTutorialGameManager.Instance?.InputManager is not { } input || !input.IsAlive()) return;
        input.AimStarted -= OnProjectileInputStart;
        input.AimReleased -= OnProjectileInputReleased;
    }

    protected override void OnFirstFrame()
    {
        Manager.InputManager.AimStarted += OnProjectileInputStart;
        Manager.InputManager.AimReleased += OnProjectileInputReleased;
        Run(Begin());
    }

    IEnumerator Begin()
    {
        yield return Wait.Seconds(kStartDelay);
        yield return Wait.Until(() => Manager.mainPlayer is not null);
        StartRumbleOnboarding();
    }

    /// <summary>Called when the player begins to aim a grenade. The first time, that completes the current step.</summary>
    void OnProjectileInputStart()
    {
        if (bProjectileInputStart) return;
        bProjectileInputStart = true;
        NextOnboarding();
    }
}
