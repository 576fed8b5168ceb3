using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using VelMora.Core;

namespace Client;

/// <summary>A pet that follows its owner, and reacts to what happens to the owner.</summary>
public sealed class PetController : Component
{
    const string petPrefab = "Pet";
    const float kDefaultScale = 0.5f, petDefaultXPos = 1.1f, kDistanceBehind = 0.12f, kMinTurnDistance = 0.05f;
    const float fGapBetweenPlayerPet = 1.6f, fGapBetweenPlayerPetWhenHeInHidingObject = 0.25f, kExtraApproach = 0.3f;

    /// <summary>Distance beyond the usual gap at which the pet no longer walks, but jumps to its owner.</summary>
    const float fMagnitude = 4;
    const float kMinApproach = 0.5f, fVelocity = 3.7f;
    const float kFlickerAlpha = 0.3f, kFlickerTime = 0.3f, kCheerDelay = 1.4f;
    const float kMarkHeight = 1, kFlyerMarkHeight = 1.4f, kFlashTime = 0.2f;

    static readonly Color sFlashColor = Color.Parse("#FF4B3A")!.Value;

    [Field] Skeleton petAnim = null!;
    [Field] Node PetTaskProgress = null!;
    [Field] Label petTaskCountdown = null!;
    [Field] SoundSource mAudioSource = null!;

    /// <summary>Exclamation mark, which warns that a hunter is near.</summary>
    [Field] Image ExclaimBg = null!;

    IPetOwner mOwner = null!;
    PetData? petData;
    PetState pCurrPetState;
    string? mPetId;
    float mScale = 1;

    /// <summary>True while the pet walks towards its owner. The pet then comes closer than usual, so that it doesn't stop and start all the time.</summary>
    bool isReset = true;
    Tween? flickerTween;
    Routine? mCountdown;

    static GameManager Game => GameManager.GetInstance();

    /// <param name="size">Scale of the pet's skeleton, which depends on the scene.</param>
    public static PetController AddPet(IPetOwner owner, float size)
    {
        var pet = Content.Get<Template>(petPrefab)!.Make(owner.Node.Parent).Get<PetController>()!;
        pet.mOwner = owner;
        pet.mScale = size / kDefaultScale;
        pet.Node.Name = "Pet of " + owner.Node.Name;
        pet.petAnim.Node.Scale = new(size);
        Game.GameObjectData.PetDict[owner.PlayerId] = pet;
        pet.OnPetChange();
        pet.SpawnAt();
        return pet;
    }

    protected override void OnDestroyed() => flickerTween?.Stop();

    protected override void OnFrame()
    {
        if (!mOwner.Node.IsAlive())
        {
            Node.Destroy();
            return;
        }
        if (mOwner.PetId != mPetId) OnPetChange();
        bool isShown = petData != null && mOwner.Node.Active && mOwner.ShowsPet;
        if (isShown != petAnim.Node.Active)
        {
            petAnim.Node.Active = isShown;
            if (isShown && !mOwner.IsPetDoingTask) SpawnAt();
        }
        if (!isShown)
        {
            if (!mOwner.IsPetDoingTask) Node.WorldPosition = mOwner.PetPlace;
            if (ExclaimBg.Node.Active) HideExclaimMark();
            return;
        }
        SetLayer(mOwner.Node.Layer);
        RedrawConnectionStatus();
        if (!mOwner.Lives) UpdatePetState(PetState.Sad);
        else if (!mOwner.IsPetDoingTask) Follow();
        else if (pCurrPetState == PetState.Walk) UpdatePetState(PetState.Idle);
    }

    public void StopAllAudioClip() => mAudioSource.Stop();

    /// <summary>Ends what the pet is doing, so that it stands idle.</summary>
    public void Settle() => UpdatePetState(PetState.None);

    public void PlayHappyAnim(bool isLong = false) => React(isLong ? PetState.HappyLong : PetState.Happy, "Happy");
    public void PlaySadAnim(bool isLong = false) => React(isLong ? PetState.SadLong : PetState.Sad, "Sad");

    public void PlayBarkAnim(bool isLong = false)
    {
        var barkOnTheSpot = isLong ? PetState.BarkLong : PetState.Bark;
        React(pCurrPetState == PetState.Walk ? PetState.WalkWithBark : barkOnTheSpot, "Bark");
    }

    /// <summary>Lets the pet react to an emote of its owner.</summary>
    /// <param name="emoteId">The emote's number, for example "1" for IGE-001.</param>
    public void PetAnimatioWithEmot(string emoteId)
    {
        switch (emoteId)
        {
            case "3" or "4" or "5": PlayHappyAnim(); break;
            case "2": PlaySadAnim(); break;
            case "1" or "6" or "7": PlayBarkAnim(); break;
        }
    }

    /// <summary>Lets the pet cheer for a task that its owner has completed.</summary>
    public void CheerForTask(bool areAllDone) => Schedule(() => PlayHappyAnim(isLong: areAllDone), kCheerDelay);

    /// <summary>Shows for how many seconds the pet is still busy with a task.</summary>
    public void FillPetTaskBar(float time)
    {
        Stop(mCountdown);
        PetTaskProgress.Active = true;
        mCountdown = Run(CountDown(time));
    }

    public bool IsWarning => ExclaimBg.Node.Active;

    public void ShowExclaimMark()
    {
        if (petData == null) return;
        ExclaimBg.Node.Position = new(0, petData.Flies ? kFlyerMarkHeight : kMarkHeight);
        ShowFlashing(ExclaimBg);
    }

    /// <summary>Shows a mark that keeps flashing red.</summary>
    public static void ShowFlashing(Image mark)
    {
        mark.Node.Active = true;
        mark.Color = Color.White;
        mark.TintTo(sFlashColor, kFlashTime).Loop(times: -1, LoopKind.Back);
    }

    public void HideExclaimMark()
    {
        Tween.StopAll(ExclaimBg.Node);
        ExclaimBg.Node.Active = false;
    }

    public void DisablePetProgression()
    {
        Stop(mCountdown);
        PetTaskProgress.Active = false;
    }

    void OnPetChange()
    {
        mPetId = mOwner.PetId;
        bool hadNoPet = petData == null;
        petData = Game.PlayerPetManager?.GetPet(mPetId);
        // If there is a new pet, OnFrame shows it and lets it spawn.
        petAnim.Node.Active = false;
        if (petData == null) return;
        UpdatePetSkeletonGraphic(petData);
        if (hadNoPet && mOwner.IsMe) PetSuggestion(petData);
    }

    void UpdatePetSkeletonGraphic(PetData petData)
    {
        pCurrPetState = PetState.None;
        petAnim.Dress(petData, "idle", loop: true);
    }

    void SpawnAt()
    {
        Node.WorldPosition = mOwner.PetPlace + new Vector2(-petDefaultXPos * mScale, kDistanceBehind);
        UpdatePetState(PetState.Spawn);
    }

    /// <summary>Puts the pet on its owner's layer, so that whatever hides the owner hides the pet, too.</summary>
    void SetLayer(string layer)
    {
        if (Node.Layer != layer) Layering.ChangeLayersRecursively(Node, layer);
    }

    /// <summary>Moves the pet back to its owner at once.</summary>
    public void ReSetPos() => Node.WorldPosition = mOwner.Node.WorldPosition;

    void UpdatePetState(PetState state)
    {
        if (petData == null) return;
        petAnim.Speed = petData.BodyType switch { BodyType.Small => 1.5f, BodyType.Medium => 1.3f, _ => 1 };
        if (state == pCurrPetState) return;
        pCurrPetState = state;
        // If its owner is dead, the pet repeats the sad clip. One breed holds the last pose instead.
        bool isMourning = state == PetState.Sad && !mOwner.Lives && petData.Breed != "RoboKitty";
        var (key, loop, next) = state switch
        {
            PetState.Spawn => ("spwan", false, PetState.Idle),
            PetState.Walk => ("walk", true, PetState.None),
            PetState.Sad => ("sad", isMourning, mOwner.Lives ? PetState.Idle : PetState.None),
            PetState.Happy => ("happy", false, PetState.Idle),
            PetState.Bark => ("angry", false, PetState.Idle),
            PetState.HappyLong => ("happy_long", false, PetState.Idle),
            PetState.BarkLong => ("angry_long", false, PetState.Idle),
            PetState.SadLong => ("sad_long", false, PetState.Idle),
            PetState.WalkWithBark => ("walk_bark", false, PetState.Walk),
            _ => ("idle", true, PetState.None),
        };
        var clip = petAnim.Play(track: 0, petAnim.ClipFor(petData, key), loop);
        if (next != PetState.None) clip.Completed += () =>
        {
            if (pCurrPetState == state) UpdatePetState(next);
        };
    }

    void React(PetState state, string mood)
    {
        if (petData == null || !petAnim.Node.Active || !mOwner.Lives) return;
        UpdatePetState(state);
        if (!mOwner.IsMe || mAudioSource.IsPlaying) return;
        mAudioSource.Clip = PetAvatarManager.Instance.GetPetAudioByKey(PetLook.VoiceOf(petData, mood));
        mAudioSource.Play();
    }

    /// <summary>Moves the pet towards its owner, faster if the owner is farther away. If the owner is too far away, the pet jumps there.</summary>
    void Follow()
    {
        var way = mOwner.Node.WorldPosition + new Vector2(0, kDistanceBehind) - Node.WorldPosition;
        if (MathF.Abs(way.X) > kMinTurnDistance) petAnim.ScaleX = way.X > 0 ? -1 : 1;
        float gap = fGapBetweenPlayerPet;
        if (mOwner.IsBehindHiding) gap = fGapBetweenPlayerPetWhenHeInHidingObject;
        else if (isReset) gap -= kExtraApproach;
        // The gaps and the speed are those of a pet of normal size, so the distance is converted to its scale.
        float scaledDistance = way.Length() / mScale;
        float excess = scaledDistance - gap;
        if (excess <= 0)
        {
            isReset = false;
            if (pCurrPetState is PetState.None or PetState.Walk) UpdatePetState(PetState.Idle);
            return;
        }
        if (excess > fMagnitude)
        {
            SpawnAt();
            isReset = false;
            return;
        }
        isReset = true;
        // The pet slows down as it comes closer. kMinApproach keeps it from crawling at the end, but it never walks past its owner.
        float wayLeft = MathF.Min(scaledDistance, excess + kMinApproach);
        // Points towards the owner. Its length is the pet's scale, which converts the speed back to units of the world.
        Vector2 scaledDirection = way / scaledDistance;
        Node.WorldPosition += scaledDirection * wayLeft * fVelocity * Clock.Delta;
        // The long cheer and the walk with a bark go on while the pet moves.
        if (pCurrPetState is not (PetState.HappyLong or PetState.WalkWithBark)) UpdatePetState(PetState.Walk);
    }

    void RedrawConnectionStatus()
    {
        bool isFlickering = flickerTween is { IsPlaying: true };
        if (mOwner.IsLeaving == isFlickering) return;
        flickerTween?.Stop();
        flickerTween = null;
        if (mOwner.IsLeaving) flickerTween = petAnim.FadeTo(kFlickerAlpha, kFlickerTime).Loop(times: -1, LoopKind.Back);
        else petAnim.Alpha = 1;
    }

    IEnumerator CountDown(float time)
    {
        while (time > 0)
        {
            petTaskCountdown.Text = MathF.Ceiling(time).ToString(CultureInfo.InvariantCulture);
            yield return Wait.Seconds(Math.Min(1, time));
            time--;
        }
        DisablePetProgression();
    }

    /// <summary>Suggests another of the player's pets in the lobby, if the current one has no power in this mode but the other has.</summary>
    static void PetSuggestion(PetData current)
    {
        if (Game.gameState != SubState.Lobby || Game.PlayerPetManager is not { } pets || Helps(current)) return;
        const string kAllRarities = "";
        var helpful = pets.GetAllOwnedPets(kAllRarities).FindAll(Helps);
        var proposed = helpful.Find(pet => pet.SpeciesType == current.SpeciesType && pet.Rarity == current.Rarity)
            ?? helpful.Find(pet => pet.SpeciesType == current.SpeciesType)
            ?? helpful.Find(pet => pet.Rarity == current.Rarity)
            ?? helpful.FirstOrDefault();
        if (proposed != null) PetSuggestionScript.Open(current, proposed);

        static bool Helps(PetData pet) => pet.GameModePowerIndex.Contains((int)Game.Mode);
    }
}
