using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;
using static Client.FTUE_STEPS;

namespace Client;

/// <summary>The older, short tutorial, used if the server's settings ask for it: walk, shoot, heal.</summary>
public sealed class FTUEManagerScript : Lesson
{
    const float kStartDelay = 2, kBobHeight = 1, kButtonDelay = 2, kPopupDelay = 0.5f;
    const string kFirstStep = "Intro_Tutorial", kPowerUpArrow = "PowerUpiConArrow";

    /// <summary>The text of each step, in the order of <see cref="FTUE_STEPS"/>.</summary>
    static readonly string[] listKeyMsgs =
    [
        "FTUE_WELCOME",
        "FTUE_WALK",
        "FTUE_LEARN_SHOOT",
        "FTUE_AUTO_SHOOT",
        "GOOD JOB! THE YELLOW BARS ABOVE YOU SHOW YOUR AMMO",
        "GREAT! LET'S NOW MOVE TO THE NEXT YELLOW SPOT!",
        "SENDING MORE ZOMBIES TO SPLATTER!",
        "FTUE_AUTO_SHOOT",
        "FTUE_COLLECT_POWERUP",
        "FTUE_TAP_POWERUP",
        "EACH POWER UP GIVES UNIQUE BUFFS USE THEM AT THE RIGHT TIME TO GAIN THE EDGE!",
        "EXCELLENT WORK! YOU ARE A PRO ALREADY LET'S MOVE ON TO THE NEXT STEP",
    ];

    [Field] Node ZombieLocRing = null!;
    [Field] Node ZombieLocHand = null!;
    [Field] Node AutoShootLocRing = null!;
    [Field] Node AutoShootLocHand = null!;
    [Field] Node mKoalaPowerUpFTUE = null!;
    [Sound] string clipPowerAppliedSound = "Power_Applied";

    public FTUE_STEPS currStape { get; private set; } = NONE;

    /// <summary>Analytics name of the last reported step. Before any report and after the last step, it is the name of the first one.</summary>
    public string sCurrFtueStep { get; private set; } = kFirstStep;

    static FTUESpeechBubble Coach => FTUESpeechBubble.Instance!;

    // If the settings ask for both tutorials, only the newer one runs.
    protected override bool IsWanted =>
        GameSettingsManager.ConfigDetails is { OldFTUE: true, NewFTUE: false } && Game is { IsTryHeroTutorial: false, IsRumbleOnboarding: false };

    string Message => listKeyMsgs[(int)currStape];

    public void StartFtueTutorialMsg() => InitPopupMsg(SPAWN_PLAYER);

    /// <summary>Jumps to any step, for drive mode. Some steps can be reached only in this way.</summary>
    public void ShowFTUE(FTUE_STEPS step)
    {
        StopRoutines();
        StopArrow();
        Coach.ReSetAllVarialbles();
        InitPopupMsg(step);
    }

    public void InitPopupMsg(FTUE_STEPS step)
    {
        currStape = step;
        LogFTUE(step);
        Manager.HideNextButton();
        ShowKeys(move: step == TEACH_MOVEMENT, aim: step is TEACH_MANUAL_SHOOTING or SPAWN_MORE_ZOMBIES or TEACH_AUTO_AIM);
        OperationOf(step)();
    }

    /// <summary>Called by the coach when a message is done. Starts what follows, which is usually the next step.</summary>
    /// <remarks>
    /// Players see the steps in this order: SPAWN_PLAYER, TEACH_MOVEMENT, PLAYER_REACHES_LOCATION_FEEDBACK, TEACH_AUTO_AIM, PROMPT_POWERUP_PICKUP,
    /// TAP_ON_POWERUP_BUTTON, INFO_POWERUP, and COMPLETE_TUTORIAL with the screen at the end. The other steps can be reached only in drive mode.
    /// </remarks>
    public void CallBackAutoClose(ACTIONS action)
    {
        Manager.HideAllHands();
        StopArrow();
        switch (action)
        {
            case ACTIONS.YELLOW_ARROW: InitPopupMsg(TEACH_MOVEMENT); break;
            case ACTIONS.FEEDBACK: InitPopupMsg(PLAYER_REACHES_LOCATION_FEEDBACK); break;
            case ACTIONS.TEACH_MANUAL_SHOOTING: InitPopupMsg(TEACH_MANUAL_SHOOTING); break;
            case ACTIONS.AMMO_BARS: InitPopupMsg(TALK_ABOUT_AMMO_BARS); break;
            case ACTIONS.AMMO_BARS_A: InitPopupMsg(TALK_ABOUT_AMMO_BARS_A); break;
            case ACTIONS.MORE_ZOMBIES: InitPopupMsg(SPAWN_MORE_ZOMBIES); break;
            case ACTIONS.TEACH_AUTO_AIM: Run(BeginShootingWithLaser()); break;
            case ACTIONS.TAP_ON_POWERUP_BUTTON: InitPopupMsg(TAP_ON_POWERUP_BUTTON); break;
            case ACTIONS.COMPLETE_TUTORIAL: InitPopupMsg(COMPLETE_TUTORIAL); break;
            case ACTIONS.POWER_INFO: Manager.tryHeroPowerInfoScript?.SetPowerUpInfo(Powerup.HEALTH); break;
            case ACTIONS.POWER_PICK_UP:
                InitPopupMsg(PROMPT_POWERUP_PICKUP);
                Run(RevealPowerUp());
                break;
            case ACTIONS.TUTORIAL_DONE_POPUP:
                currStape = COMPLETE_TUTORIAL;
                ShowSticks(move: false, aim: false);
                Manager.HideAllButtons();
                CloseQuestion();
                LogFTUE(COMPLETE_TUTORIAL);
                ShowTutorialScreen();
                break;
        }
    }

    Action OperationOf(FTUE_STEPS step) => step switch
    {
        SPAWN_PLAYER => Greet,
        TEACH_MOVEMENT => TeachWalking,
        PLAYER_REACHES_LOCATION_FEEDBACK => PraiseWalking,
        TEACH_MANUAL_SHOOTING => TeachShooting,
        TALK_ABOUT_AMMO_BARS => ExplainAmmo,
        TALK_ABOUT_AMMO_BARS_A => LeadToSecondPlace,
        SPAWN_MORE_ZOMBIES => SendMoreToys,
        TEACH_AUTO_AIM => TeachShootingWithLaser,
        PROMPT_POWERUP_PICKUP => LeadToPowerUp,
        TAP_ON_POWERUP_BUTTON => () => Run(WaitForTap()),
        INFO_POWERUP => UsePowerUp,
        _ => Finish,
    };

    void Greet()
    {
        Manager.InitHealthBy(curr: 100, max: 100, showHealthBar: false);
        SayFor(1.5f, ACTIONS.YELLOW_ARROW);
    }

    void TeachWalking()
    {
        ShowSticks(move: true, aim: false);
        Manager.SetLeftHandAnim(isShow: true, HintHand.kDrag);
        LeadTo(ZombieLocRing, ZombieLocHand, within: 2, ACTIONS.FEEDBACK);
    }

    void PraiseWalking()
    {
        Manager.ShowFtueObjectiveDoneFx();
        ZombieLocRing.Active = ZombieLocHand.Active = false;
        ShowSticks(move: false, aim: false);
        SayFor(1.5f, ACTIONS.TEACH_AUTO_AIM);
    }

    void TeachShooting()
    {
        Manager.PlayerLaser(false);
        AskToShoot(ACTIONS.AMMO_BARS);
    }

    void ExplainAmmo()
    {
        ShowSticks(move: true, aim: true);
        Manager.HideShootText();
        SayFor(0.75f, ACTIONS.AMMO_BARS_A);
    }

    void LeadToSecondPlace()
    {
        ShowSticks(move: true, aim: true);
        Manager.AmmoBar(true);
        LeadTo(AutoShootLocRing, AutoShootLocHand, within: 2.5f, ACTIONS.MORE_ZOMBIES);
    }

    void SendMoreToys()
    {
        AutoShootLocRing.Active = AutoShootLocHand.Active = false;
        Toys.ShowZombies();
        ShowSticks(move: true, aim: true);
        Manager.ConeVision(false);
        SayFor(1.5f, ACTIONS.TEACH_AUTO_AIM);
    }

    /// <summary>Asks the player to shoot, with the laser as a help. Despite the step's name, switches auto-aim off.</summary>
    void TeachShootingWithLaser()
    {
        Manager.InitHealthBy(curr: 100, max: 100, showHealthBar: true);
        Manager.PlayerLaser(true);
        Manager.PlayerAutoAim(false);
        MyPumbleWarsManager.Instance?.SetJoystickSkin(isContinousShoot: true);
        AskToShoot(ACTIONS.POWER_PICK_UP);
        Toys.SetZombieMovement(isStop: false);
    }

    void LeadToPowerUp()
    {
        Manager.HideShootText();
        Manager.InitHealthBy(curr: 70, max: 100, showHealthBar: true);
        SayUntilAt(mKoalaPowerUpFTUE, within: 2.25f, ACTIONS.TAP_ON_POWERUP_BUTTON);
    }

    void UsePowerUp()
    {
        Heal();
        Coach.ReSetAllVarialbles();
        Run(SpeakAfterInfo());
    }

    void Finish()
    {
        CloseQuestion();
        Schedule(ShowTutorialScreen, kPopupDelay);
    }

    protected override void OnFirstFrame() => Run(Begin());

    static void ShowTutorialScreen() => PWTutorialGameManager.Ask(TutorialScreenType.COMPLETED);

    static void CloseQuestion() => UIManager.Instance.CloseScreen(ScreenId.TutorialSkipPopupID, playAnimation: false);

    static void LogPower(string what) => GameAnalyticsEventTracker.Instance.LogFTUEMatchFlow(what, new() { ["power"] = "health" });

    /// <summary>Changes the layer of an object, and hides the small arrow above it, since the trail shows the way now.</summary>
    static void SetSortingLayer(Node target, string layerName)
    {
        foreach (var picture in target.GetAllBelow<Graphic>()) picture.SortLayer = layerName;
        target.Find(kPowerUpArrow)?.Active = false;
    }

    void Heal()
    {
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(clipPowerAppliedSound);
        Manager.tryHeroPowerInfoScript?.SetPowerUpInfo(Powerup.HEALTH);
        HidePowerUp();
        Manager.SetPowerupEffectOnAvatar(true);
        float percentHealed = 100 * MatchRules.Of<ShooterRules>().PowerUps[Powerup.HEALTH].Heals;
        Manager.UpdateHealthBy(percentHealed);
        Manager.SetPowerHandAnim(false);
        LogPower("powerUpUse");
    }

    IEnumerator Begin()
    {
        yield return Wait.Until(() => Manager.mainPlayer is not null);
        yield return Wait.Seconds(kStartDelay);
        StartFtueTutorialMsg();
    }

    IEnumerator BeginShootingWithLaser()
    {
        // Players can't notice this: the step that begins one frame later turns auto-aim off again.
        Manager.PlayerAutoAim(true);
        yield return null;
        InitPopupMsg(TEACH_AUTO_AIM);
    }

    IEnumerator RevealPowerUp()
    {
        mKoalaPowerUpFTUE.Active = true;
        if (mKoalaPowerUpFTUE.Find(kPowerUpArrow) is { } arrow) Bob(arrow, arrow.Position.Y + kBobHeight);
        yield return Wait.Seconds(kButtonDelay);
        // The player may have picked up the power-up already.
        if (currStape != PROMPT_POWERUP_PICKUP) yield break;
        Power.ShowPowerButton(true);
        ShowTargetDirection(mKoalaPowerUpFTUE, arrow: true);
        SetSortingLayer(mKoalaPowerUpFTUE, "Above");
    }

    IEnumerator WaitForTap()
    {
        LogPower("powerUpPick");
        Manager.isPowerupButtonTap = false;
        mKoalaPowerUpFTUE.Active = false;
        Power.ShowPowerButton(true);
        Power.SetPowerGlow(isShow: true, Powerup.HEALTH);
        Manager.SetPowerHandAnim(true);
        Manager.ShowFtueObjectiveDoneFx();
        ShowSticks(move: false, aim: true);
        Coach.ShowMessage(Message, CoachBubble.kStays);
        yield return Wait.Until(() => Manager.isPowerupButtonTap);
        InitPopupMsg(INFO_POWERUP);
    }

    /// <summary>Goes on when the explanation of the power-up has closed, so that the player never sees two texts at once.</summary>
    IEnumerator SpeakAfterInfo()
    {
        yield return Wait.Until(() => Manager.tryHeroPowerInfoScript is not { IsShowing: true });
        SayFor(2, ACTIONS.TUTORIAL_DONE_POPUP);
    }

    void SayFor(float seconds, ACTIONS then) => Coach.ShowMessage(Message, seconds, CallBackAutoClose, then);

    void SayUntilAt(Node place, float within, ACTIONS then) =>
        Coach.ShowMessage(Message, CoachBubble.kStays, fromTarget: Me, toTarget: place,
            targetDistance: within, afterReachTarget: CallBackAutoClose, afterReachTargetId: then);

    void LeadTo(Node ring, Node hand, float within, ACTIONS then)
    {
        ring.Active = true;
        Bob(hand, hand.Position.Y + kBobHeight);
        ShowTargetDirection(ring, arrow: true);
        SayUntilAt(ring, within, then);
    }

    /// <summary>Asks the player to shoot, and goes on when all toys are knocked out.</summary>
    void AskToShoot(ACTIONS then)
    {
        Toys.ShowZombies();
        ShowSticks(move: true, aim: true);
        Manager.ShowShootText(QZ_UI_Screen_Strings.TAP_TO_SHOOT);
        Manager.SetRightHandAnim(isShow: true, HintHand.kTap);
        Coach.ShowMessage(Message, CoachBubble.kStays, zombiesTarget: CallBackAutoClose, zombiesId: then);
    }

    void LogFTUE(FTUE_STEPS step)
    {
        string? name = step switch
        {
            SPAWN_PLAYER => kFirstStep,
            TEACH_MOVEMENT => "Teach_Movement",
            TEACH_MANUAL_SHOOTING => "Teach_Manual_Shooting",
            TEACH_AUTO_AIM => "Teach_Auto_Aim",
            PROMPT_POWERUP_PICKUP => "Teach_Pick_Power_Up",
            TAP_ON_POWERUP_BUTTON => "Click_Power_Up",
            COMPLETE_TUTORIAL => "Completed_Tutorial",
            _ => null,
        };
        if (name is null) return;
        bool isReported = LogFunnel(name);
        if (isReported) sCurrFtueStep = step == COMPLETE_TUTORIAL ? kFirstStep : name;
    }
}
