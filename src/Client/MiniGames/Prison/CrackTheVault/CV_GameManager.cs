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
        // The small dial lies on top of the large one, so it is created last, but the player turns it first.
        MakeDial(size: VaultDial.Count, deadZone: 120);
        MakeDial(size: 1, deadZone: 40);
        Dials.Reverse();
        Dials[0].Initialize();
        VaultSkeleton.Play(track: 0, VaultClosedIdle, loop: false);
        Cash.Node.Active = DropBag.Node.Active = false;
        StartTutorialTimer();
    }

    protected override void OnDisabled()
    {
        foreach (var dial in Dials) dial.Node.Destroy();
        Dials.Clear();
        Sounds.StopAudioClip(RotateSound);
    }

    /// <param name="size">Number of the dial's sprite; 1 is the smallest.</param>
    /// <param name="deadZone">Distance from the centre within which turning doesn't count, in canvas units.</param>
    void MakeDial(int size, float deadZone)
    {
        var dial = DialPrefab.Make(ParentVault).Get<CV_RotatingDail>()!;
        dial.Node.Position = sDialPosition;
        dial.Build(VaultDial[size - 1], scale: 1 + kDialScaleStep * (size - 1));
        dial.RotationSensitivity = deadZone;
        dial.Aligned = () => Run(OnDialHandAligned());
        dial.Turning = OnTurning;
        Dials.Add(dial);
    }

    void OnTurning(bool isTurning)
    {
        if (isTurning)
        {
            CancelTuorial();
            Sounds.PlayAudioClip(RotateSound, shouldUseSecondAudioSource: false, shouldLoop: true);
            return;
        }
        // RotateSound plays on this source.
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        StartTutorialTimer();
    }

    IEnumerator OnDialHandAligned()
    {
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
        Sounds.PlayAudioClip(AlignedSound, shouldUseSecondAudioSource: true);
        Lights[GreenLightCount].Sprite = GreenLight;
        GreenLightCount++;
        Dials[0].ChangeColorToGreen();
        // Waits until the dial has turned green and shrunk.
        yield return Wait.Seconds(1.2f);
        // The player may be turning this dial again. Its removal ends the drag without an event, so the sound is stopped here.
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
        Sounds.PlayAudioClip(UnlockSound, shouldUseSecondAudioSource: true);
        VaultSkeleton.Play(track: 0, VaultOpen, loop: false);
        yield return Wait.Seconds(0.5f);
        Sounds.PlayAudioClip(GlitterSound);
        yield return Wait.Seconds(1.5f);
        VaultSkeleton.Play(track: 0, VaultOpenIdle, loop: false);
        yield return Wait.Seconds(0.1f);
        // The loot of the animation is replaced by the one that the player can drag.
        VaultSkeleton.Play(track: 0, VaultOpenEmptyIdle, loop: false);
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
        CallingCard.FadeTo(1, time: 1);
        Sounds.PlayAudioClip(LootedSound, shouldUseSecondAudioSource: true);
        VaultSkeleton.Play(track: 0, VaultOpenEmpty, loop: false);
        Host.EndMiniTask(delay: 2);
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
            // The hand drags the loot into the bag, or turns a dial.
            Vector2 from = CanDragCash ? new(0, 100) : new(-120, -100);
            Vector2 to = CanDragCash ? new(0, -410) : new(120, -100);
            TutorialHand.Node.Position = from;
            TutorialHand.Alpha = 1;
            yield return TutorialHand.Node.MoveTo(to.X, to.Y, tutorialStepDuration);
            yield return TutorialHand.FadeTo(0, tutorialStepDuration);
        }
    }
}
