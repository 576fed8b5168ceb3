using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Everybody in the mansion: walks, slips into vents, falls, and floats on as a ghost.</summary>
public sealed class PlayerController : ClassicFigure, IPetOwner
{
    const float kLunge = 0.2f, kSnapsIn = 0.05f, kPetSize = 0.5f, kCaughtAlpha = 0.3f;
    const float fFieldOfViewOffSetX = 0, fFieldOfViewOffSetY = 1;

    /// <summary>What somebody says: over his name, and over the middle of a sign there.</summary>
    const float kWordsHeight = 1, kWordsOverSign = 0.85f;

    /// <summary>Nobody who waits with me in a maze hides me.</summary>
    const float kCrowd = 2.5f;

    /// <summary>Ghosts float over the furniture.</summary>
    const int kGhostOrder = 4;
    const string kTurnsDevil = "death_transition";

    const string IdleAnimKey = "idle", WalkAnimKey = "walk", RunAnimKey = "walk_ver2", DeathAnimKey = "death", GhostIdleAnimKey = "float", SpawnKey = "spawn";
    const string HidingAnimKey = "hiding", UnHidingAnimKey = "unhide", HidingFailAnimKey = "hiding_fail";
    const string MazeInMMAnimKey = "scare1", MazeWinAnimKey = "cop_win1", MazeLoseAnimKey = "self_eject", MazeLoseCRAnimKey = "report";
    const string VentInAnimKey = "vent", VentOutAnimKey = "vent_out";

    /// <summary>In the prison they are drains.</summary>
    const string VentInAnimKeyForJB = "jail_break_vent", VentOutAnimKeyForJB = "jail_break_vent_out";

    /// <summary>What each state plays, and what follows when that is over.</summary>
    static readonly Dictionary<PlayerState, (string Clip, bool Loop, PlayerState Then)> sClips = new()
    {
        [PlayerState.Death] = (DeathAnimKey, true, PlayerState.None),
        [PlayerState.GhostIdle] = (GhostIdleAnimKey, true, PlayerState.None),
        [PlayerState.HiddingFail] = (HidingFailAnimKey, false, PlayerState.Idle),
        [PlayerState.MazeWin] = (MazeWinAnimKey, true, PlayerState.None),
        [PlayerState.mazeLose] = (MazeLoseCRAnimKey, true, PlayerState.None),
        [PlayerState.MazeIn] = (MazeInMMAnimKey, false, PlayerState.Idle),
    };

    [Field] Skeleton DevilAnim = null!, CommonAnim = null!, FightCloudAnim = null!, Invincible_Glow = null!;
    [Field] Node mLook = null!;
    [Field] Template deadbodyPrefab = null!;
    [Field] PlayerVoiceController m_playerVoiceController = null!;

    /// <summary>What a devil still has to count, and that nobody can touch me for a moment.</summary>
    [Field] Node mFreezBg = null!, CooldownBgImage = null!;
    [Field] Label textFreezTimer = null!, textCooldown = null!;
    [Field] Image sprtRendCooldown = null!;
    [Field] SpeechBubble srBubble = null!;

    /// <summary>Stands over whom I follow, in place of myself.</summary>
    [Field] Node SpectatorEye = null!;

    /// <summary>Floats over whom his pet helps just now.</summary>
    [Field] Node petPower = null!;
    [Field] Image petPowerIcon = null!;
    [Field] Label petPowerTime = null!;

    /// <summary>What a devil's pet helps him with, and anybody else's.</summary>
    [Field] List<Sprite> petPowerIcons = [], petSpeedPowerIcons = [];

    Node[]? mSigns;
    DeadbodyScript? deadbody;
    SeekerMoves? mSeeker;
    PrisonMoves? mPrison;

    bool isGhost, isBehindHiding, showPetPowerTimer;
    int mHelpLeft;
    PlayerState mTold;

    /// <summary>He is out, and only ghosts see him.</summary>
    public bool IsGhoat => isGhost;

    /// <summary>My eyes in the dark; only I have some.</summary>
    public FieldOfView? fieldOfView { get; set; }

    /// <summary>Something else than keys and room leads him, and his legs go on.</summary>
    public bool ignoreSetNewAnim { get; set; }

    /// <summary>For as long as a blow or a fall is played.</summary>
    public bool ignoreJoystickMovement { get; set; }
    public PlayerState pCurrPlayerState { get; private set; }

    /// <summary>A cop has his hands full.</summary>
    public bool isCopCaptureRobberAminEnable { get; set; }

    /// <summary>Something tall stands before him.</summary>
    public bool isBehindHidingObject { get => isBehindHiding; set => isBehindHiding = value; }

    /// <summary>He is just getting into a hiding place, or out of it.</summary>
    public bool isHideInAminEnable { get; private set; }
    internal Skeleton Skeleton => HumanAnim;
    internal override IReadOnlyList<Node> Signs => mSigns ??= [mFreezBg, CooldownBgImage, petPower];
    public PlayerVoiceController PlayerVoiceController => m_playerVoiceController;

    /// <summary>The vent in which he is, by what the room says.</summary>
    public bool IsInVent => mainPlayer ? VentManager.Instance is { isVenting: true } : Player?.Position?.VentId is { Length: > 0 };

    /// <summary>Whom I follow while I only watch.</summary>
    static Node? Followed => SpectatorInGameUI.Instance is { isFollow: true, followPlayer: { } player } ? Game.GetClassicFigure(player.Id)?.Node : null;

    static bool LooksAtMap => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;

    bool IPetOwner.IsMe => mainPlayer;
    string? IPetOwner.PetId => Player is { IsSpectator: false, Avatar: { } look } && (!isGhost || deadbody.IsAlive()) ? look.Pet : null;
    bool IPetOwner.Lives => !isGhost;

    /// <summary>Beside his body it stays, wherever he floats, and at its task, wherever he walks.</summary>
    public Vector2 PetPlace => deadbody.IsAlive() ? deadbody.Node.WorldPosition : (PetAtWork?.Node ?? Node).WorldPosition;

    PetController? PetAtWork => Player is { IsPetDoingTask: true } && petController.IsAlive() ? petController : null;

    /// <summary>In a vent or a cupboard it would betray him, unless it works somewhere else.</summary>
    bool IPetOwner.ShowsPet => PetAtWork is not null || (!IsInVent && pCurrPlayerState is not PlayerState.HideIn);
    bool IPetOwner.IsPetDoingTask => Player is { IsPetDoingTask: true };
    bool IPetOwner.IsBehindHiding => isBehindHiding;
    bool IPetOwner.IsLeaving => Player is { AboutToBeDisconnected: true };

    PetData? petData => Game.PlayerPetManager?.GetPet(Player?.Avatar?.Pet);
    ActivePetPower ActivePower => Player is { IsPetPowerActive: true, IsAlive: true } player && Game.PlayerPetManager is { } pets
        ? pets.GetActivePowerType(petData, player.IsDevil) : ActivePetPower.None;

    bool SpeedPetPower => ActivePower == ActivePetPower.Speed;

    /// <summary>No devil can touch him just now.</summary>
    public bool hasPetPowerActive => ActivePower == ActivePetPower.Shield;

    /// <summary>He need not rest after somebody whom he has caught.</summary>
    public bool IsOnSpree => ActivePower == ActivePetPower.Kill;

    /// <summary>It would change something just now: nobody runs in a cupboard, catches somebody out of a vent, or is caught by hunters who count.</summary>
    public bool HasUseOf(ActivePetPower power) => !IsInVent && mSeeker is not { isFristTimeToFreeze: true }
        && (power == ActivePetPower.Shield ? !AreHuntersCounting : pCurrPlayerState is not PlayerState.HideIn);

    static bool AreHuntersCounting => Game.ClassicPeople().OfType<PlayerController>()
        .Any(figure => figure.mSeeker is { isPlayerFreezes: true, isFristTimeToFreeze: true });

    protected override float Speed
    {
        get
        {
            if (SpeedPetPower) Game.SetPetSpeedPower(petData);
            return Game.PlayerWalkSpeed(isGhost, Player is { IsDevil: true }, SpeedPetPower);
        }
    }

    protected override bool LetsSteer => LooksAtMap && Followed is null;

    /// <summary>His friends are just taking off his chains.</summary>
    bool isReleaseAminEnable => pCurrPlayerState == PlayerState.Release;

    protected override bool IsHeld => ignoreJoystickMovement || !LooksAtMap || VentManager.Instance is { isVenting: true }
        || isHideInAminEnable || HiddenManager.Instance is { isHidden: true } || mSeeker is { IsHeld: true }
        || pCurrPlayerState is PlayerState.Search or PlayerState.Capture or PlayerState.MazeWin or PlayerState.mazeLose
        || isCopCaptureRobberAminEnable || isReleaseAminEnable || CopRobberMazeScript.HoldsMe;
    protected override int RoomState => (int)pCurrPlayerState;
    public override string? VentId => VentManager.Instance?.inVentId;
    protected override string? HiddenAtId => HiddenManager.Instance?.hiddenAt;

    /// <summary>So far off that the room does not tell me where he is.</summary>
    internal bool IsFarOff => Player?.Position is { } at && at.Equals(Protocol.Rooms.Classic.Position.Nowhere);

    /// <summary>Nothing stands between him and my eyes.</summary>
    internal bool IsSeen => mainPlayer || GameSceneManager.Instance?.People.Sees(Node.WorldPosition) == true;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        // he has just been dressed, and whoever is dressed anew stands
        if (isGhost) HumanAnim.Play(0, GhostIdleAnimKey, true);
        // who comes back may sit in a cupboard already
        if (pCurrPlayerState is not PlayerState.HideIn) BeSolid(mainPlayer && !isGhost);
        if (pCurrPlayerState is PlayerState.None) UpdatePlayerState(PlayerState.Idle);
        petController = PetController.AddPet(this, kPetSize);
        petController.Node.Add<FadesUnseen>();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        mSeeker?.Count();
        fieldOfView?.SetOrigin(Node.WorldPosition + new Vector2(fFieldOfViewOffSetX, fFieldOfViewOffSetY));
        mPrison?.PlayerInvincibilityWithFX(Player is { IsDevil: false });
        // nothing over his head may betray who hides; my own words I read everywhere
        txtPlayerName.Node.Active = !isBehindHiding;
        var scale = !isBehindHiding || mainPlayer ? Vector2.One : Vector2.Zero;
        srBubble.Node.Scale = petPower.Scale = scale;
        m_playerEmote?.Node.Parent?.Scale = scale;
        if (srBubble.isBubbleEnable) LiftWords();
        if (mainPlayer) HumanAnim.SortBelow = MazeManagerScript.IsInCrowd ? kCrowd : kSameSpot;
        bool isHelped = ActivePower != ActivePetPower.None;
        if (isHelped) ShowHelpLeft();
        if (isHelped == showPetPowerTimer) return;
        showPetPowerTimer = isHelped;
        if (isHelped) StartPetPowerUpTimer();
        else StopPetPowerUpTimer();
    }

    /// <summary>What he says stands above the signs over his head.</summary>
    void LiftWords() =>
        srBubble.Node.Position = new(0, Signs.Where(sign => sign.Active).Select(sign => sign.Position.Y + kWordsOverSign).Append(kWordsHeight).Max());

    /// <summary>Over a head in a hunt it would give away who the devil is.</summary>
    void StartPetPowerUpTimer()
    {
        petPower.Active = mainPlayer || Game.Mode != GameMode.MURDER_MYSTERY || Player is not { IsDevil: true };
        petPowerIcon.Sprite = GetPetPowerSprite();
    }

    /// <summary>Of some I am not told.</summary>
    void ShowHelpLeft()
    {
        int seconds = (int)MathF.Ceiling(Player?.TimeLeftForTimerType(TimerType.PET_POWER_TIMER) ?? 0);
        if (seconds == mHelpLeft) return;
        mHelpLeft = seconds;
        petPowerTime.Text = seconds > 0 ? string.Create(CultureInfo.InvariantCulture, $"{seconds}s") : "";
    }

    void StopPetPowerUpTimer() => petPower.Active = false;

    Sprite GetPetPowerSprite() => (SpeedPetPower ? petSpeedPowerIcons : petPowerIcons)[Player is { IsDevil: true } ? 0 : 1];

    protected override void OnStep()
    {
        base.OnStep();
        if (mainPlayer && IsHeld != (rb is { Type: Engine.BodyType.Static }))
        {
            if (IsHeld) SetRigidbodyTypeStatic();
            else SetRigidbodyTypeDynamic();
        }
        if (pMoveDirection.X != 0 && mainPlayer) Face(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        if (isGhost) UpdatePlayerState(PlayerState.GhostIdle);
        // the others see him glide to his victim in the middle of his blow
        else if (!ignoreSetNewAnim && !IsIntoVent && mSeeker is not { IsHeld: true }
            && (pCurrPlayerState is PlayerState.None or PlayerState.Idle or PlayerState.Walk || (IsSulking && pMoveDirection != default)))
            UpdatePlayerState(pMoveDirection.LengthSquared() > kSnapsIn ? PlayerState.Walk : PlayerState.Idle);
        if (!mainPlayer || !isGhost) return;
        ShowLook(Followed is null);
        SpectatorEye.Active = Followed is not null;
        if (Followed is { } other) Node.WorldPosition = other.WorldPosition;
        else if ((MazeManagerScript.Haunted?.Bounds ?? MapThings.Layout?.Fence) is { } fence) StayIn(fence);
    }

    /// <summary>He walks the last steps to a lid by himself.</summary>
    bool IsIntoVent => mainPlayer && VentManager.Instance is { isVenting: true };

    /// <summary>Who walks on has got over it.</summary>
    bool IsSulking => pCurrPlayerState is PlayerState.HiddingFail or PlayerState.SearchFail;

    /// <summary>In hide-and-seek the devils show their true faces.</summary>
    public override void UpdateHero()
    {
        if (Game.Mode == GameMode.COPS_N_ROBBERS && Player is { IsSpectator: false })
        {
            mPrison ??= new PrisonMoves(this, FightCloudAnim, Invincible_Glow, CooldownBgImage, sprtRendCooldown, textCooldown);
            mPrison.Dress();
            return;
        }
        if (Game.Mode != GameMode.HIDE_N_SEEK || Player is not { IsDevil: true, IsSpectator: false, Avatar: { } avatar })
        {
            base.UpdateHero();
            return;
        }
        if (mSeeker is null)
        {
            (HumanAnim, DevilAnim) = (DevilAnim, HumanAnim);
            (HumanAnim.Node.Active, DevilAnim.Node.Active) = (true, false);
            mSeeker = new SeekerMoves(this, mFreezBg, textFreezTimer);
        }
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, HumanAnim);
    }

    public override void DisplayName()
    {
        base.DisplayName();
        txtPlayerName.Color = Player is { IsDevil: true } ? DeductionColors.Devil : mainPlayer ? DeductionColors.Me : Color.White;
    }

    public override void UpdatePlayerPosition(Protocol.Rooms.Classic.Position at)
    {
        bool vents = at.VentId.Length > 0;
        if (vents != (pCurrPlayerState is PlayerState.VentIn)) UpdatePlayerState(vents ? PlayerState.VentIn : PlayerState.VentOut);
        if (at.HiddenAtId.Length == 0)
        {
            if (pCurrPlayerState is PlayerState.HideIn) UpdatePlayerState(PlayerState.HideOut);
        }
        // nobody saw him slip in
        else if (pCurrPlayerState is not PlayerState.HideIn) Vanish();
        base.UpdatePlayerPosition(at);
        // what befalls him is not for me alone to laugh at, and who did not see him climb into a vent sees him climb out
        var told = (PlayerState)at.GetPlayerState();
        if (told != mTold && told is PlayerState.HiddingFail or PlayerState.SearchFail or PlayerState.VentOut) UpdatePlayerState(told);
        mTold = told;
    }

    public override void SpawnAt(Vector2 position, bool withAnimation)
    {
        base.SpawnAt(position, withAnimation);
        mLook.Scale = Vector2.One;
        pCurrPlayerState = PlayerState.None;
        UpdatePlayerState(isGhost ? PlayerState.GhostIdle : withAnimation ? PlayerState.Spawn : PlayerState.Idle);
    }

    /// <summary>The room also knows whether he is in a vent.</summary>
    public override void PutBack(Vector2 there)
    {
        // a meeting may have fetched me out of the pipes, or I never got into them
        if (IsInVent && Player?.Position is not { VentId.Length: > 0 }) VentManager.Instance?.ResetAllVent();
        SpawnAt(there, false);
        if (IsInVent) Vanish(PlayerState.VentIn);
    }

    /// <summary>A state that he has already is not begun anew.</summary>
    public void UpdatePlayerState(PlayerState inState)
    {
        if (mainPlayer) Footsteps.CheckPlayerBaseFloorAndPlayAudio(inState);
        if (inState == pCurrPlayerState) return;
        pCurrPlayerState = inState;
        HumanAnim.Speed = 1;
        isHideInAminEnable = false;
        CommonAnim.Node.Active = inState is PlayerState.VentIn or PlayerState.VentOut or PlayerState.Spawn;
        if (ClipOf(inState) is { Clip.Length: > 0 } own)
        {
            var playing = HumanAnim.Play(0, own.Clip, own.Loop);
            if (own.Then != PlayerState.None) playing.Completed += () => UpdatePlayerState(own.Then);
        }
        else Act(inState);
        if (!mainPlayer) return;
        m_canEmote = inState is PlayerState.Idle or PlayerState.Walk or PlayerState.Run or PlayerState.GhostIdle;
        GameActionManager.PlayerGameActions.OnPlayerStateChanged?.Invoke(inState);
    }

    /// <summary>One cheer at the end of a maze.</summary>
    public void PlayMazeInAnimOnes()
    {
        UpdatePlayerState(PlayerState.Idle);
        HumanAnim.Play(0, MazeWinAnimKey, false);
        HumanAnim.Queue(0, ClipOf(PlayerState.Idle).Clip, true);
    }

    /// <summary>I am a cop and have touched him.</summary>
    public void CapturePlayer()
    {
        if (Player is not { } player) return;
        WasCapturedOnce = true;
        Game.SFS.CapturePlayer(player);
    }

    (string Clip, bool Loop, PlayerState Then) ClipOf(PlayerState state) => state switch
    {
        PlayerState.Idle => (mPrison?.IdleClip ?? IdleAnimKey, true, PlayerState.None),
        PlayerState.Walk => (mPrison?.WalkClip ?? WalkAnimKey, true, PlayerState.None),
        // in the mansion he is thrown out, in the prison he only has to stay
        PlayerState.mazeLose when mPrison is null => (MazeLoseAnimKey, false, PlayerState.None),
        PlayerState.Run => (mPrison?.RunClip ?? RunAnimKey, true, PlayerState.None),
        _ => sClips.GetValueOrDefault(state, ("", false, PlayerState.None)),
    };

    /// <summary>What is more than one clip.</summary>
    void Act(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.Spawn:
                HumanAnim.Play(0, mPrison?.SpawnClip ?? IdleAnimKey, true);
                CommonAnim.Play(0, SpawnKey, false).Completed += () =>
                {
                    if (pCurrPlayerState == PlayerState.Spawn) UpdatePlayerState(PlayerState.Idle);
                };
                break;
            case PlayerState.VentIn:
                string goesIn = IsInPrison ? VentInAnimKeyForJB : VentInAnimKey;
                CommonAnim.Play(0, goesIn, false);
                HumanAnim.Play(0, goesIn, false).Completed += () => ShowLook(false);
                break;
            case PlayerState.VentOut:
                ShowLook(true);
                string comesOut = IsInPrison ? VentOutAnimKeyForJB : VentOutAnimKey;
                CommonAnim.Play(0, comesOut, false);
                HumanAnim.Play(0, comesOut, false).Completed += () => UpdatePlayerState(PlayerState.Idle);
                break;
            case PlayerState.HideIn:
                isHideInAminEnable = true;
                HumanAnim.Play(0, HidingAnimKey, false).Completed += () =>
                {
                    isHideInAminEnable = false;
                    ShowLook(false);
                };
                break;
            case PlayerState.HideOut:
                ShowLook(true);
                isHideInAminEnable = true;
                HumanAnim.Play(0, UnHidingAnimKey, false).Completed += () => UpdatePlayerState(PlayerState.Idle);
                break;
            case PlayerState.Capture: mPrison?.CaptureAnim(); break;
            case PlayerState.Release: mPrison?.ReleaseAnim(); break;
            default: mSeeker?.Play(state); break;
        }
    }

    static bool IsInPrison => Game.Map == GameMap.PRISON;

    /// <summary>He leaves his body behind and goes on as a ghost.</summary>
    public void Die(bool spawnDeadBody)
    {
        if (spawnDeadBody && !deadbody.IsAlive()) LeaveBody();
        if (isGhost) return;
        petController?.PlayBarkAnim();
        isGhost = true;
        if (mainPlayer && deadbody.IsAlive()) targetPos = Node.WorldPosition = deadbody.Node.WorldPosition;
        mLook.Scale = Vector2.One;
        SetSkinForGhostOrSpectator();
        if (!mainPlayer) txtPlayerName.Alpha = MatchPeople.IsSeeker ? kCaughtAlpha : 1;
        if (mStand != null) mStand.Node.Active = false;
        BeSolid(false);
        UpdatePlayerState(PlayerState.GhostIdle);
        SetSortOrder(kGhostOrder);
        if (MatchPeople.IsSeeker) SetMaskInteractionVisibleInsideMask();
        else SetMaskInteractionNone();
    }

    /// <summary>Who seeks must not take him for somebody whom he could still catch.</summary>
    protected override float GhostAlpha => MatchPeople.IsSeeker ? kCaughtAlpha : base.GhostAlpha;

    /// <summary>Clouds and dust come up behind him.</summary>
    void SetSortOrder(int order)
    {
        HumanAnim.SortOrder = DevilAnim.SortOrder = order;
        CommonAnim.SortOrder = order - 1;
    }

    /// <summary>Nothing pushes him from where he is, and nothing stops a leap.</summary>
    void SetRigidbodyTypeStatic() => rb?.Type = Engine.BodyType.Static;

    void SetRigidbodyTypeDynamic() => rb?.Type = Engine.BodyType.Dynamic;

    /// <summary>Into a piece of furniture.</summary>
    public void HideAt(Vector2 inside)
    {
        StopPlayerMovement();
        BeSolid(false);
        targetPos = Node.WorldPosition = inside;
        UpdatePlayerState(PlayerState.HideIn);
    }

    /// <summary>He sits in there already.</summary>
    public void SitAt(Vector2 inside)
    {
        StopPlayerMovement();
        BeSolid(false);
        targetPos = Node.WorldPosition = inside;
        Vanish();
    }

    /// <summary>In there already, without the way in.</summary>
    void Vanish(PlayerState inState = PlayerState.HideIn)
    {
        pCurrPlayerState = inState;
        isHideInAminEnable = false;
        ShowLook(false);
    }

    public void ComeOutAt(Vector2 place)
    {
        targetPos = Node.WorldPosition = place;
        BeSolid(mainPlayer && !isGhost);
        UpdatePlayerState(PlayerState.HideOut);
    }

    void BeSolid(bool value)
    {
        if (Node.Get<CircleCollider>() is { } feet) feet.Trigger = !value;
    }

    public void DisableEmoteHiding(bool disable)
    {
        m_disableEmoteWhenHiding = disable;
        if (disable) ShowEmote("");
    }

    public void DevilSearching(HiddenScript place) => mSeeker?.DevilSearching(place);

    /// <summary>Whoever wants to run while he still counts is told so.</summary>
    public void CheckAndShowJoystickFreezeMsg()
    {
        if (mSeeker is { isFristTimeToFreeze: true }) ShowBubble(QZ_UI_Screen_Strings.CANT_MOVE);
    }

    /// <summary>A tap must not find whom I can't see.</summary>
    public override bool Covers(Vector2 place) =>
        base.Covers(place) && !isBehindHiding && !IsInVent && pCurrPlayerState is not PlayerState.HideIn && IsSeen;

    public void ShowBubble(string sMsg) => srBubble.Show(sMsg);

    /// <summary>The devil shows his face for a moment and stands where his victim stood.</summary>
    public void MoveToKill(PlayerController victim)
    {
        if (mSeeker != null)
        {
            mSeeker.Catch(victim);
            return;
        }
        // nobody here sees him leap
        if (IsFarOff) return;
        var place = victim.Player?.DeadAt is { } at ? new Vector2(at.GetPosX(), at.GetPosY()) : victim.Node.WorldPosition;
        ignoreJoystickMovement = true;
        (HumanAnim.Node.Active, DevilAnim.Node.Active) = (false, true);
        DevilAnim.ScaleX = HumanAnim.ScaleX;
        DevilAnim.Play(0, kTurnsDevil, false).Completed += moveToKillDone;
        Node.FlyTo(place.X, place.Y, kLunge);
        // whatever becomes of the clip, he must not stay stuck
        Schedule(moveToKillDone, 1.5f);
    }

    void moveToKillDone()
    {
        Unschedule(moveToKillDone);
        ignoreJoystickMovement = false;
        (HumanAnim.Node.Active, DevilAnim.Node.Active) = (true, false);
        targetPos = Node.WorldPosition;
    }

    /// <summary>The body has been found, or the room has begun anew.</summary>
    public void RemoveBody()
    {
        if (deadbody.IsAlive()) deadbody.Node.Destroy();
        deadbody = null;
    }

    /// <summary>After a full state: as the room has him now.</summary>
    public void Redraw()
    {
        if (Player is not { } player) return;
        if (player.Position is { } at) PutBack(new(at.GetPosX(), at.GetPosY()));
        if (player.IsDead) Die(player.DeadAt != null);
        else if (deadbody.IsAlive()) RemoveBody();
        DisplayName();
        mPrison?.Dress();
        RedrawConnectionStatus();
    }

    /// <summary>I always see him.</summary>
    public void SetMaskInteractionNone() => CurrentPlayerLayer = "Mask";

    /// <summary>Behind walls and in the dark I don't.</summary>
    public void SetMaskInteractionVisibleInsideMask() => CurrentPlayerLayer = MatchPeople.kBehindWalls;

    /// <summary>The devil's next victim glows.</summary>
    public void HighlightHumanToKill(bool value)
    {
        if (value == (HumanAnim.Material != null)) return;
        HumanAnim.Material = value ? DeductionColors.Target : null;
    }

    void ShowLook(bool value) => mLook.Scale = value ? Vector2.One : Vector2.Zero;

    void LeaveBody()
    {
        var place = HiddenManager.Instance?.GetDeadBoyPosWithHiddenId(Player!)
            ?? (Player?.DeadAt is { } at ? new Vector2(at.GetPosX(), at.GetPosY()) : Node.WorldPosition);
        deadbody = deadbodyPrefab.Make(Node.Parent).Get<DeadbodyScript>()!;
        deadbody.Node.WorldPosition = place;
        deadbody.Show(Player!, playerDirection);
        Game.GameObjectData.DeadbodyDict[PlayerId] = deadbody;
        // what nobody saw nobody heard; my own end has a picture that is heard, and the devil's blow is not cut off
        if (!mainPlayer && GameSceneManager.Instance?.People.Sees(place) == true) QZ_SoundManager.Instance.PlayBeside("Hero_Out");
    }

    void StayIn(Maps.MapBox fence)
    {
        var at = Node.WorldPosition;
        var inside = new Vector2(Math.Clamp(at.X, fence.X, fence.Right), Math.Clamp(at.Y, fence.Y, fence.Top));
        if (inside != at) Node.WorldPosition = inside;
    }
}
