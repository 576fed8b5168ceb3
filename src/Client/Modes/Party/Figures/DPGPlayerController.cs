using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>A player's figure in Pool Party. The local player steers their own, the others follow the positions from the room.</summary>
public sealed class DPGPlayerController : Component, ISteeredFigure
{
    const float kFlickerAlpha = 0.3f, kFlickerTime = 0.3f, kRippleTime = 1, kRippleScale = 0.75f, kRippleGrowth = 1.8f, kDefaultSize = 0.75f;

    [Field] Skeleton HumanAnim = null!;
    [Field] PlayerAnimationController mAnimation = null!;
    [Field] PlayerAudioController AudioController = null!;
    [Field] PlayerAvatarController mAvatar = null!;
    [Field] EmoteController EmoteController = null!;
    [Field] Node mRipple = null!;
    [Field] Image rippleSprite = null!;
    [Field] Node mLook = null!;

    Body? rb;
    Tween? flickerTween;
    readonly RejectedMoves mRejectedMoves = new();

    /// <summary>True if the room has sent data since the local player's last steps were checked.</summary>
    bool mHasNewPosition;

    public string PlayerId { get; set; } = "";

    /// <summary>True if this is the local player's figure.</summary>
    public bool mainPlayer { get; set; }
    public Stick? joystick { get; set; }
    public Stick? floatingJoystick { get; set; }

    /// <summary>True while the local player can't walk. Ignored for spectators, who can walk in all games except Coin Frenzy.</summary>
    public bool ignoreJoystickMovement { get; set; } = true;

    /// <summary>True while the game itself places the figure, so that its position in the room is ignored.</summary>
    public bool IsCarried
    {
        get;
        set
        {
            field = value;
            UpdateCollider();
        }
    }

    /// <summary>Gives the walking direction in place of joystick and keys. Set by the autopilot.</summary>
    public Func<Vector2>? Guide { get; set; }
    public Vector2 targetPos { get; set; }
    public Vector2 pMoveDirection { get; private set; }
    public Direction playerDirection { get; private set; } = Direction.LEFT;
    public bool m_canEmote => EmoteController.m_canEmote;
    public DPGPlayerState State => mAnimation.pCurrPlayerState;
    public Actor? Player => PartyRoom.Find(PlayerId) ?? PartyRoom.State.GetSpectatorActorPlayer(PlayerId);
    public bool IsOut => Player.IsEleminated();

    /// <summary>Horizontal offset of the player's name from the feet.</summary>
    public float NameOffset { set => mAvatar.NameOffset = value; }

    /// <summary>The point above head and hat, in world coordinates.</summary>
    public Vector2 Head => Node.WorldPosition + new Vector2(0, HumanAnim.Top * HumanAnim.Node.WorldScale.Y);

    /// <summary>Bounds of the player's name in world coordinates; null while it is hidden.</summary>
    public Box? NameBounds => mAvatar.NameBounds;

    /// <summary>Marks the place above the local player where <see cref="MyMark"/> draws the arrow.</summary>
    public Node? Arrow => mAvatar.Arrow;
    public Color ArrowColor => mAvatar.ArrowColor;

    static GameManager Game => GameManager.GetInstance();
    static bool IsBombGame => PartyRoom.GameId == DPGGameManager.PassTheBombId;

    protected override void OnCreated() => mAnimation.Player = () => Player;

    protected override void OnFirstFrame()
    {
        rb = Node.Get<Body>();
        UpdateCollider();
        if (Player is not { } player) return;
        if (player.IsSpectator())
        {
            AvatarManager.Instance.SetSpectatorSkin(HumanAnim);
            mAvatar.HideName();
            return;
        }
        mAvatar.Init(player);
        if (player.GetHeroData() is { } hero) AvatarManager.Instance.SetQuorrelsSkin(screenFigure: null, HumanAnim, hero.heroAvatarId, hero.heroSkinId);
        mAnimation.Refresh();
    }

    protected override void OnDestroyed() => flickerTween?.Stop();

    protected override void OnStep()
    {
        if (mainPlayer) AudioController.CheckPlayerBaseFloorAndPlayAudio(State);
        else RedrawConnectionStatus();
        if (rb == null) return;
        // In Coin Frenzy nobody walks: the game itself moves the figures.
        if (Game.IsGoForGold)
        {
            rb.Velocity = default;
            return;
        }
        pMoveDirection = mainPlayer ? SteeredDirection() : FollowTarget();
        rb.Velocity = pMoveDirection * Game.PlayerWalkSpeed(isGhost: false, IsDevil: false, petSpeedPower: false);
        if (mainPlayer) ShowSteps();
    }

    /// <summary>The direction in which the local player's figure shall walk. Only spectators are always free to walk.</summary>
    Vector2 SteeredDirection()
    {
        if (ignoreJoystickMovement && !Player.IsSpectator()) return default;
        var way = Guide?.Invoke() ?? ReadControls();
        return way.AtMostOne();
    }

    /// <summary>Returns the direction in which another player's figure shall walk to its target. Moves the figure there at once if it doesn't walk.</summary>
    Vector2 FollowTarget()
    {
        var way = targetPos - Node.WorldPosition;
        // Players who wait aside after their elimination don't walk on the screens of others, but jump from position to position.
        bool isWaitingAside = IsOut && !IsCarried;
        bool isLandingAside = State == DPGPlayerState.DevilPlayGroundAfterShockIn;
        if (Following.IsTooFar(way) || isWaitingAside || isLandingAside)
        {
            Node.WorldPosition = targetPos;
            return default;
        }
        // After an explosion, the eliminated player stands still until the game moves them aside.
        return IsOut ? default : Following.Walk(way);
    }

    void ShowSteps()
    {
        if (pMoveDirection.X != 0) UpdateDirection(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        if (Player.IsSpectator()) return;
        if (pMoveDirection != default) mAnimation.UpdatePlayerState(DPGPlayerState.Walk);
        else if (State is DPGPlayerState.Walk or DPGPlayerState.None) mAnimation.UpdatePlayerState(DPGPlayerState.Idle);
    }

    Vector2 ReadControls()
    {
        var stick = Game.ProfileManager.isFixedJoystick ? joystick : floatingJoystick;
        return GameKeys.Way(stick);
    }

    /// <summary>Takes position, direction and animation of another player from the room. For the local player, only notes that there is new data.</summary>
    public void UpdatePlayerPosition()
    {
        mHasNewPosition = true;
        if (mainPlayer || IsCarried || State == DPGPlayerState.Spawn) return;
        // Players whose position isn't known yet have the coordinates (0, 0).
        if (Player.Position() is not { } at || (at.x, at.y) == (0, 0)) return;
        targetPos = new Vector2(at.x, at.y) / 1000;
        UpdateDirection((Direction)at.directionState);
        // The spawn animation is played by SpawnAt.
        if (at.animationState != (int)DPGPlayerState.Spawn) mAnimation.UpdatePlayerState((DPGPlayerState)at.animationState);
    }

    /// <summary>
    /// Sends the local player's position to the room, even if they stand still, since this shows the server that the scene is open. Also moves the player back
    /// if the room has rejected their last steps.
    /// </summary>
    /// <param name="passed">Seconds since the last call.</param>
    public void UpdatePosition(float passed)
    {
        if (Player is not { } me || me.IsSpectator()) return;
        ComeBackIfRefused(me, passed);
        var at = Node.WorldPosition;
        me.SetPosition(new Acs.Position
        {
            x = Thousandths.From(at.X),
            y = Thousandths.From(at.Y),
            animationState = (int)State,
            directionState = (int)playerDirection,
        });
    }

    /// <summary>Moves the local player back if the room has rejected their last steps. Does so only in Floor is Lava.</summary>
    void ComeBackIfRefused(Actor me, float passed)
    {
        if (!mHasNewPosition || !Game.IsFloorIsLava || PartyRoom.PartyStatus != Statuses.DPG_IN_MINIGAME) return;
        if (me.Position() is not { } roomPosition) return;
        mHasNewPosition = false;
        if (mRejectedMoves.Check(new Vector2(roomPosition.x, roomPosition.y) / 1000, Node.WorldPosition, passed) is { } there) Node.WorldPosition = there;
    }

    public void SpawnAt(Vector2 position, bool withAnimation)
    {
        StopPlayerMovement();
        NameOffset = 0;
        SetCanEmote(true);
        PutAt(position);
        UpdatePlayerState(withAnimation ? DPGPlayerState.Spawn : DPGPlayerState.Idle, force: true);
        UpdateDirection(position.X < 0 ? Direction.RIGHT : Direction.LEFT);
        // In Floor is Lava, players steer their figures. In Pass the Bomb, only eliminated players do, while they wait aside.
        IsCarried = Game.IsGoForGold || (IsBombGame && !IsOut);
        UpdateSize();
    }

    /// <summary>Moves the figure to a position at once, without walking, and resets its sort order.</summary>
    public void PutAt(Vector2 position)
    {
        targetPos = Node.WorldPosition = position;
        mAvatar.SetSortOrder(0);
    }

    public void UpdateSize() => mLook.Scale = new(DPGGameManager.GetPlayerCharacterSize() / kDefaultSize);

    /// <summary>Makes the local player's figure solid, unless the game places it: then nothing may push it away. Other figures are never solid.</summary>
    void UpdateCollider() => Node.Get<BoxCollider>()!.Trigger = IsCarried || !mainPlayer;

    /// <summary>Lets the figure grow from nothing to its size.</summary>
    public void PopUp(float after, float time)
    {
        var size = mLook.Scale;
        mLook.Scale = Vector2.Zero;
        mLook.ScaleTo(size.X, size.Y, time).After(after);
    }

    public void StopPlayerMovement()
    {
        pMoveDirection = default;
        rb?.Velocity = default;
    }

    /// <summary>Allows or forbids walking for the local player. Eliminated players can always walk around in their waiting area.</summary>
    public void ShowOrHideJoystick(bool shouldShow)
    {
        if (shouldShow || IsOut) ShowJoystick();
        else HideJoystick();
    }

    public void ShowJoystick() => GameManager.GetInstance().SetIgnoreJoystickInput(shouldIgnore: false);

    void HideJoystick()
    {
        GameManager.GetInstance().SetIgnoreJoystickInput(shouldIgnore: true);
        StopPlayerMovement();
    }

    public void UpdatePlayerState(DPGPlayerState state, bool force = false) => mAnimation.UpdatePlayerState(state, force);

    public void UpdateDirection(Direction direction)
    {
        if (direction is not (Direction.LEFT or Direction.RIGHT)) return;
        playerDirection = direction;
        HumanAnim.ScaleX = direction == Direction.RIGHT ? -1 : 1;
    }

    public void ShowOrHideName(bool show)
    {
        if (show) mAvatar.DisplayName();
        else mAvatar.HideName();
    }

    public void SetSortOrder(int order) => mAvatar.SetSortOrder(order);

    /// <summary>Allows or forbids emotes. If they are forbidden, the local player's emote wheel closes.</summary>
    public void SetCanEmote(bool canEmote)
    {
        EmoteController.SetCanEmote(canEmote);
        if (mainPlayer && !canEmote) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    public void ShowEmote(string emoteId) => EmoteController.ShowEmote(emoteId, GameManager.GetSquardColor(Player.PlayerIds()?.SquadId));

    /// <summary>Shows or hides the rings that spread from the figure's feet to draw attention to it.</summary>
    /// <param name="color">By default the colour of the local player's squad.</param>
    public void RippleAnimation(bool animate, Color? color = null)
    {
        Tween.StopAll(mRipple);
        Tween.StopAll(rippleSprite.Node);
        mRipple.Active = animate;
        // Lets the arrow above the local player bounce as well, or stops it.
        mAvatar.DPGSetPlayerIndicatorColor(animate, resetColor: true);
        if (!animate) return;
        mRipple.Scale = new(kRippleScale);
        rippleSprite.Color = color ?? GameManager.GetSquardColor(PartyRoom.MySquadId);
        rippleSprite.FadeTo(0, kRippleTime).With(Ease.OutSine).Loop(times: -1);
        mRipple.ScaleTo(kRippleScale * kRippleGrowth, kRippleScale * kRippleGrowth, kRippleTime).With(Ease.OutSine).Loop(times: -1);
    }

    /// <summary>Lets the figure flicker while its player is disconnected, or has the game in the background.</summary>
    void RedrawConnectionStatus()
    {
        bool isAway = !Player.IsActive() || Player.IsDisconnectedNow();
        bool isFlickering = flickerTween is not null;
        if (isAway == isFlickering) return;
        flickerTween?.Stop();
        flickerTween = isAway ? HumanAnim.FadeTo(kFlickerAlpha, kFlickerTime).Loop(times: -1, LoopKind.Back) : null;
        if (!isAway) HumanAnim.Alpha = 1;
    }
}
