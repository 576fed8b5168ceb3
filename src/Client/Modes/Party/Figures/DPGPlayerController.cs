using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Somebody at the party: I walk with stick and keys, the others glide to where the room has them.</summary>
public sealed class DPGPlayerController : Component, ISteeredFigure
{
    const float kFlicker = 0.3f, kRippleTime = 1, kRipple = 0.75f, kRippleGrows = 1.8f, kSize = 0.75f;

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
    readonly HeldPlace mHeld = new();
    bool mIsTold;

    public string PlayerId { get; set; } = "";

    /// <summary>Mine, steered by my keys.</summary>
    public bool mainPlayer { get; set; }
    public Stick? joystick { get; set; }
    public Stick? floatingJoystick { get; set; }

    /// <summary>Keys and stick count for nothing just now.</summary>
    public bool ignoreJoystickMovement { get; set; } = true;

    /// <summary>The game has placed him: what the room says of his place doesn't count yet.</summary>
    public bool IsCarried
    {
        get;
        set
        {
            field = value;
            BeSolid();
        }
    }

    /// <summary>Somebody else than the keys leads my figure.</summary>
    public Func<Vector2>? Guide { get; set; }
    public Vector2 targetPos { get; set; }
    public Vector2 pMoveDirection { get; private set; }
    public Direction playerDirection { get; private set; } = Direction.LEFT;
    public bool m_canEmote => EmoteController.m_canEmote;
    public DPGPlayerState State => mAnimation.pCurrPlayerState;
    public Actor? Player => PartyRoom.Find(PlayerId) ?? PartyRoom.State.GetSpectatorActorPlayer(PlayerId);
    public bool IsOut => Player.IsEleminated();

    /// <summary>His name stands so far beside his feet.</summary>
    public float NameAside { set => mAvatar.NameAside = value; }

    /// <summary>Above his hat, in the world.</summary>
    public Vector2 Head => Node.WorldPosition + new Vector2(0, HumanAnim.Top * HumanAnim.Node.WorldScale.Y);

    /// <summary>Where his name can be read, in the world.</summary>
    public Box? Name => mAvatar.Name;

    /// <summary>The place of the arrow over me, which the panels' layer draws.</summary>
    public Node? Arrow => mAvatar.Arrow;
    public Color ArrowColor => mAvatar.ArrowColor;

    static GameManager Game => GameManager.GetInstance();
    static bool IsBombGame => PartyRoom.GameId == DPGGameManager.PassTheBombId;

    protected override void OnCreated() => mAnimation.Player = () => Player;

    protected override void OnFirstFrame()
    {
        rb = Node.Get<Body>();
        BeSolid();
        if (Player is not { } player) return;
        if (player.IsSpectator())
        {
            AvatarManager.Instance.SetSpectatorSkin(HumanAnim);
            mAvatar.HideName();
            return;
        }
        mAvatar.Init(player);
        if (player.GetHeroData() is { } hero) AvatarManager.Instance.SetQuorrelsSkin(null, HumanAnim, hero.heroAvatarId, hero.heroSkinId);
        mAnimation.Refresh();
    }

    protected override void OnDestroyed() => flickerTween?.Stop();

    protected override void OnStep()
    {
        if (mainPlayer) AudioController.CheckPlayerBaseFloorAndPlayAudio(State);
        else RedrawConnectionStatus();
        if (rb == null || Game.IsGoForGold)
        {
            rb?.Velocity = default;
            return;
        }
        if (mainPlayer) pMoveDirection = ignoreJoystickMovement && !Player.IsSpectator() ? default : (Guide?.Invoke() ?? ReadKeys()).AtMostOne();
        else
        {
            var way = targetPos - Node.WorldPosition;
            bool leaps = Following.IsTooFar(way) || (IsOut && !IsCarried) || State == DPGPlayerState.DevilPlayGroundAfterShockIn;
            if (leaps) Node.WorldPosition = targetPos;
            pMoveDirection = IsOut ? default : Following.Walk(way);
        }
        rb.Velocity = pMoveDirection * Game.PlayerWalkSpeed(false, false, false);
        if (mainPlayer) ShowSteps();
    }

    void ShowSteps()
    {
        if (pMoveDirection.X != 0) UpdateDirection(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        if (Player.IsSpectator()) return;
        if (pMoveDirection != default) mAnimation.UpdatePlayerState(DPGPlayerState.Walk);
        else if (State is DPGPlayerState.Walk or DPGPlayerState.None) mAnimation.UpdatePlayerState(DPGPlayerState.Idle);
    }

    Vector2 ReadKeys()
    {
        var stick = Game.ProfileManager.isFixedJoystick ? joystick : floatingJoystick;
        return GameKeys.Way(stick);
    }

    /// <summary>Takes over what the room says of somebody else.</summary>
    public void UpdatePlayerPosition()
    {
        mIsTold = true;
        if (mainPlayer || IsCarried || State == DPGPlayerState.Spawn || Player.Position() is not { } at || (at.x, at.y) == (0, 0)) return;
        targetPos = new Vector2(at.x, at.y) / 1000;
        UpdateDirection((Direction)at.directionState);
        if (at.animationState != (int)DPGPlayerState.Spawn) mAnimation.UpdatePlayerState((DPGPlayerState)at.animationState);
    }

    /// <summary>Tells the room where I am, always: so it knows that I am there at all.</summary>
    public void UpdatePosition(float passed)
    {
        if (Player is not { } me || me.IsSpectator()) return;
        ComeBackIfRefused(me, passed);
        var at = Node.WorldPosition;
        me.SetPosition(new Acs.Position { x = (int)(at.X * 1000), y = (int)(at.Y * 1000), animationState = (int)State, directionState = (int)playerDirection });
    }

    void ComeBackIfRefused(Actor me, float passed)
    {
        if (!mIsTold || !Game.IsFloorIsLava || PartyRoom.PartyStatus != Statuses.DPG_IN_MINIGAME || me.Position() is not { } said) return;
        mIsTold = false;
        if (mHeld.Hear(new Vector2(said.x, said.y) / 1000, Node.WorldPosition, passed) is { } there) Node.WorldPosition = there;
    }

    public void SpawnAt(Vector2 position, bool withAnimation)
    {
        StopPlayerMovement();
        NameAside = 0;
        SetCanEmote(true);
        PutAt(position);
        UpdatePlayerState(withAnimation ? DPGPlayerState.Spawn : DPGPlayerState.Idle, true);
        UpdateDirection(position.X < 0 ? Direction.RIGHT : Direction.LEFT);
        IsCarried = Game.IsGoForGold || (IsBombGame && !IsOut);
        Grow();
    }

    /// <summary>Without a step in between, and he does not walk back.</summary>
    public void PutAt(Vector2 position)
    {
        targetPos = Node.WorldPosition = position;
        mAvatar.SetSortOrder(0);
    }

    public void Grow() => mLook.Scale = new(DPGGameManager.GetPlayerCharacterSize() / kSize);

    /// <summary>Who stands where the game wants him is not pushed away by what stands there too.</summary>
    void BeSolid() => Node.Get<BoxCollider>()!.Trigger = IsCarried || !mainPlayer;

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

    /// <summary>Who is out may always walk, there where he landed.</summary>
    public void ShowOrHideJoystick(bool shouldShow)
    {
        if (shouldShow || IsOut) ShowJoystick();
        else HideJoystick();
    }

    public void ShowJoystick() => GameManager.GetInstance().SetIgnoreJoystickInput(false);

    void HideJoystick()
    {
        GameManager.GetInstance().SetIgnoreJoystickInput(true);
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

    /// <summary>Who is busy has no face to spare.</summary>
    public void SetCanEmote(bool canEmote)
    {
        EmoteController.SetCanEmote(canEmote);
        if (mainPlayer && !canEmote) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    public void ShowEmote(string emoteId) => EmoteController.ShowEmote(emoteId, GameManager.GetSquardColor(Player.PlayerIds()?.SquadId));

    /// <summary>Rings spread from my feet, so that I find myself.</summary>
    /// <param name="color">Else that of my squad.</param>
    public void RippleAnimation(bool animate, Color? color = null)
    {
        Tween.StopAll(mRipple);
        Tween.StopAll(rippleSprite.Node);
        mRipple.Active = animate;
        mAvatar.DPGSetPlayerIndicatorColor(animate, true);
        if (!animate) return;
        mRipple.Scale = new(kRipple);
        rippleSprite.Color = color ?? GameManager.GetSquardColor(PartyRoom.MySquadId);
        rippleSprite.FadeTo(0, kRippleTime).With(Ease.OutSine).Loop(-1);
        mRipple.ScaleTo(kRipple * kRippleGrows, kRipple * kRippleGrows, kRippleTime).With(Ease.OutSine).Loop(-1);
    }

    /// <summary>Who looks elsewhere flickers, and so does whose line has broken.</summary>
    void RedrawConnectionStatus()
    {
        bool isFading = !Player.IsActive() || Player.IsActorDisconnected() is { isDisconnected: true };
        if (isFading == (flickerTween is not null)) return;
        flickerTween?.Stop();
        flickerTween = isFading ? HumanAnim.FadeTo(kFlicker, kFlicker).Loop(-1, LoopKind.Back) : null;
        if (!isFading) HumanAnim.Alpha = 1;
    }
}
