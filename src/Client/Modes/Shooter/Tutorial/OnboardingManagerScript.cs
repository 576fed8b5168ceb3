/*
 * Leads the player through the rumble lesson as a chain of steps. NextOnboarding is the only way
 * forward: it clears the previous step's hints, takes the next message and sets up the scene for
 * it. Begin calls it for the first step; after that the NextOnboarding event, the first aim and
 * the first release do. A step therefore doesn't wait for anything itself, but stays until one of
 * these arrives.
 */
using System.Collections;
using Protocol.Rooms;
using static Client.RUMBLE_STEPS;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The short lesson of the rumble: shoot by dragging, then throw over a wall.</summary>
public sealed class OnboardingManagerScript : Component
{
    const float kBegins = 2.5f;

    /// <summary>
    /// Read by step number, so the order must match the values of RUMBLE_STEPS. The last step opens
    /// a popup and doesn't show its empty text.
    /// </summary>
    static readonly string[] listKeyMsgs =
    [
        "<color=#bd0092>WELCOME TO RUMBLE,</color>\n LET’S TEACH YOU THE NEW CONTROLS",
        "TRAINING WHEELS ARE OFF, IT’S TIME\n<color=#bd0092>TO PLAY SERIOUSLY.</color>",
        "<color=#bd0092>Aim and drag using the right joystick</color> and shoot at the zombies",
        "Good job! Now <color=#bd0092>walk over and pick up the grenade</color>",
        "<color=#bd0092>Hold and drag the button</color> to throw it across the obstacle",
        "<color=#bd0092>Release to throw</color> the grenade",
        "Good Job! You’re ready",
        "",
    ];

    [Field] Node mGranade_Powerup = null!;

    LessonTools mTools = null!;
    /// <summary>
    /// Index of the next message, so it is one ahead of the current step.
    /// </summary>
    int iCurrentOnboardingIndex;
    bool bProjectileInputStart, bProjectileInputReleased;

    static PWTutorialGameManager Manager => PWTutorialGameManager.Instance!;
    static ShowOnboardingStepsScript Coach => ShowOnboardingStepsScript.Instance!;
    static PowerUpButton Power => Manager.mPowerButton;
    static bool IsWanted => GameManager.GetInstance() is { IsRumbleOnboarding: true, IsTryHeroTutorial: false };

    RUMBLE_STEPS Step => (RUMBLE_STEPS)(iCurrentOnboardingIndex - 1);

    public void StartRumbleOnboarding() => NextOnboarding();

    public void NextOnboarding()
    {
        // After the last step the index is past the end, and further calls do nothing.
        if (iCurrentOnboardingIndex > (int)R_COMPLETE_TUTORIAL) return;
        // Both hands are cleared for each step, so a step only turns on what it needs. The power
        // hand isn't included; the release step turns it off itself.
        Manager.SetLeftHandAnim(false, 0);
        Manager.SetRightHandAnim(false, 0);
        Coach.ReSetAllVarialbles();
        // The index moves on before Step is read: the first call takes message 0, leaves the index
        // at 1, and Step is 0.
        string text = listKeyMsgs[iCurrentOnboardingIndex++];
        switch (Step)
        {
            case R_SPAWN_PLAYER:
                Manager.InitHealthBy(100, 100, false);
                Coach.Show(text, 1.5f, 2.5f, true);
                break;
            case R_SPAWN_ENEMIES:
                // The first call in the lesson, so the two toys stand side by side at places 0 and
                // 1.
                Manager.Toys.ShowZombiesForRumble(2);
                // True means stopped: the toys stand still as targets.
                Manager.Toys.SetZombieMovement(true);
                Coach.Show(text, 0.5f, 2, true);
                break;
            case R_TEACH_MANUAL_SHOOTING:
                ShowSticks();
                Manager.SetRightHandAnim(true, 2);
                Manager.ShowShootText(QZ_UI_Screen_Strings.DRAG_HOLD_TO_SHOOT);
                // Repeated, so that the hint is renewed while the player shoots. It ends by itself
                // or with the next step.
                Schedule(ShowShootDirectionToZombie, 0.1f, 1);
                Coach.Show(text, 0.75f, -1, false, zombiesTarget: true);
                break;
            case R_PICKUP_GRENADE:
                Unschedule(ShowShootDirectionToZombie);
                ShowSticks();
                Manager.HideShootText();
                MyPumbleWarsManager.Instance?.SkilPlayerStatus();
                Manager.SetLeftHandAnim(true, 2);
                mGranade_Powerup.Active = true;
                mTools.ShowTargetDirection(mGranade_Powerup, true);
                Coach.Show(text, 0.75f, -1, false, Manager.mainPlayer!.Node, mGranade_Powerup, 1.5f, true);
                break;
            case R_HOLD_DRAG_GRENADE_BUTTON:
                mGranade_Powerup.Active = false;
                mTools.StopArrow();
                Manager.ShowGrenateCurve();
                Manager.SetPowerHandAnim(true);
                Power.ShowPowerButton(true);
                ActiveBombJoystic();
                // The toys have appeared before, so this one is placed behind the wall, where the
                // grenade has to go.
                Manager.Toys.ShowZombiesForRumble(1);
                Coach.Show(text, 0.5f, -1, false);
                Coach.SetZombieSpawn();
                break;
            case R_RELEASE_TO_THROW_GRENADE:
                Manager.HideGrenateCurve();
                Manager.SetPowerHandAnim(false);
                Coach.Show(text, 0.1f, -1, false);
                break;
            case R_GOOD_JOB:
                Power.ShowPowerButton(false);
                Coach.Show(text, 2.5f, 1.5f, true);
                break;
            case R_COMPLETE_TUTORIAL:
                Run(LessonTools.ShowCompletedPopup());
                break;
        }
    }

    protected override void OnCreated()
    {
        mTools = new LessonTools(this);
        mGranade_Powerup.Active = false;
        // Outside the rumble lesson the whole node switches itself off.
        Node.Active = IsWanted;
    }

    protected override void OnEnabled() => OnBoardingAction.NextOnboarding += NextOnboarding;

    protected override void OnDisabled()
    {
        // The event is static and would otherwise keep calling this component after it is gone.
        OnBoardingAction.NextOnboarding -= NextOnboarding;
        // When the scene closes, the manager or its input may already be gone, although Manager is
        // declared as never null.
        if (Manager?.InputManager is not { } input || !input.IsAlive()) return;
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
        yield return Wait.Seconds(kBegins);
        // The steps use the player and the controls, so the lesson also waits for the loadout,
        // however long that takes.
        yield return Wait.Until(() => Manager.Loadout is not null);
        StartRumbleOnboarding();
    }

    static void ShowSticks()
    {
        Manager.ShowMovementJoystick(true);
        Manager.ShowShootAimJoystick(true);
    }

    void ShowShootDirectionToZombie()
    {
        // A false result means there is nothing left to point at, so the repetition cancels
        // itself.
        if (!mTools.ShowShootDirectionToZombie()) Unschedule(ShowShootDirectionToZombie);
    }

    void ActiveBombJoystic()
    {
        Power.SetPowerGlow(true, Powerup.GRENADE);
    }

    void OnProjectileInputStart()
    {
        // Only the first aim moves the lesson on. Without the flag, each further aim would skip a
        // step.
        if (bProjectileInputStart) return;
        bProjectileInputStart = true;
        NextOnboarding();
    }

    void OnProjectileInputReleased(Vector2 direction)
    {
        // Kept apart from the flag for the start, since one throw advances the lesson twice: once
        // when the aim begins and once when it is released.
        if (bProjectileInputReleased) return;
        bProjectileInputReleased = true;
        NextOnboarding();
    }
}
