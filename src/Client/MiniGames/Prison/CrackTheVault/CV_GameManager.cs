using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>Mini-game in which the player opens a vault by turning its dials, then drags the loot into a bag.</summary>
public sealed class CV_GameManager : QZMiniTaskBaseDetails
{
    const float kDialScaleStep = 0.2f, kHintDelay = 4, kLootHintDelay = 6;
    const string VaultOpen = "vault", VaultClosedIdle = "vault_close", VaultOpenIdle = "vault_open";
    const string VaultOpenEmptyIdle = "vault_open_empty_idle", VaultOpenEmpty = "vault_open_empty";
    static readonly Vector2 sDialPosition = new(-12, 17);

    [Field] List<Image> Lights = [];
    [Field] List<Sprite> VaultDial = [];
    [Field] Sprite RedLight = null!, GreenLight = null!;
    [Field] Template DialPrefab = null!;
    [Field] Node ParentVault = null!;
    [Field] Skeleton VaultSkeleton = null!;
    [Field] CVCash Cash = null!;
    [Field] CVBag DropBag = null!;
    [Field] Image CallingCard = null!, TutorialHand = null!;
    [Field] Sound RotateSound = null!, AlignedSound = null!, UnlockSound = null!, GlitterSound = null!, LootedSound = null!;
    [Field] float tutorialStepDuration = 1;

    readonly List<CV_RotatingDail> Dials = [];
    Routine? mHint;
    int GreenLightCount;
    bool CanDragCash;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    protected override void OnCreated()
    {
        Cash.Picked = CancelTuorial;
        Cash.Missed = () => StartTutorialTimer();
        DropBag.CallToManager = FinishGame;
    }

    protected override void OnEnabled()
    {
        CallingCard.Alpha = 0;
        GreenLightCount = 0;
        CanDragCash = false;
        foreach (var lamp in Lights)
        {
            lamp.Sprite = RedLight;
            lamp.Alpha = 1;
        }
        // A large dial, with a small one on top.
        MakeDial(VaultDial.Count);
        MakeDial(1);
        Dials.Reverse();
        Dials[0].Initialize();
        VaultSkeleton.Play(0, VaultClosedIdle, false);
        Cash.Node.Active = DropBag.Node.Active = false;
        StartTutorialTimer();
    }

    protected override void OnDisabled()
    {
        foreach (var dial in Dials) dial.Node.Destroy();
        Dials.Clear();
        Sounds.StopAudioClip(RotateSound);
    }

    void MakeDial(int number)
    {
        var dial = DialPrefab.Make(ParentVault).Get<CV_RotatingDail>()!;
        dial.Node.Position = sDialPosition;
        dial.Build(VaultDial[number - 1], 1 + kDialScaleStep * (number - 1));
        dial.RotationSensitivity = number == 1 ? 40 : 120;
        dial.Aligned = () => Run(OnDialHandAligned());
        dial.Turning = OnTurning;
        Dials.Add(dial);
    }

    void OnTurning(bool isTurning)
    {
        if (isTurning)
        {
            CancelTuorial();
            Sounds.PlayAudioClip(RotateSound, false, true);
            return;
        }
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        StartTutorialTimer();
    }

    IEnumerator OnDialHandAligned()
    {
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        Sounds.PlayAudioClip(AlignedSound, true);
        Lights[GreenLightCount++].Sprite = GreenLight;
        Dials[0].ChangeColorToGreen();
        yield return Wait.Seconds(1.2f);
        // The player may be turning this dial again. The drag then ends without an event, so its sound is stopped here.
        Sounds.StopAudioClip(RotateSound);
        Dials[0].Node.Destroy();
        Dials.RemoveAt(0);
        if (Dials.Count > 0)
        {
            Dials[0].Initialize();
            yield break;
        }
        foreach (var lamp in Lights) lamp.FadeTo(0, 0.1f);
        CancelTuorial();
        Sounds.PlayAudioClip(UnlockSound, true);
        VaultSkeleton.Play(0, VaultOpen, false);
        yield return Wait.Seconds(0.5f);
        Sounds.PlayAudioClip(GlitterSound);
        yield return Wait.Seconds(1.5f);
        VaultSkeleton.Play(0, VaultOpenIdle, false);
        yield return Wait.Seconds(0.1f);
        VaultSkeleton.Play(0, VaultOpenEmptyIdle, false);
        Cash.Node.Active = DropBag.Node.Active = true;
        CanDragCash = true;
        Host.Help = "HELP_LOOT";
        StartTutorialTimer(kLootHintDelay);
    }

    void FinishGame()
    {
        CanDragCash = false;
        CancelTuorial();
        Cash.Node.Active = DropBag.Node.Active = false;
        CallingCard.FadeTo(1, 1);
        Sounds.PlayAudioClip(LootedSound, true);
        VaultSkeleton.Play(0, VaultOpenEmpty, false);
        Host.EndMiniTask(2);
    }

    void StartTutorialTimer(float after = kHintDelay)
    {
        CancelTuorial();
        mHint = Run(ShowTutorial(after));
    }

    void CancelTuorial()
    {
        Stop(mHint);
        Tween.StopAll(TutorialHand.Node);
        TutorialHand.Alpha = 0;
    }

    IEnumerator ShowTutorial(float after)
    {
        yield return Wait.Seconds(after);
        while (true)
        {
            TutorialHand.Node.Position = CanDragCash ? new(0, 100) : new(-120, -100);
            TutorialHand.Alpha = 1;
            yield return CanDragCash ? TutorialHand.Node.MoveTo(0, -410, tutorialStepDuration) : TutorialHand.Node.MoveTo(120, -100, tutorialStepDuration);
            yield return TutorialHand.FadeTo(0, tutorialStepDuration);
        }
    }
}
