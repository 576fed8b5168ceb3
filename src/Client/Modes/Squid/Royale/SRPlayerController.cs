using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>A player's figure in the playground and on the island.</summary>
public sealed class SRPlayerController : ClassicFigure, ISteeredFigure
{
    const float kMinWalkSquared = 0.05f, kReadyScale = 0.6f, kReadyAlpha = 0.4f, kScaleTime = 0.4f;
    const float kStarsTime = 1.75f, kLungeTime = 0.2f, kSignFadeTime = 0.2f, kHaloTint = 0.3f;
    const float kNameBelowFeet = 0.25f;
    const int kMainPlayerSortOrder = 2;
    const string kGhostLayer = "Ghost", kDevilTransformClip = "death_transition";

    [Field] Skeleton DevilAnim = null!;
    [Field] Node mLook = null!;
    [Field] Image mArrow = null!;
    /// <summary>A transparent light around the feet of the local player.</summary>
    [Field] Image mHalo = null!;
    [Field] Template mDeadBody = null!;
    [Field] Particles animator = null!;
    [Field] Sound mWalk_CorridorClip = null!;
    [Field] PlayerVoiceController m_playerVoiceController = null!;

    Skeleton? deadbody;
    Tween? mSizeTween;
    Vector2? mNameAboveHead;

    public PlayerVoiceController PlayerVoiceController => m_playerVoiceController;
    public PlayerState pCurrPlayerState { get; private set; }

    /// <summary>True once the player has become a ghost, by elimination or as a spectator.</summary>
    public bool isGhost { get; private set; }
    public bool ignoreJoystickMovement { get; set; }

    /// <summary>The latest movement that the round has started.</summary>
    public Tween? fPosTween { get; private set; }
    public Vector2 v3SpawnPos { get; private set; }

    static SquidGameType Round => Game.GameData.Game?.CurrentSquidGame ?? SquidGameType.NONE;
    static GameStatus Status => Game.GameData.Game?.GameStatus ?? GameStatus.NONE;

    /// <summary>True if the player can walk freely: as a ghost, between the rounds on the island, or if the round allows it.</summary>
    bool IsFree => isGhost || Round == SquidGameType.NONE || SquidRound.Current?.AllowsWalking(Player) == true;

    public override bool IsCarried => SquidRound.Current is { CarriesPeople: true };
    protected override bool LetsSteer => !IsHeld;
    protected override bool IsHeld => ignoreJoystickMovement || Game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap || !IsFree;
    protected override int RoomState => (int)pCurrPlayerState;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (Node.Get<CircleCollider>() is { } feet) feet.Trigger = !mainPlayer;
        mArrow.Node.Active = mainPlayer && Player is { IsSpectator: false };
    }

    protected override void OnStep()
    {
        base.OnStep();
        bool isMovedByRound = fPosTween is { IsPlaying: true };
        if (isMovedByRound && rb != null) rb.Velocity = default;
        if (!mainPlayer || isMovedByRound) return;
        if (!IsFree)
        {
            // The round has taken control in the middle of a step.
            if (pCurrPlayerState == PlayerState.Walk) UpdatePlayerState(PlayerState.Idle);
            return;
        }
        if (pMoveDirection.X != 0) Face(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        if (isGhost) UpdatePlayerState(PlayerState.GhostIdle);
        else if (pMoveDirection.LengthSquared() > kMinWalkSquared) UpdatePlayerState(PlayerState.Walk);
        // Players who have got through the round cheer until they walk.
        else if (pCurrPlayerState != PlayerState.MazeWin) UpdatePlayerState(PlayerState.Idle);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Players who were eliminated in an earlier round stay hidden.
        if (Player is { IsEliminatedFromLastGame: true }) Node.Active = false;
        else if (mainPlayer && !isGhost) SquidRound.Current?.OnPlayerFrame(this);
        if (mainPlayer) MarkMainPlayer();
        // Makes up for the scale of the figure, so that the name stays readable, e.g. on the glass bridge. Only figures below kReadyScale have smaller names.
        txtPlayerName.Node.Scale = new(1 / Math.Max(mLook.Scale.X, kReadyScale));
        mStand!.Node.Active = MatchTraits.Current.HasSides && !isGhost && !IsCarried;
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (SquidRound.Current is { NamesAtFeet: true })
        {
            mNameAboveHead ??= txtPlayerName.Node.Position;
            txtPlayerName.Node.WorldPosition = Node.WorldPosition - new Vector2(0, kNameBelowFeet);
        }
        else if (mNameAboveHead is { } place)
        {
            txtPlayerName.Node.Position = place;
            mNameAboveHead = null;
        }
    }

    /// <summary>
    /// Marks the local player with a light, and draws them in front, if the round wants that. Between the rounds on the island there is no need, since the
    /// camera follows the player.
    /// </summary>
    void MarkMainPlayer()
    {
        bool isMarked = !isGhost && SquidRound.Current is { MarksMe: true };
        mHalo.Node.Active = isMarked;
        HumanAnim.SortOrder = isMarked ? kMainPlayerSortOrder : 0;
        // The ring around the feet lies on the light, or on the ground if there is no light.
        mStand!.SortLayer = isMarked ? mHalo.SortLayer : "Marks";
        mStand.SortOrder = isMarked ? mHalo.SortOrder : 0;
    }

    public void UpdatePlayerState(PlayerState inState, bool bForceToRefreshAnim = false)
    {
        // Restores the normal speed, in case a round has changed it for one animation. At present, none does.
        HumanAnim.Speed = 1;
        // Also called while the state stays the same, since the sound of steps must end with the round.
        if (mainPlayer) PlaySteps(inState);
        if (inState == pCurrPlayerState && !bForceToRefreshAnim) return;
        pCurrPlayerState = inState;
        var (clip, loop, then) = ClipOf(inState);
        if (clip.Length > 0)
        {
            var playing = HumanAnim.Play(track: 0, clip, loop);
            if (then != PlayerState.None) playing.Completed += () => UpdatePlayerState(then);
        }
        if (!mainPlayer) return;
        m_canEmote = inState is PlayerState.Idle or PlayerState.Walk or PlayerState.Run or PlayerState.GhostIdle;
        GameActionManager.PlayerGameActions.OnPlayerStateChanged?.Invoke(inState);
    }

    public override void UpdateHero()
    {
        if (Player is { IsSpectator: true }) SetSkinForGhostOrSpectator();
        else HumanAnim.WearPlain(Player);
    }

    protected override Color StandColor => Player is { IsDevil: true } ? SquidColors.GuardStand : SquidColors.PumbleStand;

    public override void DisplayName()
    {
        base.DisplayName();
        if (MatchTraits.Current.HasSides) mHalo.Color = Color.Mix(Color.White, StandColor, kHaloTint) with { A = mHalo.Alpha };
        var othersColor = Player is { IsDevil: true } ? SquidColors.Guard : Color.White;
        txtPlayerName.Color = mainPlayer ? SquidColors.Mine : othersColor;
    }

    public Box NameBox => txtPlayerName.Bounds;
    public bool IsNamed { get; private set; }
    public Box ArrowBox => mArrow.Bounds;

    /// <summary>Fades name and arrow in or out. Called every frame.</summary>
    public void FadeSigns(bool showsName, bool showsArrow)
    {
        IsNamed = showsName;
        txtPlayerName.Alpha = NextAlpha(txtPlayerName.Alpha, showsName);
        mArrow.Alpha = NextAlpha(mArrow.Alpha, showsArrow);
    }

    static float NextAlpha(float alpha, bool isShown)
    {
        float step = Clock.Delta / kSignFadeTime;
        return isShown ? MathF.Min(alpha + step, 1) : MathF.Max(alpha - step, 0);
    }

    /// <summary>Shows or hides the name of the figure. The local player's name is always shown.</summary>
    public void ShowName(bool isShown) => txtPlayerName.Node.Active = mainPlayer || isShown;

    /// <summary>Moves the figure to its position in the room, as far as the current round allows it.</summary>
    public override void UpdatePlayerPosition(Position at)
    {
        var roomPosition = new Vector2(at.GetPosX(), at.GetPosY());
        Vector2? position = roomPosition;
        if (!isGhost && SquidRound.Current is { } round)
        {
            round.OnRoomPosition(this, roomPosition);
            // The round may choose another position, or leave the figure where it is.
            position = round.PositionFor(this, roomPosition);
        }
        if (position is not { } there) return;
        targetPos = there;
        if (positionUnknown) Node.WorldPosition = targetPos;
        positionUnknown = false;
        Face(at.GetDirection());
        var state = (PlayerState)at.GetPlayerState();
        // The spawn animation is played by SpawnAt.
        bool isPlayedHere = state > PlayerState.None && state != PlayerState.Spawn;
        if (isGhost) UpdatePlayerState(PlayerState.GhostIdle);
        else if (isPlayedHere) UpdatePlayerState(state);
    }

    public override void SpawnAt(Vector2 position, bool withAnimation)
    {
        base.SpawnAt(position, withAnimation);
        v3SpawnPos = position;
        if (SquidRound.Current is { } round && Player is { } player) Face(round.LooksFrom(player, position));
        var idle = isGhost ? PlayerState.GhostIdle : PlayerState.Idle;
        var state = withAnimation ? PlayerState.Spawn : idle;
        UpdatePlayerState(state, bForceToRefreshAnim: true);
    }

    public override void PutBack(Vector2 there)
    {
        if (!isGhost && SquidRound.Current is { MovesLocalPlayer: true }) return;
        fPosTween?.Stop();
        Node.WorldPosition = there;
    }

    /// <summary>Moves the figure to a position within so many seconds, for rounds that move the figures themselves. Ends an earlier movement.</summary>
    /// <param name="state">Determines the animation that is played.</param>
    public Tween Go(Vector2 to, float time, PlayerState state)
    {
        fPosTween?.Stop();
        UpdatePlayerState(state);
        targetPos = to;
        fPosTween = Node.FlyTo(to.X, to.Y, time);
        return fPosTween;
    }

    /// <summary>Turns the figure into a ghost.</summary>
    /// <param name="spawnDeadBody">True to leave the dead body behind, if the round allows it.</param>
    public void Die(bool spawnDeadBody)
    {
        fPosTween?.Stop();
        bool allowsBodies = SquidRound.Current?.LeavesBodies ?? true;
        if (spawnDeadBody && allowsBodies) ShowDeadBodyForLeftPlayer();
        if (isGhost) return;
        isGhost = true;
        if (mainPlayer) SquidRound.Current?.Spots.EnableGhostCollision();
        targetPos = Node.WorldPosition;
        SetSkinForGhostOrSpectator();
        mLook.Scale = Vector2.One;
        UpdatePlayerState(PlayerState.GhostIdle);
        CurrentPlayerLayer = kGhostLayer;
    }

    /// <summary>Leaves the player's dead body where the figure stands, if it isn't there yet.</summary>
    public void ShowDeadBodyForLeftPlayer()
    {
        if (deadbody.IsAlive() || Player is not { } player) return;
        deadbody = MakeBody(player, Node.WorldPosition);
        deadbody.ScaleX = HumanAnim.ScaleX;
    }

    public Skeleton MakeBody(Player player, Vector2 place)
    {
        var made = mDeadBody.Make(Node.Parent);
        made.WorldPosition = place;
        var body = made.GetBelow<Skeleton>()!;
        body.ShowPlain(player, "death", loop: false);
        Game.GameObjectData.DeadbodyDict[player.Id] = body;
        return body;
    }

    /// <summary>Called after the room has sent its full state. Turns a dead player into a ghost, and updates the name and the connection sign.</summary>
    public void Redraw()
    {
        if (Player is not { } player) return;
        if (player.IsDead && !player.IsSpectator) Die(spawnDeadBody: !player.IsEliminatedFromLastGame);
        DisplayName();
        RedrawConnectionStatus();
    }

    /// <summary>Shows the figure, unless the player was eliminated in an earlier round.</summary>
    public void ShowIfGhost() => Node.Active = !isGhost || Player is { IsEliminatedFromLastGame: false };

    /// <summary>Hides the figure if it is a ghost; otherwise shows it.</summary>
    public void HideIfGhost() => Node.Active = !isGhost;

    /// <summary>Updates the idle animation of a player who has failed the round.</summary>
    public void SetSkinForOutPlayer()
    {
        bool isStanding = !isGhost && pCurrPlayerState == PlayerState.Idle;
        if (isStanding && Player is { IsEliminatedCurrentGame: true }) UpdatePlayerState(PlayerState.Idle, bForceToRefreshAnim: true);
    }

    /// <summary>Whether the position is on the figure. Always false in the honeycomb round, where players press the mouse to carve.</summary>
    public override bool Covers(Vector2 place) => Round != SquidGameType.HONEYCOMB && base.Covers(place);

    /// <summary>Plays stars around a player who has collected an item.</summary>
    public void ShowStarAnimForMapItem()
    {
        animator.Node.Active = true;
        animator.Play();
        Unschedule(HideStarAnimForMapItem);
        Schedule(HideStarAnimForMapItem, kStarsTime);
    }

    void HideStarAnimForMapItem() => animator.Node.Active = false;

    /// <summary>Plays a kill: the figure turns into a devil for a moment and leaps to the victim, unless the victim was in a hiding place.</summary>
    /// <remarks>Unused: only the island has guards, and nobody is eliminated there.</remarks>
    public void MoveToKill(SRPlayerController player)
    {
        if (Player is not { IsDevil: true }) return;
        ShowDevil(true);
        DevilAnim.ScaleX = HumanAnim.ScaleX;
        DevilAnim.Play(track: 0, kDevilTransformClip, loop: false);
        if (player.Player?.DeadAt is { } at && at.HiddenAtId.Length == 0)
            Node.FlyTo(at.GetPosX(), at.GetPosY(), kLungeTime).OnEnd(() => ShowDevil(false));
        else ShowDevil(false);
    }

    void SetRigidbodyTypeStatic() => rb?.Type = Engine.BodyType.Static;

    void SetRigidbodyTypeDynamic() => rb?.Type = Engine.BodyType.Dynamic;

    void ShowDevil(bool isShown)
    {
        // Nothing may stop the leap.
        if (isShown) SetRigidbodyTypeStatic();
        else SetRigidbodyTypeDynamic();
        ignoreJoystickMovement = isShown;
        HumanAnim.Node.Active = !isShown;
        DevilAnim.Node.Active = isShown;
        if (!isShown) targetPos = Node.WorldPosition;
    }

    /// <summary>Stops the figure, and resets everything that a round has changed in its looks.</summary>
    public void ResetLook()
    {
        fPosTween?.Stop();
        Node.Active = true;
        Node.Scale = mLook.Scale = Vector2.One;
        if (isGhost) return;
        Tint(Color.White);
        SetWaitingLook(false);
        ShowName(true);
    }

    /// <summary>Makes the figure small and pale for the time before a round, or normal again.</summary>
    public void SetWaitingLook(bool isWaiting)
    {
        if (isGhost) return;
        HumanAnim.Alpha = isWaiting ? kReadyAlpha : 1;
        mHead.Active = !isWaiting;
        float size = 1;
        // The round sets the size of the local player itself.
        if (!mainPlayer && SquidRound.Current is { } round) size = round.SizeOf(this);
        if (isWaiting) size *= kReadyScale;
        SetSize(size);
    }

    public void SetSize(float size)
    {
        mSizeTween?.Stop();
        mSizeTween = mLook.ScaleTo(size, size, kScaleTime);
    }

    /// <summary>Colours the figure, e.g. while the doll is looking at it.</summary>
    public void Tint(Color color) => HumanAnim.Color = color with { A = HumanAnim.Alpha };

    (string Clip, bool Loop, PlayerState Then) ClipOf(PlayerState state)
    {
        bool isOut = Player is { IsEliminatedCurrentGame: true };
        return state switch
        {
            PlayerState.Idle => (IdleClip(isOut), true, PlayerState.None),
            PlayerState.Walk => (WalkClip(isOut), true, PlayerState.None),
            PlayerState.Run when Round == SquidGameType.NONE => (SquidClips.SILRunAnimKey, true, PlayerState.None),
            PlayerState.Run => (SquidClips.RunAnimKey, true, PlayerState.None),
            _ => SquidClips.Of(state),
        };
    }

    static string IdleClip(bool isOut)
    {
        if (Round == SquidGameType.NONE) return SquidClips.SILIdleAnimKey;
        return SquidRound.Current?.IdleClip(isOut) ?? SquidClips.IdleAnimKey;
    }

    static string WalkClip(bool isOut)
    {
        if (Round == SquidGameType.NONE) return SquidClips.SILWalkAnimKey;
        return isOut ? SquidClips.SILEliminatedWalkAnimKey : SquidClips.WalkAnimKey;
    }

    /// <summary>Starts or stops the sound of steps. Must be called before <see cref="pCurrPlayerState"/> changes to the next state.</summary>
    void PlaySteps(PlayerState next)
    {
        bool isWalking = next is PlayerState.Walk or PlayerState.Run;
        bool startsWalking = isWalking && next != pCurrPlayerState;
        bool isStanding = next is PlayerState.Idle or PlayerState.Death or PlayerState.MazeWin or PlayerState.GhostIdle;
        bool isRoundOver = Status is GameStatus.IN_PROGRESS_RESULT or GameStatus.IN_PROGRESS_CUTSCENE;
        if (startsWalking && Status == GameStatus.IN_PROGRESS) QZ_SoundManager.Instance.PlayPlayerRelatedAudio(mWalk_CorridorClip, shouldLoop: true);
        // A player who still walks after the round makes no sound.
        else if (isStanding || (isWalking && isRoundOver)) QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }
}
