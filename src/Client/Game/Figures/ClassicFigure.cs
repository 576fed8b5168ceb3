using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for a player's figure in a match of a classic room. The local player steers their own figure; all others follow the room.</summary>
public abstract class ClassicFigure : Component
{
    const float kEmoteTime = 2, kHalfWidth = 0.6f;

    /// <summary>Units by which the local player's figure is drawn further to the front, since all who do the same task stand at the same place.</summary>
    protected const float kSameSpotSortDistance = 0.5f;

    /// <summary>Height of the chin above the feet, height of the face, and half its width, in units.</summary>
    const float kChinHeight = 0.8f, kFaceHeight = 0.9f, kHalfFaceWidth = 0.45f;
    const string kSpectatorSkin = "ghost";
    const int kNameLength = 14;

    static readonly Color sprFixedJoystick_Red = Color.Parse("#FF8A98")!.Value, sprFixedJoystick_Green = Color.Parse("#A9F07A")!.Value;

    [Field] protected Skeleton HumanAnim = null!;
    [Field] protected Label txtPlayerName = null!;
    /// <summary>Node above the hat, with the name and the signs.</summary>
    [Field] protected Node mHead = null!;
    /// <summary>Disc under the feet, in the colour of the player or of their side.</summary>
    [Field] protected Image? mStand;
    [Field] protected PlayerEmoteController? m_playerEmote;
    [Field] Template? profilePrefab;

    InGamePlayerProfile? profile;
    protected Body? rb;
    Game? mRoom;
    Player? mPlayer;
    Position? mLastPosition;
    Tween? flickerTween;
    float mAlpha = 1;

    public string PlayerId { get; set; } = "";

    internal Label NameLabel => txtPlayerName;

    /// <summary>Nodes that may be shown above the name. They move up and down with it.</summary>
    internal virtual IReadOnlyList<Node> Signs => [];

    internal Box FaceBox => new(Node.WorldPosition.X - kHalfFaceWidth, Node.WorldPosition.Y + kChinHeight, 2 * kHalfFaceWidth, kFaceHeight);

    /// <summary>Whether a sign in this area would cover the figure's face or name.</summary>
    internal bool IsCoveredBy(Box sign) => FaceBox.Overlaps(sign) || txtPlayerName.Bounds.Overlaps(sign);

    /// <summary>True if the local player can see the figure with its name.</summary>
    internal bool IsNameVisible => txtPlayerName.Node.IsActive && Node.Get<FadeGroup>() is not { Alpha: 0 };

    /// <summary>The player's pet; null in modes without pets.</summary>
    public PetController? petController { get; protected set; }

    /// <summary>True for the local player's own figure.</summary>
    public bool mainPlayer { get; set; }

    /// <summary>True if the local player has captured this player in the current match.</summary>
    public bool WasCapturedOnce { get; protected set; }

    /// <summary>True if the figure must jump to the next position that the room sends, and not walk there.</summary>
    public bool positionUnknown { get; set; }
    public Stick? joystick { get; set; }
    public Stick? floatingJoystick { get; set; }
    public Vector2 targetPos { get; set; }
    public Vector2 pMoveDirection { get; protected set; }
    public Direction playerDirection { get; private set; } = Direction.LEFT;
    public bool m_canEmote { get; set; } = true;

    /// <summary>True while something covers the figure, so that an emote would give it away.</summary>
    protected bool m_disableEmoteWhenHiding { get; set; }

    /// <summary>Returns the direction in which the local player's figure walks. Null if joystick and keys alone decide.</summary>
    public Func<Vector2>? Guide { get; set; }

    /// <summary>The player in the room's data. Looked up again after a full state, which replaces the room and its players.</summary>
    public Player? Player
    {
        get
        {
            if (Game.GameData.Game is { } room && room != mRoom)
            {
                mRoom = room;
                mPlayer = room.FindPlayer(PlayerId) ?? mPlayer;
            }
            return mPlayer;
        }
    }

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>Walking speed in units per second.</summary>
    protected virtual float Speed => Game.PlayerWalkSpeed(isGhost: false, IsDevil: Player is { IsDevil: true }, petSpeedPower: false);

    /// <summary>True while the local player's figure has to stand still.</summary>
    protected virtual bool IsHeld => false;

    /// <summary>True while the round moves the figure. Its position isn't sent to the room then.</summary>
    public virtual bool IsCarried => false;

    /// <summary>State of the figure that the room passes on to the other players, as the number of a PlayerState.</summary>
    protected virtual int RoomState => (int)PlayerState.None;
    public virtual string? VentId => null;
    protected virtual string? HiddenAtId => null;

    protected override void OnFirstFrame()
    {
        rb = Node.Get<Body>();
        if (mainPlayer) UpdateJoystick();
        if (mainPlayer) HumanAnim.SortBelow = kSameSpotSortDistance;
        if (mainPlayer && QZ_MiniTasksManager.mInstance is { } host) host.Covered += OnCovered;
        UpdateHero();
        DisplayName();
    }

    protected override void OnDestroyed()
    {
        flickerTween?.Stop();
        if (QZ_MiniTasksManager.mInstance is { } host) host.Covered -= OnCovered;
    }

    void OnCovered(bool isCovered)
    {
        if (isCovered) MiniGameStarted();
        else MiniGameClosed();
    }

    static void MiniGameStarted() => Game.HoldMe(QZ_MiniTasksManager.mInstance!);

    static void MiniGameClosed() => Game.ReleaseMe(QZ_MiniTasksManager.mInstance!);

    /// <summary>True while the joystick is shown.</summary>
    protected virtual bool LetsSteer => true;

    /// <summary>Layer of the figure with all its parts. The pet is on the same layer.</summary>
    public string CurrentPlayerLayer
    {
        get => Node.Layer;
        set => Layering.ChangeLayersRecursively(Node, value);
    }

    protected override void OnFrame()
    {
        if (!mainPlayer)
        {
            // Later positions are applied when the room sends them.
            if (mLastPosition is null) UpdatePlayerPosition();
            if (Following.IsTooFar(targetPos - Node.WorldPosition)) Node.WorldPosition = targetPos;
            return;
        }
        bool isFixed = Game.ProfileManager.isFixedJoystick;
        ShowOrHideJoystick(LetsSteer && isFixed, LetsSteer && !isFixed);
    }

    protected override void OnStep()
    {
        if (!mainPlayer) pMoveDirection = Following.Walk(targetPos - Node.WorldPosition);
        else if (IsHeld) pMoveDirection = default;
        else
        {
            Vector2 direction = Guide?.Invoke() ?? ReadControls();
            pMoveDirection = direction.AtMostOne();
        }
        // A figure without a body can't walk to its position.
        if (rb == null && !mainPlayer) Node.WorldPosition = targetPos;
        UpdatePlayerMoveDirection(pMoveDirection);
    }

    void UpdatePlayerMoveDirection(Vector2 v2MoveDirection) => rb?.Velocity = v2MoveDirection * Speed;

    void ShowOrHideJoystick(bool shouldShowFixed, bool showFloatingJoystick)
    {
        joystick?.Node.Active = shouldShowFixed;
        floatingJoystick?.Node.Active = showFloatingJoystick;
    }

    /// <summary>Colours the joysticks by the player's side, if the mode has sides.</summary>
    void UpdateJoystick()
    {
        if (!MatchTraits.Current.HasSides) return;
        var color = Player is { IsDevil: true } ? sprFixedJoystick_Red : sprFixedJoystick_Green;
        joystick?.Color = color with { A = joystick.Alpha };
        floatingJoystick?.Color = color with { A = floatingJoystick.Alpha };
    }

    /// <summary>Makes a ghost transparent, and dresses a spectator as a ghost.</summary>
    protected void SetSkinForGhostOrSpectator()
    {
        if (Player is { IsSpectator: true }) SetSpectatorSkin();
        else HumanAnim.Alpha = mAlpha = GhostAlpha;
    }

    /// <summary>Opacity of the figure once its player is eliminated.</summary>
    protected virtual float GhostAlpha => 0.6f;

    void SetSpectatorSkin() => HumanAnim.Skin = kSpectatorSkin;

    /// <summary>Centres the joysticks. A finger that still holds one must push it again.</summary>
    public void ResetJoysticks()
    {
        joystick?.Center();
        floatingJoystick?.Center();
    }

    protected override void OnLateFrame() => SetPlayerNamePos();

    void SetPlayerNamePos() => mHead.FloatAbove(HumanAnim);

    /// <summary>Sends the figure's position to the room if it has changed. Only during the match, since the room's lobby is another place.</summary>
    public void UpdatePosition()
    {
        if (!MatchLine.IsPlaying || Player is not { } me) return;
        var at = Node.WorldPosition;
        Game.SFS.Move(new Position(at.X, at.Y, VentId, HiddenAtId, playerDirection, RoomState), lastServerPosition: me.Position);
    }

    /// <summary>Applies another player's latest position in the room's data, if it is new.</summary>
    public void UpdatePlayerPosition()
    {
        if (mainPlayer || Player?.Position is not { } at || ReferenceEquals(at, mLastPosition)) return;
        mLastPosition = at;
        UpdatePlayerPosition(at);
    }

    /// <summary>Applies a position that the room has sent for another player.</summary>
    public virtual void UpdatePlayerPosition(Position at)
    {
        targetPos = new(at.GetPosX(), at.GetPosY());
        if (positionUnknown) Node.WorldPosition = targetPos;
        positionUnknown = false;
        Face(at.GetDirection());
    }

    /// <summary>Puts the figure at a position. Unless a round says otherwise, the figure faces the middle (x = 0).</summary>
    public virtual void SpawnAt(Vector2 position, bool withAnimation)
    {
        targetPos = Node.WorldPosition = position;
        StopPlayerMovement();
        Face(position.X < 0 ? Direction.RIGHT : Direction.LEFT);
    }

    /// <summary>Moves the figure to a position without an animation, for example after the room has rejected the player's moves.</summary>
    public virtual void PutBack(Vector2 there) => SpawnAt(there, withAnimation: false);

    public virtual void StopPlayerMovement()
    {
        pMoveDirection = default;
        if (rb != null) rb.Velocity = default;
    }

    public void Face(Direction direction)
    {
        if (direction is not (Direction.LEFT or Direction.RIGHT)) return;
        playerDirection = direction;
        HumanAnim.ScaleX = direction == Direction.RIGHT ? -1 : 1;
    }

    public virtual void UpdateHero()
    {
        if (Player is { IsSpectator: false, Hero: { } hero })
            AvatarManager.Instance.SetQuorrelsSkin(screenFigure: null, HumanAnim, hero.heroAvatarId, hero.heroSkinId);
    }

    public virtual void DisplayName()
    {
        txtPlayerName.Text = ClassicLooks.NameOf(Player, kNameLength);
        if (mStand != null) mStand.Color = StandColor;
    }

    protected virtual Color StandColor => ColorOf(Player);

    public static Color ColorOf(Player? player) => Game.GetColor(player?.Avatar?.Color ?? 0);

    public void RedrawConnectionStatus() => flickerTween = HumanAnim.ShowConnection(Player, flickerTween, mAlpha);

    public void ShowEmote(string emoteId, EmotePumbleType type = EmotePumbleType.PUMBLE)
    {
        if (!m_canEmote || m_disableEmoteWhenHiding || emoteId.Length == 0) m_playerEmote?.HideEmote();
        else
        {
            m_playerEmote?.ShowEmote(emoteId, type, kEmoteTime, ColorOf(Player));
            petController?.PetAnimatioWithEmot(emoteId);
        }
    }

    /// <summary>Whether the position is on the figure, and the figure can be seen there.</summary>
    public virtual bool Covers(Vector2 place)
    {
        Vector2 fromFeet = place - Node.WorldPosition;
        bool isOnFigure = MathF.Abs(fromFeet.X) <= kHalfWidth && fromFeet.Y >= 0 && fromFeet.Y <= mHead.Position.Y;
        return Node.IsActive && isOnFigure;
    }

    /// <summary>Opens a card above another player's figure, with buttons for the player's profile and for a report.</summary>
    public void ShowPlayerProfileScreen()
    {
        if (mainPlayer || Player is not { } player) return;
        profile ??= profilePrefab?.Make().Get<InGamePlayerProfile>();
        profile?.InitPlayerProfile(player, mHead);
    }

    internal Vector2 ReadControls()
    {
        var stick = Game.ProfileManager.isFixedJoystick ? joystick : floatingJoystick;
        return GameKeys.Way(stick);
    }
}
