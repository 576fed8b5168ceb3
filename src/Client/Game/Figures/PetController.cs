using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using VelMora.Core;

namespace Client;

/// <summary>A pet that trots behind its owner, catches up, and takes part in what happens to him.</summary>
public sealed class PetController : Component
{
    const string petPrefab = "Pet";
    const float kUsualSize = 0.5f, petDefaultXPos = 1.1f, kBehind = 0.12f, kTurnsWithin = 0.05f;
    const float fGapBetweenPlayerPet = 1.6f, fGapBetweenPlayerPetWhenHeInHidingObject = 0.25f, kComesNearer = 0.3f;
    const float fMagnitude = 4, kPast = 0.5f, fVelocity = 3.7f;
    const float kFlicker = 0.3f, kCheersAfter = 1.4f;
    const float kMark = 1, kHighMark = 1.4f, kAlarm = 0.2f;

    static readonly Color sAlarm = Color.Parse("#FF4B3A")!.Value;

    [Field] Skeleton petAnim = null!;
    [Field] Node PetTaskProgress = null!;
    [Field] Label petTaskCountdown = null!;
    [Field] SoundSource mAudioSource = null!;

    /// <summary>It has heard somebody.</summary>
    [Field] Image ExclaimBg = null!;

    IPetOwner mOwner = null!;
    PetData? petData;
    PetState pCurrPetState;
    string? mPetId;
    float mSize = 1;
    bool isReset = true;
    Tween? flickerTween;
    Routine? mCountdown;

    static GameManager Game => GameManager.GetInstance();

    /// <param name="size">Of the figure in the scene.</param>
    public static PetController AddPet(IPetOwner owner, float size)
    {
        var pet = Content.Get<Template>(petPrefab)!.Make(owner.Node.Parent).Get<PetController>()!;
        (pet.mOwner, pet.mSize) = (owner, size / kUsualSize);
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
        if (!ReferenceEquals(mOwner.PetId, mPetId) && mOwner.PetId != mPetId) OnPetChange();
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

    /// <summary>Whatever it did, it begins anew.</summary>
    public void Settle() => UpdatePetState(PetState.None);

    public void PlayHappyAnim(bool isLong = false) => React(isLong ? PetState.HappyLong : PetState.Happy, "Happy");
    public void PlaySadAnim(bool isLong = false) => React(isLong ? PetState.SadLong : PetState.Sad, "Sad");

    public void PlayBarkAnim(bool isLong = false) =>
        React(pCurrPetState == PetState.Walk ? PetState.WalkWithBark : isLong ? PetState.BarkLong : PetState.Bark, "Bark");

    /// <summary>It joins in with its owner's face.</summary>
    public void PetAnimatioWithEmot(string emoteId)
    {
        switch (emoteId)
        {
            case "3" or "4" or "5": PlayHappyAnim(); break;
            case "2": PlaySadAnim(); break;
            case "1" or "6" or "7": PlayBarkAnim(); break;
        }
    }

    /// <summary>Its owner has ended a task by himself.</summary>
    public void CheerForTask(bool areAllDone) => Schedule(() => PlayHappyAnim(areAllDone), kCheersAfter);

    /// <summary>It works for so many seconds.</summary>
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
        ExclaimBg.Node.Position = new(0, petData.Flies ? kHighMark : kMark);
        Flash(ExclaimBg);
    }

    /// <summary>Such a mark turns red again and again.</summary>
    public static void Flash(Image mark)
    {
        mark.Node.Active = true;
        mark.Color = Color.White;
        mark.TintTo(sAlarm, kAlarm).Loop(-1, LoopKind.Back);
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
        bool isNew = petData == null;
        petData = Game.PlayerPetManager?.GetPet(mPetId);
        petAnim.Node.Active = false;
        if (petData == null) return;
        UpdatePetSkeletonGraphic(petData);
        if (isNew && mOwner.IsMe) PetSuggestion(petData);
    }

    void UpdatePetSkeletonGraphic(PetData petData)
    {
        pCurrPetState = PetState.None;
        petAnim.Dress(petData, "idle", loop: true);
    }

    void SpawnAt()
    {
        Node.WorldPosition = mOwner.PetPlace + new Vector2(-petDefaultXPos * mSize, kBehind);
        UpdatePetState(PetState.Spawn);
    }

    /// <summary>What hides its owner hides it, too.</summary>
    void SetLayer(string layer)
    {
        if (Node.Layer != layer) Layering.ChangeLayersRecursively(Node, layer);
    }

    /// <summary>From wherever it was, back at its owner's side.</summary>
    public void ReSetPos() => Node.WorldPosition = mOwner.Node.WorldPosition;

    void UpdatePetState(PetState state)
    {
        if (petData == null) return;
        petAnim.Speed = petData.BodyType switch { BodyType.Small => 1.5f, BodyType.Medium => 1.3f, _ => 1 };
        if (state == pCurrPetState) return;
        pCurrPetState = state;
        // one breed holds its sad pose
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
        var clip = petAnim.Play(0, petAnim.ClipFor(petData, key), loop);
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

    /// <summary>The farther off, the faster; too far off it is there at once. It keeps behind its owner, so that it never hides him.</summary>
    void Follow()
    {
        var way = mOwner.Node.WorldPosition + new Vector2(0, kBehind) - Node.WorldPosition;
        if (MathF.Abs(way.X) > kTurnsWithin) petAnim.ScaleX = way.X > 0 ? -1 : 1;
        float gap = mOwner.IsBehindHiding ? fGapBetweenPlayerPetWhenHeInHidingObject : fGapBetweenPlayerPet - (isReset ? kComesNearer : 0);
        float distance = way.Length() / mSize, tooFar = distance - gap;
        if (tooFar <= 0)
        {
            isReset = false;
            if (pCurrPetState is PetState.None or PetState.Walk) UpdatePetState(PetState.Idle);
            return;
        }
        if (tooFar > fMagnitude)
        {
            SpawnAt();
            isReset = false;
            return;
        }
        isReset = true;
        Node.WorldPosition += way / distance * MathF.Min(distance, tooFar + kPast) * fVelocity * Clock.Delta;
        if (pCurrPetState is not (PetState.HappyLong or PetState.WalkWithBark)) UpdatePetState(PetState.Walk);
    }

    void RedrawConnectionStatus()
    {
        if (mOwner.IsLeaving == (flickerTween is { IsPlaying: true })) return;
        flickerTween?.Stop();
        flickerTween = null;
        if (mOwner.IsLeaving) flickerTween = petAnim.FadeTo(kFlicker, kFlicker).Loop(-1, LoopKind.Back);
        else petAnim.Alpha = 1;
    }

    IEnumerator CountDown(float time)
    {
        for (; time > 0; time--)
        {
            petTaskCountdown.Text = MathF.Ceiling(time).ToString(CultureInfo.InvariantCulture);
            yield return Wait.Seconds(Math.Min(1, time));
        }
        DisablePetProgression();
    }

    /// <summary>In the lobby: another of his pets may be of use in this round.</summary>
    static void PetSuggestion(PetData current)
    {
        if (Game.gameState != SubState.Lobby || Game.PlayerPetManager is not { } pets || Helps(current)) return;
        var helpful = pets.GetAllOwnedPets("").FindAll(Helps);
        var proposed = helpful.Find(pet => pet.SpeciesType == current.SpeciesType && pet.Rarity == current.Rarity)
            ?? helpful.Find(pet => pet.SpeciesType == current.SpeciesType) ?? helpful.Find(pet => pet.Rarity == current.Rarity) ?? helpful.FirstOrDefault();
        if (proposed != null) PetSuggestionScript.Open(current, proposed);

        static bool Helps(PetData pet) => pet.GameModePowerIndex.Contains((int)Game.Mode);
    }
}
