using Protocol.Rooms;
using static Client.RUMBLE_STEPS;

namespace Client;

/// <summary>The tutorial of Team Rumble: shoot by dragging, then throw a grenade over a wall.</summary>
public sealed class OnboardingManagerScript : StepLesson
{
    /// <summary>The text of each step, in the order of <see cref="RUMBLE_STEPS"/>.</summary>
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

    static readonly RUMBLE_STEPS[] listSteps = [.. Enum.GetValues<RUMBLE_STEPS>().Where(step => step != NONE)];

    [Field] Node mGranade_Powerup = null!;

    /// <summary>Index of the step that starts next.</summary>
    int iCurrentOnboardingIndex;
    /// <summary>Number of toys that were gone at the last check; -1 before the first check.</summary>
    int iPrevIndex = -1;
    bool bProjectileInputReleased;

    public RUMBLE_STEPS Step { get; private set; } = NONE;

    protected override bool HasStepsLeft => iCurrentOnboardingIndex < listSteps.Length;
    protected override bool IsWanted => Game is { IsRumbleOnboarding: true, IsTryHeroTutorial: false };

    /// <summary>Called once a second while the player learns to shoot. Points to a toy that is still there.</summary>
    public void ShowShootDirectionToZombie()
    {
        var standing = Manager.listZombie.FindAll(toy => toy.Active);
        int gone = Manager.listZombie.Count - standing.Count;
        if (standing.Count == 0) Unschedule(ShowShootDirectionToZombie);
        else if (gone != iPrevIndex) ShowTargetDirection(standing[0], arrow: false);
        iPrevIndex = gone;
    }

    /// <summary>
    /// Starts the next step. Most steps define their own end when they call <see cref="ShowOnboardingStepsScript.Show"/>: the message closes, all toys are
    /// knocked out, or the player reaches the target. The two steps with the grenade button end when the player begins to aim and when the player throws.
    /// </summary>
    protected override void RunNextStep()
    {
        Step = listSteps[iCurrentOnboardingIndex];
        string text = listKeyMsgs[iCurrentOnboardingIndex];
        iCurrentOnboardingIndex++;
        Action<string> runStep = OperationOf(Step);
        runStep(text);
    }

    protected override void OnCreated()
    {
        mGranade_Powerup.Active = false;
        base.OnCreated();
    }

    /// <summary>The method that runs a step. It is called with the text of the step.</summary>
    Action<string> OperationOf(RUMBLE_STEPS step) => step switch
    {
        R_SPAWN_PLAYER => Greet,
        R_SPAWN_ENEMIES => SendToys,
        R_TEACH_MANUAL_SHOOTING => TeachShooting,
        R_PICKUP_GRENADE => LeadToGrenade,
        R_HOLD_DRAG_GRENADE_BUTTON => HandOverGrenade,
        R_RELEASE_TO_THROW_GRENADE => TeachThrowing,
        R_GOOD_JOB => Praise,
        R_COMPLETE_TUTORIAL => _ => Run(ShowCompletedPopup()),
        _ => throw new ArgumentOutOfRangeException(nameof(step), step, null),
    };

    void Greet(string text)
    {
        Manager.InitHealthBy(curr: 100, max: 100, showHealthBar: false);
        Coach.Show(text, delay: 1.5f, autoCloseTime: 2.5f, autoClose: true);
    }

    void SendToys(string text)
    {
        Toys.ShowZombiesForRumble(iZombieCount: 2);
        Manager.ConeVision(false);
        Toys.SetZombieMovement(isStop: true);
        Coach.Show(text, delay: 0.5f, autoCloseTime: 2, autoClose: true);
    }

    void TeachShooting(string text)
    {
        ShowSticks(move: true, aim: true);
        ShowKeys(move: false, aim: true);
        Manager.SetRightHandAnim(isShow: true, HintHand.kDrag);
        Manager.ShowShootText(QZ_UI_Screen_Strings.DRAG_HOLD_TO_SHOOT);
        Schedule(ShowShootDirectionToZombie, after: 0.1f, every: 1);
        Coach.Show(text, delay: 0.75f, CoachBubble.kStays, autoClose: false, zombiesTarget: true);
    }

    void LeadToGrenade(string text)
    {
        Unschedule(ShowShootDirectionToZombie);
        ShowSticks(move: true, aim: true);
        ShowKeys(move: true, aim: false);
        Manager.HideShootText();
        // Hides the hints below the character.
        MyPumbleWarsManager.Instance?.SkilPlayerStatus();
        Manager.SetLeftHandAnim(isShow: true, HintHand.kDrag);
        mGranade_Powerup.Active = true;
        ShowTargetDirection(mGranade_Powerup, arrow: true);
        Coach.Show(text, delay: 0.75f, CoachBubble.kStays, autoClose: false, Me, mGranade_Powerup, targetDistance: 1.5f, afterReachTarget: true);
    }

    void HandOverGrenade(string text)
    {
        ShowKeys(move: false, aim: false);
        mGranade_Powerup.Active = false;
        StopArrow();
        Manager.ShowGrenateCurve();
        Manager.SetPowerHandAnim(true);
        Power.ShowPowerButton(true);
        Power.SetPowerGlow(isShow: true, Powerup.GRENADE);
        Toys.ShowZombiesForRumble(iZombieCount: 1);
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false);
        // The toy is counted only so that its knock-out is reported and its sound stops. It starts no step.
        Coach.SetZombieSpawn();
    }

    void TeachThrowing(string text)
    {
        Manager.HideGrenateCurve();
        Manager.SetPowerHandAnim(false);
        Coach.Show(text, delay: 0.1f, CoachBubble.kStays, autoClose: false);
    }

    void Praise(string text)
    {
        Power.ShowPowerButton(false);
        Coach.Show(text, delay: 2.5f, autoCloseTime: 1.5f, autoClose: true);
    }

    /// <summary>Called when the player throws a grenade. The first time, that completes the current step.</summary>
    protected override void OnProjectileInputReleased(Vector2 direction)
    {
        if (bProjectileInputReleased) return;
        bProjectileInputReleased = true;
        NextOnboarding();
    }
}
