using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A player's figure in a hidden-role match: walks, uses vents and hiding places, and goes on as a ghost after death.</summary>
public sealed class PlayerController : ClassicFigure, IPetOwner
{
    const float kLungeTime = 0.2f, kMinWalkSquared = 0.05f, kPetSize = 0.5f, kCaughtAlpha = 0.3f;

    /// <summary>Seconds after which a kill ends even if its clip never completes, so that the figure doesn't get stuck.</summary>
    const float kMaxKillTime = 1.5f;
    const float fFieldOfViewOffSetX = 0, fFieldOfViewOffSetY = 1;

    /// <summary>Height of the speech bubble above the head, or above the middle of a sign that is shown there, in world units.</summary>
    const float kBubbleHeight = 1, kBubbleOverSign = 0.85f;

    /// <summary>
    /// While players wait close together in a maze, others are drawn behind the local player's figure if they stand at most this many units below it.
    /// </summary>
    const float kCrowdSortDistance = 2.5f;

    /// <summary>Sort order of ghosts, which float above the furniture.</summary>
    const int kGhostSortOrder = 4;
    const string kDevilTransformClip = "death_transition";

    const string IdleAnimKey = "idle", WalkAnimKey = "walk", RunAnimKey = "walk_ver2", DeathAnimKey = "death", GhostIdleAnimKey = "float", SpawnKey = "spawn";
    const string HidingAnimKey = "hiding", UnHidingAnimKey = "unhide", HidingFailAnimKey = "hiding_fail";
    const string MazeInMMAnimKey = "scare1", MazeWinAnimKey = "cop_win1", MazeLoseAnimKey = "self_eject", MazeLoseCRAnimKey = "report";
    const string VentInAnimKey = "vent", VentOutAnimKey = "vent_out";

    /// <summary>Clips for the vents of the prison, which look like drains.</summary>
    const string VentInAnimKeyForJB = "jail_break_vent", VentOutAnimKeyForJB = "jail_break_vent_out";

    /// <summary>The clip that a state plays, whether it loops, and the state that follows when it has ended.</summary>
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

    /// <summary>Signs above the head: a seeker's countdown, and the reason why a cop can't catch anybody, or a robber can't be caught or freed.</summary>
    [Field] Node mFreezBg = null!, CooldownBgImage = null!;
    [Field] Label textFreezTimer = null!, textCooldown = null!;
    [Field] Image sprtRendCooldown = null!;
    [Field] SpeechBubble srBubble = null!;

    /// <summary>Shown in place of a spectator's own figure while they follow another player.</summary>
    [Field] Node SpectatorEye = null!;

    /// <summary>Sign above the head while a power of the player's pet is active.</summary>
    [Field] Node petPower = null!;
    [Field] Image petPowerIcon = null!;
    [Field] Label petPowerTime = null!;

    /// <summary>Icons of the pet powers. In each list the first icon is for devils, the second for everybody else.</summary>
    [Field] List<Sprite> petPowerIcons = [], petSpeedPowerIcons = [];

    Node[]? mSigns;
    DeadbodyScript? deadbody;
    SeekerMoves? mSeeker;
    PrisonMoves? mPrison;

    bool isGhost, isBehindHiding, showPetPowerTimer;
    int mShownPowerSeconds;
    PlayerState mLastRoomState;

    /// <summary>True once the player is dead or a spectator.</summary>
    public bool IsGhoat => isGhost;

    /// <summary>The field of view of the local player; null for all other figures.</summary>
    public FieldOfView? fieldOfView { get; set; }

    /// <summary>True while the figure takes its place behind the finish of a maze, and cheers there.</summary>
    public bool ignoreSetNewAnim { get; set; }

    /// <summary>True while the figure must not be steered, e.g. during a kill or at the end of a maze.</summary>
    public bool ignoreJoystickMovement { get; set; }
    public PlayerState pCurrPlayerState { get; private set; }

    /// <summary>True while a cop who has just caught a robber stands still for a moment.</summary>
    public bool isCopCaptureRobberAminEnable { get; set; }

    /// <summary>True while the figure stands behind something tall that hides it.</summary>
    public bool isBehindHidingObject { get => isBehindHiding; set => isBehindHiding = value; }

    /// <summary>True while the figure is getting into a hiding place or out of it.</summary>
    public bool isHideInAminEnable { get; private set; }
    internal Skeleton Skeleton => HumanAnim;
    internal override IReadOnlyList<Node> Signs => mSigns ??= [mFreezBg, CooldownBgImage, petPower];
    public PlayerVoiceController PlayerVoiceController => m_playerVoiceController;

    /// <summary>True while the player is in a vent, or on the last steps to it.</summary>
    public bool IsInVent => mainPlayer ? VentManager.Instance is { isVenting: true } : Player?.Position?.VentId is { Length: > 0 };

    /// <summary>The figure that the local player follows as a spectator; null if there is none.</summary>
    static Node? Followed => SpectatorInGameUI.Instance is { isFollow: true, followPlayer: { } player } ? Game.GetClassicFigure(player.Id)?.Node : null;

    /// <summary>True while no screen, such as the map or a mini-game, covers the game world.</summary>
    static bool IsWorldInFront => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;

    bool IPetOwner.IsMe => mainPlayer;

    string? IPetOwner.PetId
    {
        get
        {
            // A ghost's pet stays with the dead body.
            bool canHavePet = !isGhost || deadbody.IsAlive();
            return canHavePet && Player is { IsSpectator: false } player ? player.Avatar?.Pet : null;
        }
    }

    bool IPetOwner.Lives => !isGhost;

    /// <summary>Where the pet should be: at the owner's dead body, where it does a task, or with the owner.</summary>
    public Vector2 PetPlace => deadbody.IsAlive() ? deadbody.Node.WorldPosition : (PetAtWork?.Node ?? Node).WorldPosition;

    PetController? PetAtWork => Player is { IsPetDoingTask: true } && petController.IsAlive() ? petController : null;

    /// <summary>False while the owner is in a vent or a hiding place, which the pet would give away. A pet at a task stays visible.</summary>
    bool IPetOwner.ShowsPet => PetAtWork is not null || (!IsInVent && pCurrPlayerState is not PlayerState.HideIn);
    bool IPetOwner.IsPetDoingTask => Player is { IsPetDoingTask: true };
    bool IPetOwner.IsBehindHiding => isBehindHiding;
    bool IPetOwner.IsLeaving => Player is { AboutToBeDisconnected: true };

    PetData? petData => Game.PlayerPetManager?.GetPet(Player?.Avatar?.Pet);

    ActivePetPower ActivePower
    {
        get
        {
            if (Player is not { IsPetPowerActive: true, IsAlive: true } player || Game.PlayerPetManager is not { } pets) return ActivePetPower.None;
            return pets.GetActivePowerType(petData, player.IsDevil);
        }
    }

    bool SpeedPetPower => ActivePower == ActivePetPower.Speed;

    /// <summary>True while the pet's shield protects the player from being killed or caught.</summary>
    public bool hasPetPowerActive => ActivePower == ActivePetPower.Shield;

    /// <summary>True while the pet's power removes the cooldown after a kill or a catch.</summary>
    public bool IsOnSpree => ActivePower == ActivePetPower.Kill;

    /// <summary>Whether the player could make use of a pet power now.</summary>
    public bool IsPowerUseful(ActivePetPower power)
    {
        if (IsInVent || mSeeker is { isFristTimeToFreeze: true }) return false;
        // A shield is useless during the seekers' first count, when nobody can be caught. The other powers are useless in a hiding place.
        return power == ActivePetPower.Shield ? !AreHuntersCounting : pCurrPlayerState is not PlayerState.HideIn;
    }

    static bool AreHuntersCounting => Game.ClassicPeople().OfType<PlayerController>()
        .Any(figure => figure.mSeeker is { isPlayerFreezes: true, isFristTimeToFreeze: true });

    protected override float Speed => Game.PlayerWalkSpeed(isGhost, IsDevil: Player is { IsDevil: true }, SpeedPetPower);

    protected override bool LetsSteer => IsWorldInFront && Followed is null;

    /// <summary>True while the release of a captured robber is played.</summary>
    bool isReleaseAminEnable => pCurrPlayerState == PlayerState.Release;

    protected override bool IsHeld
    {
        get
        {
            if (ignoreJoystickMovement || !IsWorldInFront || CopRobberMazeScript.MustStayOnHatch) return true;
            bool isInVent = VentManager.Instance is { isVenting: true };
            bool isHiding = isHideInAminEnable || HiddenManager.Instance is { isHidden: true };
            bool isHunterHeld = isCopCaptureRobberAminEnable || mSeeker is { IsHeld: true };
            bool isClipPlaying = isReleaseAminEnable
                || pCurrPlayerState is PlayerState.Search or PlayerState.Capture or PlayerState.MazeWin or PlayerState.mazeLose;
            return isInVent || isHiding || isHunterHeld || isClipPlaying;
        }
    }

    protected override int RoomState => (int)pCurrPlayerState;
    public override string? VentId => VentManager.Instance?.inVentId;
    protected override string? HiddenAtId => HiddenManager.Instance?.hiddenAt;

    /// <summary>True if the player is so far away that the room doesn't send the position.</summary>
    internal bool IsFarOff => Player?.Position is { } at && at.Equals(Protocol.Rooms.Classic.Position.Nowhere);

    /// <summary>Whether the local player can see the figure.</summary>
    internal bool IsSeen => mainPlayer || GameSceneManager.Instance?.People.Sees(Node.WorldPosition) == true;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        // Dressing the figure has reset its animation to the one for the living.
        if (isGhost) HumanAnim.Play(track: 0, GhostIdleAnimKey, loop: true);
        // A player who rejoins may be in a hiding place already.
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
        // In cops and robbers, the cops are the devils.
        bool isRobber = Player is { IsDevil: false };
        // Shows whether a robber can't be caught or freed at the moment, or a cop can't catch anybody.
        mPrison?.PlayerInvincibilityWithFX(isCaptureRobber: isRobber);
        // Nothing above the head may give away a player who is covered. The local player's own bubble and signs stay visible.
        txtPlayerName.Node.Active = !isBehindHiding;
        var scale = !isBehindHiding || mainPlayer ? Vector2.One : Vector2.Zero;
        srBubble.Node.Scale = petPower.Scale = scale;
        m_playerEmote?.Node.Parent?.Scale = scale;
        if (srBubble.isBubbleEnable) RaiseBubble();
        if (mainPlayer) HumanAnim.SortBelow = MazeManagerScript.IsInCrowd ? kCrowdSortDistance : kSameSpotSortDistance;
        ShowPetPower();
    }

    /// <summary>Shows a sign with the time left while a power of the player's pet is active.</summary>
    void ShowPetPower()
    {
        bool isHelped = ActivePower != ActivePetPower.None;
        if (isHelped) ShowPowerTimeLeft();
        if (isHelped == showPetPowerTimer) return;
        showPetPowerTimer = isHelped;
        if (isHelped) StartPetPowerUpTimer();
        else StopPetPowerUpTimer();
    }

    /// <summary>Moves the speech bubble up if there are signs above the head, so that it doesn't cover them.</summary>
    void RaiseBubble()
    {
        float height = kBubbleHeight;
        foreach (var sign in Signs)
            if (sign.Active) height = MathF.Max(height, sign.Position.Y + kBubbleOverSign);
        srBubble.Node.Position = new(0, height);
    }

    /// <summary>Shows the pet's power above the head. In murder mystery only devils themselves see their sign, since it would give them away.</summary>
    void StartPetPowerUpTimer()
    {
        petPower.Active = mainPlayer || Game.Mode != GameMode.MURDER_MYSTERY || Player is not { IsDevil: true };
        petPowerIcon.Sprite = GetPetPowerSprite();
    }

    /// <summary>Shows the seconds left of the pet's power. The room doesn't send them for every player.</summary>
    void ShowPowerTimeLeft()
    {
        int seconds = (int)MathF.Ceiling(Player?.TimeLeftForTimerType(TimerType.PET_POWER_TIMER) ?? 0);
        if (seconds == mShownPowerSeconds) return;
        mShownPowerSeconds = seconds;
        petPowerTime.Text = seconds > 0 ? string.Create(CultureInfo.InvariantCulture, $"{seconds}s") : "";
    }

    void StopPetPowerUpTimer() => petPower.Active = false;

    Sprite GetPetPowerSprite()
    {
        var icons = SpeedPetPower ? petSpeedPowerIcons : petPowerIcons;
        return Player is { IsDevil: true } ? icons[0] : icons[1];
    }

    protected override void OnStep()
    {
        // PlayerWalkSpeed uses the pet that was stored last, and all figures share that. So each one stores its own pet before it walks.
        if (SpeedPetPower) Game.SetPetSpeedPower(petData);
        base.OnStep();
        if (mainPlayer)
        {
            HoldOrRelease();
            if (pMoveDirection.X != 0) Face(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        }
        bool isWalking = pMoveDirection.LengthSquared() > kMinWalkSquared;
        if (isGhost) UpdatePlayerState(PlayerState.GhostIdle);
        else if (ShowsMovement) UpdatePlayerState(isWalking ? PlayerState.Walk : PlayerState.Idle);
        if (mainPlayer && isGhost) PlaceMyGhost();
    }

    /// <summary>Makes the body static while the figure must not be steered, and dynamic again afterwards.</summary>
    void HoldOrRelease()
    {
        bool isHeld = IsHeld;
        bool isStatic = rb is { Type: Engine.BodyType.Static };
        if (isHeld && !isStatic) SetRigidbodyTypeStatic();
        else if (!isHeld && isStatic) SetRigidbodyTypeDynamic();
    }

    /// <summary>Moves a spectator along with the player whom they follow. Otherwise keeps the ghost within the map, or within its maze.</summary>
    void PlaceMyGhost()
    {
        ShowLook(Followed is null);
        SpectatorEye.Active = Followed is not null;
        if (Followed is { } other) Node.WorldPosition = other.WorldPosition;
        else if ((MazeManagerScript.GhostMaze?.Bounds ?? MapThings.Layout?.Fence) is { } fence) StayIn(fence);
    }

    /// <summary>True while the animation depends on whether the figure moves. False while another animation must go on.</summary>
    bool ShowsMovement
    {
        get
        {
            // While a seeker catches somebody, other clients see the seeker move. The animation of the catch must go on.
            if (ignoreSetNewAnim || IsLocalPlayerInVent || mSeeker is { IsHeld: true }) return false;
            return pCurrPlayerState is PlayerState.None or PlayerState.Idle or PlayerState.Walk || (IsShowingFailure && pMoveDirection != default);
        }
    }

    /// <summary>True if this is the figure of the local player, who is in a vent or on the last steps to it. Those steps are automatic.</summary>
    bool IsLocalPlayerInVent => mainPlayer && IsInVent;

    /// <summary>True while a failed search or hiding attempt is played. Walking ends it.</summary>
    bool IsShowingFailure => pCurrPlayerState is PlayerState.HiddingFail or PlayerState.SearchFail;

    /// <summary>Dresses the figure: in uniform as cop or robber, as a devil when seeking, else as the player's hero.</summary>
    public override void UpdateHero()
    {
        if (Game.Mode == GameMode.COPS_N_ROBBERS && Player is { IsSpectator: false })
        {
            mPrison ??= new PrisonMoves(this, FightCloudAnim, Invincible_Glow, CooldownBgImage, sprtRendCooldown, textCooldown);
            mPrison.Dress();
            return;
        }
        if (Game.Mode == GameMode.HIDE_N_SEEK && Player is { IsDevil: true, IsSpectator: false, Avatar: { } avatar }) DressAsSeeker(avatar);
        else base.UpdateHero();
    }

    /// <summary>Makes the figure look like a devil during the whole match, in the player's colour.</summary>
    void DressAsSeeker(IAvatar avatar)
    {
        if (mSeeker is null)
        {
            Skeleton human = HumanAnim, devil = DevilAnim;
            // HumanAnim plays all states of the figure. A seeker is a devil all the time, not only during a kill, so the two change places.
            HumanAnim = devil;
            DevilAnim = human;
            devil.Node.Active = true;
            human.Node.Active = false;
            mSeeker = new SeekerMoves(this, mFreezBg, textFreezTimer);
        }
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, HumanAnim);
    }

    public override void DisplayName()
    {
        base.DisplayName();
        if (Player is { IsDevil: true }) txtPlayerName.Color = DeductionColors.Devil;
        else txtPlayerName.Color = mainPlayer ? DeductionColors.Me : Color.White;
    }

    public override void UpdatePlayerPosition(Protocol.Rooms.Classic.Position at)
    {
        bool isInVent = at.VentId.Length > 0;
        bool isShownInVent = pCurrPlayerState is PlayerState.VentIn;
        if (isInVent && !isShownInVent) UpdatePlayerState(PlayerState.VentIn);
        else if (!isInVent && isShownInVent) UpdatePlayerState(PlayerState.VentOut);
        bool isHiding = at.HiddenAtId.Length > 0;
        bool isShownHiding = pCurrPlayerState is PlayerState.HideIn;
        // This client hasn't seen the player enter the hiding place, so there is no animation.
        if (isHiding && !isShownHiding) Vanish();
        else if (!isHiding && isShownHiding) UpdatePlayerState(PlayerState.HideOut);
        base.UpdatePlayerPosition(at);
        // The state in the room's data also tells of failed attempts to hide or search, and of players who have left a vent.
        var roomState = (PlayerState)at.GetPlayerState();
        if (roomState != mLastRoomState && roomState is PlayerState.HiddingFail or PlayerState.SearchFail or PlayerState.VentOut) UpdatePlayerState(roomState);
        mLastRoomState = roomState;
    }

    public override void SpawnAt(Vector2 position, bool withAnimation)
    {
        base.SpawnAt(position, withAnimation);
        ShowLook(true);
        // Otherwise the animation wouldn't start again if the state stays the same.
        pCurrPlayerState = PlayerState.None;
        if (isGhost) UpdatePlayerState(PlayerState.GhostIdle);
        else UpdatePlayerState(withAnimation ? PlayerState.Spawn : PlayerState.Idle);
    }

    /// <summary>Moves the figure to a position without an animation. In a vent it stays hidden, unless the room has taken the player out.</summary>
    public override void PutBack(Vector2 there)
    {
        bool isInVentForRoom = Player?.Position is { VentId.Length: > 0 };
        // Client and room can disagree only about the local player: the client puts them into a vent at once, but the room may refuse that, or have taken them
        // out for a meeting.
        if (IsInVent && !isInVentForRoom) VentManager.Instance?.ResetAllVent();
        SpawnAt(there, withAnimation: false);
        if (IsInVent && isInVentForRoom) Vanish(PlayerState.VentIn);
    }

    /// <summary>Changes the state and plays its animation. If the figure is in that state already, only the sound of its steps is updated.</summary>
    public void UpdatePlayerState(PlayerState inState)
    {
        // The footsteps also depend on the floor, which may have changed while the state is the same.
        if (mainPlayer) Footsteps.CheckPlayerBaseFloorAndPlayAudio(inState);
        if (inState == pCurrPlayerState) return;
        pCurrPlayerState = inState;
        HumanAnim.Speed = 1;
        isHideInAminEnable = false;
        CommonAnim.Node.Active = inState is PlayerState.VentIn or PlayerState.VentOut or PlayerState.Spawn;
        if (ClipOf(inState) is { Clip.Length: > 0 } own)
        {
            var playing = HumanAnim.Play(track: 0, own.Clip, own.Loop);
            if (own.Then != PlayerState.None) playing.Completed += () => UpdatePlayerState(own.Then);
        }
        else PlaySpecialState(inState);
        if (!mainPlayer) return;
        m_canEmote = inState is PlayerState.Idle or PlayerState.Walk or PlayerState.Run or PlayerState.GhostIdle;
        GameActionManager.PlayerGameActions.OnPlayerStateChanged?.Invoke(inState);
    }

    /// <summary>Plays the winning animation once, at the end of a maze.</summary>
    public void PlayMazeInAnimOnes()
    {
        UpdatePlayerState(PlayerState.Idle);
        HumanAnim.Play(track: 0, MazeWinAnimKey, loop: false);
        HumanAnim.Queue(track: 0, ClipOf(PlayerState.Idle).Clip, loop: true);
    }

    /// <summary>Reports that the local player, a cop, has caught this robber.</summary>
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
        // In murder mystery the loser of a maze is ejected. In cops and robbers the losers only have to stay in the cell.
        PlayerState.mazeLose when mPrison is null => (MazeLoseAnimKey, false, PlayerState.None),
        PlayerState.Run => (mPrison?.RunClip ?? RunAnimKey, true, PlayerState.None),
        _ => sClips.GetValueOrDefault(state, ("", false, PlayerState.None)),
    };

    /// <summary>Plays a state that takes more than a single clip.</summary>
    void PlaySpecialState(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.Spawn:
                HumanAnim.Play(track: 0, mPrison?.SpawnClip ?? IdleAnimKey, loop: true);
                CommonAnim.Play(track: 0, SpawnKey, loop: false).Completed += () =>
                {
                    if (pCurrPlayerState == PlayerState.Spawn) UpdatePlayerState(PlayerState.Idle);
                };
                break;
            case PlayerState.VentIn:
                string goesIn = IsInPrison ? VentInAnimKeyForJB : VentInAnimKey;
                CommonAnim.Play(track: 0, goesIn, loop: false);
                HumanAnim.Play(track: 0, goesIn, loop: false).Completed += () => ShowLook(false);
                break;
            case PlayerState.VentOut:
                ShowLook(true);
                string comesOut = IsInPrison ? VentOutAnimKeyForJB : VentOutAnimKey;
                CommonAnim.Play(track: 0, comesOut, loop: false);
                HumanAnim.Play(track: 0, comesOut, loop: false).Completed += () => UpdatePlayerState(PlayerState.Idle);
                break;
            case PlayerState.HideIn:
                isHideInAminEnable = true;
                HumanAnim.Play(track: 0, HidingAnimKey, loop: false).Completed += () =>
                {
                    isHideInAminEnable = false;
                    ShowLook(false);
                };
                break;
            case PlayerState.HideOut:
                ShowLook(true);
                isHideInAminEnable = true;
                HumanAnim.Play(track: 0, UnHidingAnimKey, loop: false).Completed += () => UpdatePlayerState(PlayerState.Idle);
                break;
            case PlayerState.Capture: mPrison?.CaptureAnim(); break;
            case PlayerState.Release: mPrison?.ReleaseAnim(); break;
            default: mSeeker?.Play(state); break;
        }
    }

    static bool IsInPrison => Game.Map == GameMap.PRISON;

    /// <summary>Turns the figure into a ghost, and leaves a dead body if that is asked for.</summary>
    public void Die(bool spawnDeadBody)
    {
        if (spawnDeadBody && !deadbody.IsAlive()) LeaveBody();
        if (isGhost) return;
        petController?.PlayBarkAnim();
        isGhost = true;
        if (mainPlayer && deadbody.IsAlive()) targetPos = Node.WorldPosition = deadbody.Node.WorldPosition;
        ShowLook(true);
        SetSkinForGhostOrSpectator();
        if (!mainPlayer) txtPlayerName.Alpha = MatchPeople.IsSeeker ? kCaughtAlpha : 1;
        if (mStand != null) mStand.Node.Active = false;
        BeSolid(false);
        UpdatePlayerState(PlayerState.GhostIdle);
        SetSortOrder(kGhostSortOrder);
        if (MatchPeople.IsSeeker) SetMaskInteractionVisibleInsideMask();
        else SetMaskInteractionNone();
    }

    /// <summary>Opacity of a ghost. It is lower for seekers, who must not mistake the ghost for a player whom they can still catch.</summary>
    protected override float GhostAlpha => MatchPeople.IsSeeker ? kCaughtAlpha : base.GhostAlpha;

    /// <summary>Sets the sort order of the figure. Its effects are drawn behind it.</summary>
    void SetSortOrder(int order)
    {
        HumanAnim.SortOrder = DevilAnim.SortOrder = order;
        CommonAnim.SortOrder = order - 1;
    }

    /// <summary>Keeps other bodies from pushing the figure, and obstacles from stopping a scripted move.</summary>
    void SetRigidbodyTypeStatic() => rb?.Type = Engine.BodyType.Static;

    void SetRigidbodyTypeDynamic() => rb?.Type = Engine.BodyType.Dynamic;

    /// <summary>Moves the figure into a hiding place, and plays the animation of climbing in.</summary>
    public void HideAt(Vector2 inside)
    {
        StopPlayerMovement();
        BeSolid(false);
        targetPos = Node.WorldPosition = inside;
        UpdatePlayerState(PlayerState.HideIn);
    }

    /// <summary>Puts the figure into a hiding place without an animation.</summary>
    public void PlaceInside(Vector2 inside)
    {
        StopPlayerMovement();
        BeSolid(false);
        targetPos = Node.WorldPosition = inside;
        Vanish();
    }

    /// <summary>Hides the figure at once, without the animation of the way in.</summary>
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
        if (disable) m_playerEmote?.HideEmote();
    }

    public void DevilSearching(HiddenScript place) => mSeeker?.DevilSearching(place);

    /// <summary>Tells a seeker who tries to walk during the first count that this isn't possible yet.</summary>
    public void CheckAndShowJoystickFreezeMsg()
    {
        if (mSeeker is { isFristTimeToFreeze: true }) ShowBubble(QZ_UI_Screen_Strings.CANT_MOVE);
    }

    /// <summary>Whether the position is on the figure and the local player can see it there, so that taps don't find hidden players.</summary>
    public override bool Covers(Vector2 place) =>
        base.Covers(place) && !isBehindHiding && !IsInVent && pCurrPlayerState is not PlayerState.HideIn && IsSeen;

    public void ShowBubble(string sMsg) => srBubble.Show(sMsg);

    /// <summary>Plays a kill: the figure turns into a devil for a moment and leaps to where the victim was. Seekers play a catch instead.</summary>
    public void MoveToKill(PlayerController victim)
    {
        if (mSeeker != null)
        {
            mSeeker.Catch(victim);
            return;
        }
        // The figure is too far away to be seen.
        if (IsFarOff) return;
        var place = victim.Player?.DeadAt is { } at ? new Vector2(at.GetPosX(), at.GetPosY()) : victim.Node.WorldPosition;
        ignoreJoystickMovement = true;
        HumanAnim.Node.Active = false;
        DevilAnim.Node.Active = true;
        DevilAnim.ScaleX = HumanAnim.ScaleX;
        DevilAnim.Play(track: 0, kDevilTransformClip, loop: false).Completed += moveToKillDone;
        Node.FlyTo(place.X, place.Y, kLungeTime);
        Schedule(moveToKillDone, after: kMaxKillTime);
    }

    void moveToKillDone()
    {
        Unschedule(moveToKillDone);
        ignoreJoystickMovement = false;
        HumanAnim.Node.Active = true;
        DevilAnim.Node.Active = false;
        targetPos = Node.WorldPosition;
    }

    /// <summary>Removes the player's dead body from the map, if there is one.</summary>
    public void RemoveBody()
    {
        if (deadbody.IsAlive()) deadbody.Node.Destroy();
        deadbody = null;
    }

    /// <summary>Updates position, life and looks when the room has sent its full state.</summary>
    public void Redraw()
    {
        if (Player is not { } player) return;
        if (player.Position is { } at) PutBack(new(at.GetPosX(), at.GetPosY()));
        if (player.IsDead) Die(spawnDeadBody: player.DeadAt != null);
        else if (deadbody.IsAlive()) RemoveBody();
        DisplayName();
        mPrison?.Dress();
        RedrawConnectionStatus();
    }

    /// <summary>Makes the figure visible everywhere, not only in the field of view.</summary>
    public void SetMaskInteractionNone() => CurrentPlayerLayer = "Mask";

    /// <summary>Shows the figure only in the local player's field of view.</summary>
    public void SetMaskInteractionVisibleInsideMask() => CurrentPlayerLayer = MatchPeople.kBehindWalls;

    /// <summary>Shows or hides the outline of a possible victim.</summary>
    public void HighlightHumanToKill(bool value)
    {
        bool isHighlighted = HumanAnim.Material != null;
        if (value == isHighlighted) return;
        HumanAnim.Material = value ? DeductionColors.Target : null;
    }

    void ShowLook(bool value) => mLook.Scale = value ? Vector2.One : Vector2.Zero;

    void LeaveBody()
    {
        var place = Node.WorldPosition;
        // GetDeadBoyPosWithHiddenId also frees the hiding place in which the player was found.
        var besideHidingPlace = HiddenManager.Instance?.GetDeadBoyPosWithHiddenId(Player!);
        if (besideHidingPlace != null) place = besideHidingPlace.Value;
        else if (Player?.DeadAt is { } at) place = new(at.GetPosX(), at.GetPosY());
        deadbody = deadbodyPrefab.Make(Node.Parent).Get<DeadbodyScript>()!;
        deadbody.Node.WorldPosition = place;
        deadbody.Show(Player!, playerDirection);
        Game.GameObjectData.DeadbodyDict[PlayerId] = deadbody;
        // Only deaths in sight are heard. The local player's own death has an overlay with a sound. PlayBeside doesn't cut off the sound of the kill.
        if (!mainPlayer && GameSceneManager.Instance?.People.Sees(place) == true) QZ_SoundManager.Instance.PlayBeside("Hero_Out");
    }

    void StayIn(Maps.MapBox fence)
    {
        var at = Node.WorldPosition;
        var inside = new Vector2(Math.Clamp(at.X, fence.X, fence.Right), Math.Clamp(at.Y, fence.Y, fence.Top));
        if (inside != at) Node.WorldPosition = inside;
    }
}
