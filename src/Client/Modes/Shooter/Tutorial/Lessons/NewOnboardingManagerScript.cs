using System.Collections;
using Protocol.Rooms;
using static Client.NEW_FTUE_STEPS;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The first tutorial: walk, aim, shoot, heal, throw a grenade, and defeat a large toy with the super weapon.</summary>
public sealed class NewOnboardingManagerScript : StepLesson
{
    const float kGrenadeDelay = 2, kStuckDelay = 1.5f, kFadeTime = 1.25f, kSuperHandScale = 1.1f, kHealedPercent = 20;

    /// <summary>The text of each step, in the order of <see cref="NEW_FTUE_STEPS"/>.</summary>
    static readonly string[] listKeyMsgs =
    [
        "Welcome to <color=#FF4F00>QUORRELS</color> !",
        "Follow the <color=#FF4F00>Trail</color>",
        "Use left joystick to <color=#FF4F00>Move</color>",
        "Time to see what you’re made of !",
        "<color=#FF4F00>Attack</color> the Enemies !",
        "Drag and release <color=#FF4F00>Attack</color>",
        "Grab the <color=#FF4F00>Health power</color> !",
        "Use the <color=#FF4F00>Health</color> power to heal yourself.",
        "Drag and release <color=#FF4F00>ATTACK</color>",
        "Grab the <color=#FF4F00>Grenade</color> !",
        "Drag to throw the <color=#FF4F00>Grenade</color> !",
        "<color=#FF4F00>Release to throw</color> the grenade",
        "",
        "Good Job! Follow the <color=#FF4F00>Trail</color>",
        "",
        "Time to end this <color=#FF4F00>Battle</color> !",
        "Dealing damage charges up your <color=#FF4F00>Super Weapon</color>",
        "Tap to <color=#FF4F00>SWITCH</color> to Super Weapon.",
        "That’s a sweet upgrade! Use <color=#FF4F00>SUPER WEAPONS</color> to get an extra edge in the battle.",
        "Time to finish what you started!",
        "",
    ];

    static readonly NEW_FTUE_STEPS[] listSteps = [.. Enum.GetValues<NEW_FTUE_STEPS>().Where(step => step != NONE)];

    [Field] HintHand mSecondaryHandAnimation = null!;
    [Field] FtueWeaponLoadoutView? fueWeaponLoadoutView;
    [Field] Node mCheckPoint_A = null!;
    [Field] Node mArrow_A = null!;
    [Field] Node mHealthPower = null!;
    [Field] Node mHealthPowerArrow = null!;
    [Field] Node mGrenadePower = null!;
    [Field] Node mGrenadePowerArrow = null!;
    [Field] Node mCheckPoint_B = null!;
    [Field] Node mArrow_B = null!;
    [Field] Node mRoadBarigate3V = null!;
    [Field] Node mRoadBarigate4V = null!;
    [Field] Node trSpawnFrontZ_1 = null!;
    [Field] Node trSpawnFrontZ_2 = null!;
    [Field] Node trSpawnBackZ_1 = null!;
    [Field] Node trSpawnBossZ = null!;

    /// <summary>True once the player has used the health power-up.</summary>
    bool IsHealth;
    float mStuckTime;

    /// <summary>Index of the step that starts next.</summary>
    public int CurrentOnboardingIndex { get; private set; }
    public NEW_FTUE_STEPS CurrentOnboardingStep { get; private set; } = NONE;
    /// <summary>Analytics name of the last reported step. Before any report, it is the name of the first one.</summary>
    public string sCurrFtueStep { get; private set; } = "Movement_shown";

    protected override bool HasStepsLeft => CurrentOnboardingIndex < listSteps.Length;
    protected override bool IsWanted => GameSettingsManager.ConfigDetails.NewFTUE && !Game.IsTryHeroTutorial && !Game.IsRumbleOnboarding;
    static bool AreAllDown => Manager.listHealth.TrueForAll(toy => toy.Current <= 0);
    static bool HasSwitched => Manager.Loadout is FtueGunLoadout { IsSuperWeaponButtonTapped: true };

    /// <summary>
    /// Starts a step. Some steps tell <see cref="ShowOnboardingStepsScript.Show"/> to start the next one when the message closes, when all toys are knocked
    /// out, or when the player reaches the target. The other steps end when the player does what they ask for, such as using the health power-up.
    /// </summary>
    protected override void RunNextStep()
    {
        CurrentOnboardingStep = listSteps[CurrentOnboardingIndex];
        mStuckTime = 0;
        LogFTUE();
        MyPumbleWarsManager.Instance?.ResetPlayerShootStatus();
        Manager.PlayerAutoAim(false);
        string text = listKeyMsgs[CurrentOnboardingIndex];
        CurrentOnboardingIndex++;
        Action<string> runStep = OperationOf(CurrentOnboardingStep);
        runStep(text);
    }

    protected override void OnEnabled()
    {
        foreach (var hidden in (Node[])[mHealthPower, mGrenadePower, mRoadBarigate3V, mCheckPoint_A, mCheckPoint_B]) hidden.Active = false;
        base.OnEnabled();
        OnBoardingAction.OnZombiDeath += OnZombiDeath;
        OnBoardingAction.OnHealthPower += OnHealthPower;
        OnBoardingAction.OnStopMoveJoystickPressing += OnStopMoveJoystickPressing;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        OnBoardingAction.OnZombiDeath -= OnZombiDeath;
        OnBoardingAction.OnHealthPower -= OnHealthPower;
        OnBoardingAction.OnStopMoveJoystickPressing -= OnStopMoveJoystickPressing;
    }

    /// <summary>Helps the player if the current step can no longer be completed, for example because all toys are knocked out.</summary>
    protected override void OnFrame()
    {
        bool needsBoss = CurrentOnboardingStep is TIME_TO_END_BATTLE or TAP_TO_SWITCH_SUPER_WEAPON;
        bool isBossMissing = needsBoss && AreAllDown;
        // The player may have done what the step asks for before it began, so that nothing starts the next one.
        bool isStepDone = CurrentOnboardingStep switch
        {
            HEALTH_APPLIED => AreAllDown,
            TAP_TO_SWITCH_SUPER_WEAPON => HasSwitched,
            _ => false,
        };
        bool isStuck = isBossMissing || isStepDone;
        mStuckTime = isStuck ? mStuckTime + Clock.Delta : 0;
        if (mStuckTime < kStuckDelay) return;
        mStuckTime = 0;
        if (isBossMissing) Toys.SpawnZombies(1, [trSpawnBossZ.WorldPosition], isBossZombie: true);
        else NextOnboarding();
    }

    /// <summary>The method that runs a step. It is called with the text of the step.</summary>
    Action<string> OperationOf(NEW_FTUE_STEPS step) => step switch
    {
        R_SPAWN_PLAYER => Greet,
        TRAIL_TO_CHECKPOINT_A => LeadToFirstPlace,
        TEACH_MOVEMENT => TeachWalking,
        REACHED_CHECKPOINT_A => CloseFirstRoad,
        INTRODUCING_ATTACKING => IntroduceAttack,
        TEACH_MANUAL_AIM => TeachAiming,
        HEALTH_DROP => DropHealth,
        HEALTH_COLLECT => HandOverHealth,
        HEALTH_APPLIED => FightOnHealed,
        PICKUP_GRENADE => DropGrenade,
        HOLD_DRAG_GRENADE_BUTTON => HandOverGrenade,
        RELEASE_TO_THROW_GRENADE => TeachThrowing,
        GOOD_JOB => WatchGrenade,
        NOW_COME_FIND_ME => LeadToSecondPlace,
        REACHED_CHECKPOINT_B => CloseSecondRoad,
        TIME_TO_END_BATTLE => BeginLastFight,
        DEALING_DAMAGE_TO_CHARGE_SUPER_WEAPON => ShowSuperWeapon,
        TAP_TO_SWITCH_SUPER_WEAPON => TeachSwitching,
        SUPER_WEAPON_EXPOSITION => PraiseSuperWeapon,
        TIME_TO_FINISHED => EndLastFight,
        COMPLETE_TUTORIAL => _ => Run(ShowCompletedPopup()),
        _ => throw new ArgumentOutOfRangeException(nameof(step), step, null),
    };

    void Greet(string text) => Coach.Show(text, delay: 1.5f, autoCloseTime: 2, autoClose: true);

    void LeadToFirstPlace(string text)
    {
        Manager.HealthBarShow(true);
        Manager.ShowMovementJoystick(true);
        ShowKeys(move: true, aim: false);
        Manager.SetLeftHandAnim(isShow: true, HintHand.kDrag);
        mCheckPoint_A.Active = true;
        Bob(mArrow_A, height: 1.5f);
        ShowTargetDirection(mCheckPoint_A, arrow: true);
        Coach.Show(text, delay: 0, autoCloseTime: 2, autoClose: true);
    }

    void TeachWalking(string text)
    {
        Manager.ShowMovementJoystick(true);
        Manager.SetLeftHandAnim(isShow: true, HintHand.kDrag);
        Coach.Show(text, delay: 0, CoachBubble.kStays, autoClose: false, Me, mCheckPoint_A, targetDistance: 2, afterReachTarget: true);
        Toys.SpawnZombies(2, [trSpawnFrontZ_1.WorldPosition, trSpawnFrontZ_2.WorldPosition], isBossZombie: false);
        KeepToysStill();
    }

    void CloseFirstRoad(string text)
    {
        DOFade(mRoadBarigate3V, fadeIn: true);
        mCheckPoint_A.Active = false;
        StopArrow();
        Manager.ShowFtueObjectiveDoneFx();
        KeepToysStill();
        Coach.Show(text, delay: 0.5f, autoCloseTime: 2, autoClose: true);
    }

    void IntroduceAttack(string text)
    {
        Manager.ShowShootAimJoystick(true);
        ShowKeys(move: false, aim: true);
        Manager.SetRightHandAnim(isShow: true, HintHand.kDrag);
        Coach.Show(text, delay: 0, autoCloseTime: 2, autoClose: true);
    }

    void TeachAiming(string text)
    {
        Manager.SetRightHandAnim(isShow: true, HintHand.kDrag);
        Coach.Show(text, delay: 0, CoachBubble.kStays, autoClose: false);
        // From now on, each toy that is knocked out starts the next step.
        Coach.SetZombieSpawn();
        ShowLoadout();
    }

    void DropHealth(string text)
    {
        ShowKeys(move: false, aim: false);
        Toys.SetZombieSkipDamageByInternal(true);
        Drop(mHealthPower, mHealthPowerArrow);
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false, Me, mHealthPower, targetDistance: 2, afterReachTarget: true);
        // Despite its name, this starts the count of knocked-out toys. Only a safeguard, since the count of the previous step is still running.
        Coach.SetZombieSpawn();
        Manager.InitHealthByPer(100 * MatchRules.Of<TutorialRules>().HealthAtStep, showHealthBar: true);
    }

    void HandOverHealth(string text)
    {
        mHealthPower.Active = false;
        StopArrow();
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false);
        Power.ShowPowerButton(true);
        Power.SetPowerGlow(isShow: true, Powerup.HEALTH);
        Manager.SetPowerHandAnim(true);
        Manager.isPowerupButtonTap = false;
    }

    void FightOnHealed(string text)
    {
        ShowKeys(move: false, aim: true);
        Toys.SetZombieSkipDamageByInternal(false);
        StopArrow();
        Manager.SetPowerHandAnim(false);
        HidePowerUp();
        Manager.SetPowerupEffectOnAvatar(true);
        Manager.UpdateHealthBy(kHealedPercent);
        Manager.SetRightHandAnim(isShow: true, HintHand.kDrag);
        // The toy may be far away, so the text stays until the toy is knocked out.
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false);
    }

    void DropGrenade(string text)
    {
        ShowKeys(move: false, aim: false);
        Drop(mGrenadePower, mGrenadePowerArrow);
        Coach.Show(text, delay: 0.75f, CoachBubble.kStays, autoClose: false, Me, mGrenadePower, targetDistance: 2, afterReachTarget: true);
    }

    void HandOverGrenade(string text)
    {
        mGrenadePower.Active = false;
        StopArrow();
        Power.ShowPowerButton(true);
        ActiveBombJoystic();
        Manager.SetPowerHandAnim(true);
        Toys.SpawnZombies(1, [trSpawnBackZ_1.WorldPosition], isBossZombie: false);
        KeepToysStill();
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false);
    }

    void TeachThrowing(string text)
    {
        SetPartialSuperCharge();
        Manager.SetPowerHandAnim(false);
        Coach.Show(text, delay: 0.5f, CoachBubble.kStays, autoClose: false);
    }

    void WatchGrenade(string text)
    {
        SetPartialSuperCharge();
        Coach.Show(text, delay: 0, CoachBubble.kStays, autoClose: false);
    }

    void LeadToSecondPlace(string text)
    {
        Manager.SetPowerHandAnim(false);
        // From now on, hits can charge the super weapon completely.
        Manager.SetSuperWeaponProgressToPer();
        HidePowerUp();
        DOFade(mRoadBarigate4V, fadeIn: false);
        mCheckPoint_B.Active = true;
        Bob(mArrow_B, height: 1.5f);
        ShowTargetDirection(mCheckPoint_B, arrow: true);
        Coach.Show(text, delay: 0.75f, CoachBubble.kStays, autoClose: false, Me, mCheckPoint_B, targetDistance: 1.75f, afterReachTarget: true);
        Toys.SetZombieSkipDamageByInternal(true);
        Run(SpawnBossZombie(delay: 0.75f));
    }

    void CloseSecondRoad(string text)
    {
        DOFade(mRoadBarigate4V, fadeIn: true);
        mCheckPoint_B.Active = false;
        StopArrow();
        Manager.ShowFtueObjectiveDoneFx();
        KeepToysStill();
        Coach.Show(text, delay: 0, autoCloseTime: 2, autoClose: true);
        CountWithoutStep();
    }

    void BeginLastFight(string text)
    {
        Toys.SetZombieSkipDamageByInternal(false);
        Coach.Show(text, delay: 0, CoachBubble.kStays, autoClose: false);
        CountWithoutStep();
    }

    void ShowSuperWeapon(string text)
    {
        Toys.SetZombieSkipDamageByInternal(true);
        UpdateSlotButtonStat();
        Coach.Show(text, delay: 0, autoCloseTime: 2, autoClose: true);
        CountWithoutStep();
    }

    void TeachSwitching(string text)
    {
        SetSuperWeaponHandAnim(true);
        UpdateSlotButtonStat();
        Coach.Show(text, delay: 0, CoachBubble.kStays, autoClose: false);
        CountWithoutStep();
    }

    void PraiseSuperWeapon(string text)
    {
        Toys.SetZombieSkipDamageByInternal(false);
        SetSuperWeaponHandAnim(false);
        Coach.Show(text, delay: 0.5f, autoCloseTime: 1.5f, autoClose: true);
        CountWithoutStep();
    }

    void EndLastFight(string text)
    {
        // The text disappears after a moment, but the next step begins only when all toys are knocked out.
        Coach.Show(text, delay: 0.5f, autoCloseTime: 1, autoClose: false, zombiesTarget: true);
        Coach.SetCanSkipZombieDeadInvoke();
    }

    void DOFade(Node node, bool fadeIn)
    {
        node.Active = true;
        foreach (var picture in node.GetAllBelow<Graphic>())
        {
            picture.Alpha = fadeIn ? 0 : 1;
            picture.FadeTo(fadeIn ? 1 : 0, kFadeTime);
        }
        if (!fadeIn) Schedule(() => node.Active = false, kFadeTime);
    }

    /// <summary>Places a power-up where the last toy was knocked out, and leads the player there.</summary>
    void Drop(Node power, Node arrow)
    {
        power.WorldPosition = Toys.GetLastKillZombiePos();
        power.Active = true;
        Bob(arrow, height: 2.1f);
        ShowTargetDirection(power, arrow: true);
    }

    /// <summary>Sets the charge of the super weapon to a fixed part, whatever it was. Only hits in the last fight charge it completely.</summary>
    static void SetPartialSuperCharge() => Manager.SetSuperWeaponProgressTo();

    /// <summary>Stops the toys. Only a safeguard, since the toys of this tutorial stand still from the moment they appear.</summary>
    static void KeepToysStill() => Toys.SetZombieMovement(isStop: true);

    /// <summary>
    /// Restarts the count of knocked-out toys, but keeps single ones from starting the next step. Must be called after the step's message, since each new
    /// message allows it again.
    /// </summary>
    static void CountWithoutStep()
    {
        Coach.SetZombieSpawn();
        Coach.SetCanSkipZombieDeadInvoke();
    }

    public IEnumerator SpawnBossZombie(float delay)
    {
        yield return Wait.Seconds(delay);
        Toys.SpawnZombies(1, [trSpawnBossZ.WorldPosition], isBossZombie: true);
        KeepToysStill();
        yield return Wait.Seconds(0.15f);
        // Only a safeguard, since the current step has protected the toys already.
        Toys.SetZombieSkipDamageByInternal(true);
    }

    public void SetSuperWeaponHandAnim(bool show) => mSecondaryHandAnimation.Show(show, HintHand.kTap, kSuperHandScale);

    public void ShowLoadout() => Manager.ActivateLoadout();

    /// <summary>
    /// Lets the player press the weapon slots. Only a safeguard: in the steps that call this, the super weapon is charged, so its slot can be pressed anyway.
    /// </summary>
    public void UpdateSlotButtonStat()
    {
        foreach (var slot in fueWeaponLoadoutView?.GetSlotsView() ?? []) slot.SetSlotButton(true);
    }

    /// <summary>Gives the player a grenade if the current step needs one. After a miss, also repeats how to throw.</summary>
    public void ActiveBombJoystic()
    {
        Unschedule(ActiveBombJoystic);
        if (CurrentOnboardingStep is not (HOLD_DRAG_GRENADE_BUTTON or RELEASE_TO_THROW_GRENADE or GOOD_JOB)) return;
        Power.SetPowerGlow(isShow: true, Powerup.GRENADE);
        if (CurrentOnboardingStep != GOOD_JOB) return;
        // The last grenade has missed.
        Manager.SetPowerHandAnim(true);
        Coach.Show(listKeyMsgs[(int)HOLD_DRAG_GRENADE_BUTTON], delay: 0, CoachBubble.kStays, autoClose: false);
        ShowTargetDirection(Manager.listZombie[0], arrow: false);
    }

    void OnZombiDeath() => NextOnboarding();

    void OnHealthPower()
    {
        if (IsHealth) return;
        IsHealth = true;
        NextOnboarding();
    }

    protected override void OnProjectileInputReleased(Vector2 direction)
    {
        if (CurrentOnboardingStep == RELEASE_TO_THROW_GRENADE) StartGoodJobAndWaitForHit();
        Power.SetPowerGlow(isShow: false, type: "");
        Schedule(ActiveBombJoystic, kGrenadeDelay);
    }

    /// <summary>Starts the tutorial step GOOD_JOB almost at once. The one after it begins when the grenade has hit its target.</summary>
    static void StartGoodJobAndWaitForHit()
    {
        // From now on, each toy that is down starts a step. One is still down from the fight before, so it starts GOOD_JOB. The other one is the target.
        Coach.SetZombieSpawn();
    }

    void OnStopMoveJoystickPressing() => Manager.SetLeftHandAnim(isShow: false, iType: 0);

    void LogFTUE()
    {
        if (AnalyticsNameOf(CurrentOnboardingStep) is not { } name) return;
        bool isReported = LogFunnel(name);
        if (isReported) sCurrFtueStep = name;
    }

    static string? AnalyticsNameOf(NEW_FTUE_STEPS step) => step switch
    {
        TEACH_MOVEMENT => "Movement_shown",
        REACHED_CHECKPOINT_A => "Reached_point_A",
        TEACH_MANUAL_AIM => "First_shot_fired",
        HEALTH_DROP => "Health_Power_dropped",
        PICKUP_GRENADE => "Nade_dropped",
        GOOD_JOB => "Nade_fired",
        REACHED_CHECKPOINT_B => "Meet_tutor",
        TAP_TO_SWITCH_SUPER_WEAPON => "Switch_super_wepaon",
        TIME_TO_FINISHED => "First_super_fired",
        COMPLETE_TUTORIAL => "Tutorial_end",
        _ => null,
    };
}
