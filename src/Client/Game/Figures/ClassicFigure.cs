using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>Somebody in a match of a classic room: I walk with stick and keys, the others glide to where the room has them.</summary>
public abstract class ClassicFigure : Component
{
    const float kEmoteTime = 2, kHalfWidth = 0.6f;

    /// <summary>Whoever stands so little before me is drawn behind me: at a task all take the same place.</summary>
    protected const float kSameSpot = 0.5f;

    /// <summary>Of a figure as large as all are in a match, above its feet.</summary>
    const float kChin = 0.8f, kFace = 0.9f, kHalfFace = 0.45f;
    const string kSheet = "ghost";
    const int kNameLength = 14;

    static readonly Color sprFixedJoystick_Red = Color.Parse("#FF8A98")!.Value, sprFixedJoystick_Green = Color.Parse("#A9F07A")!.Value;

    [Field] protected Skeleton HumanAnim = null!;
    [Field] protected Label txtPlayerName = null!;
    /// <summary>Floats above the hat and carries name and signs.</summary>
    [Field] protected Node mHead = null!;
    /// <summary>What he stands on, in his colour or that of his side.</summary>
    [Field] protected Image? mStand;
    [Field] protected PlayerEmoteController? m_playerEmote;
    [Field] Template? profilePrefab;

    InGamePlayerProfile? profile;
    protected Body? rb;
    Game? mRoom;
    Player? mPlayer;
    Position? mFollowed;
    Tween? flickerTween;
    float mAlpha = 1;

    public string PlayerId { get; set; } = "";

    internal Label NameLabel => txtPlayerName;

    /// <summary>What may hang over his name, and goes up and down with it.</summary>
    internal virtual IReadOnlyList<Node> Signs => [];

    internal Box FaceBox => new(Node.WorldPosition.X - kHalfFace, Node.WorldPosition.Y + kChin, 2 * kHalfFace, kFace);

    /// <summary>It would hide his face or his name.</summary>
    internal bool IsUnder(Box sign) => FaceBox.Overlaps(sign) || txtPlayerName.Bounds.Overlaps(sign);

    /// <summary>I see him, and by his name who he is.</summary>
    internal bool IsKnown => txtPlayerName.Node.IsActive && Node.Get<FadeGroup>() is not { Alpha: 0 };

    /// <summary>Whoever trots behind him, in the modes that have pets.</summary>
    public PetController? petController { get; protected set; }

    /// <summary>Mine, steered by my keys.</summary>
    public bool mainPlayer { get; set; }

    /// <summary>I have caught him in this match.</summary>
    public bool WasCapturedOnce { get; protected set; }

    /// <summary>The next place that the room names is taken at once.</summary>
    public bool positionUnknown { get; set; }
    public Stick? joystick { get; set; }
    public Stick? floatingJoystick { get; set; }
    public Vector2 targetPos { get; set; }
    public Vector2 pMoveDirection { get; protected set; }
    public Direction playerDirection { get; private set; } = Direction.LEFT;
    public bool m_canEmote { get; set; } = true;

    /// <summary>He stands behind something, and a face over his head would betray him.</summary>
    protected bool m_disableEmoteWhenHiding { get; set; }

    /// <summary>Somebody else than the keys leads my figure.</summary>
    public Func<Vector2>? Guide { get; set; }

    /// <summary>Looked up anew when a full state has replaced the room with all its players.</summary>
    public Player? Player
    {
        get
        {
            if (Game.GameData.Game is { } room && room != mRoom) (mRoom, mPlayer) = (room, room.FindPlayer(PlayerId) ?? mPlayer);
            return mPlayer;
        }
    }

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>Units a second.</summary>
    protected virtual float Speed => Game.PlayerWalkSpeed(false, Player is { IsDevil: true }, false);

    /// <summary>Keys and stick count for nothing just now.</summary>
    protected virtual bool IsHeld => false;

    /// <summary>Something else than his feet moves him, and the room knows better where he is.</summary>
    public virtual bool IsCarried => false;

    /// <summary>What the room is told of what he does, for the others' screens.</summary>
    protected virtual int RoomState => 0;
    public virtual string? VentId => null;
    protected virtual string? HiddenAtId => null;

    protected override void OnFirstFrame()
    {
        rb = Node.Get<Body>();
        if (mainPlayer) UpdateJoystick();
        if (mainPlayer) HumanAnim.SortBelow = kSameSpot;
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

    /// <summary>A finger finds its stick only while it may walk with it.</summary>
    protected virtual bool LetsSteer => true;

    /// <summary>What others see first; the pet goes along.</summary>
    public string CurrentPlayerLayer
    {
        get => Node.Layer;
        set => Layering.ChangeLayersRecursively(Node, value);
    }

    protected override void OnFrame()
    {
        if (!mainPlayer)
        {
            if (mFollowed is null) UpdatePlayerPosition();
            if (Following.IsTooFar(targetPos - Node.WorldPosition)) Node.WorldPosition = targetPos;
            return;
        }
        bool isFixed = Game.ProfileManager.isFixedJoystick;
        ShowOrHideJoystick(LetsSteer && isFixed, LetsSteer && !isFixed);
    }

    protected override void OnStep()
    {
        if (mainPlayer) pMoveDirection = IsHeld ? default : (Guide?.Invoke() ?? ReadKeys()).AtMostOne();
        else pMoveDirection = Following.Walk(targetPos - Node.WorldPosition);
        if (rb == null && !mainPlayer) Node.WorldPosition = targetPos;
        UpdatePlayerMoveDirection(pMoveDirection);
    }

    void UpdatePlayerMoveDirection(Vector2 v2MoveDirection) => rb?.Velocity = v2MoveDirection * Speed;

    void ShowOrHideJoystick(bool shouldShowFixed, bool showFloatingJoystick)
    {
        joystick?.Node.Active = shouldShowFixed;
        floatingJoystick?.Node.Active = showFloatingJoystick;
    }

    /// <summary>A finger sees on whose side it plays.</summary>
    void UpdateJoystick()
    {
        if (!MatchTraits.Current.HasSides) return;
        var color = Player is { IsDevil: true } ? sprFixedJoystick_Red : sprFixedJoystick_Green;
        joystick?.Color = color with { A = joystick.Alpha };
        floatingJoystick?.Color = color with { A = floatingJoystick.Alpha };
    }

    /// <summary>Ghosts are seen through; who only watches wears a sheet.</summary>
    protected void SetSkinForGhostOrSpectator()
    {
        if (Player is { IsSpectator: true }) SetSpectatorSkin();
        else HumanAnim.Alpha = mAlpha = GhostAlpha;
    }

    /// <summary>How much is left to see of him when he is out.</summary>
    protected virtual float GhostAlpha => 0.6f;

    void SetSpectatorSkin() => HumanAnim.Skin = kSheet;

    /// <summary>Whoever held one has to push anew.</summary>
    public void ResetJoysticks()
    {
        joystick?.Center();
        floatingJoystick?.Center();
    }

    protected override void OnLateFrame() => SetPlayerNamePos();

    void SetPlayerNamePos() => mHead.FloatAbove(HumanAnim);

    /// <summary>Tells the room where I am; it hears only of what is new. Its lobby is another place, in which I have not arrived yet.</summary>
    public void UpdatePosition()
    {
        if (!MatchLine.GoesOn || Player is not { } me) return;
        var at = Node.WorldPosition;
        Game.SFS.Move(new Position(at.X, at.Y, VentId, HiddenAtId, playerDirection, RoomState), me.Position);
    }

    /// <summary>Goes on to where the room has him, if that is news.</summary>
    public void UpdatePlayerPosition()
    {
        if (mainPlayer || Player?.Position is not { } at || ReferenceEquals(at, mFollowed)) return;
        mFollowed = at;
        UpdatePlayerPosition(at);
    }

    /// <summary>Takes over what the room says of somebody else.</summary>
    public virtual void UpdatePlayerPosition(Position at)
    {
        targetPos = new(at.GetPosX(), at.GetPosY());
        if (positionUnknown) Node.WorldPosition = targetPos;
        positionUnknown = false;
        Face(at.GetDirection());
    }

    public virtual void SpawnAt(Vector2 position, bool withAnimation)
    {
        targetPos = Node.WorldPosition = position;
        StopPlayerMovement();
        Face(position.X < 0 ? Direction.RIGHT : Direction.LEFT);
    }

    /// <summary>The room holds him there.</summary>
    public virtual void PutBack(Vector2 there) => SpawnAt(there, false);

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
        if (Player is { IsSpectator: false, Hero: { } hero }) AvatarManager.Instance.SetQuorrelsSkin(null, HumanAnim, hero.heroAvatarId, hero.heroSkinId);
    }

    public virtual void DisplayName()
    {
        txtPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(Player?.Avatar?.DisplayName ?? "", kNameLength));
        if (mStand != null) mStand.Color = StandColor;
    }

    protected virtual Color StandColor => ColorOf(Player);

    public static Color ColorOf(Player? player) => Game.GetColor(player?.Avatar?.Color ?? 0);

    public void RedrawConnectionStatus() => flickerTween = HumanAnim.ShowLine(Player, flickerTween, mAlpha);

    public void ShowEmote(string emoteId, EmotePumbleType type = EmotePumbleType.PUMBLE)
    {
        if (!m_canEmote || m_disableEmoteWhenHiding || emoteId.Length == 0) m_playerEmote?.HideEmote();
        else
        {
            m_playerEmote?.ShowEmote(emoteId, type, kEmoteTime, ColorOf(Player));
            petController?.PetAnimatioWithEmot(emoteId);
        }
    }

    /// <summary>That place of the map is on his figure, and I see him there.</summary>
    public virtual bool Covers(Vector2 place) =>
        Node.IsActive && place - Node.WorldPosition is var at && MathF.Abs(at.X) <= kHalfWidth && at.Y >= 0 && at.Y <= mHead.Position.Y;

    /// <summary>Who he is, and the way to become his friend or to report him.</summary>
    public void ShowPlayerProfileScreen()
    {
        if (mainPlayer || Player is not { } player) return;
        profile ??= profilePrefab?.Make().Get<InGamePlayerProfile>();
        profile?.InitPlayerProfile(player, mHead);
    }

    internal Vector2 ReadKeys()
    {
        var stick = Game.ProfileManager.isFixedJoystick ? joystick : floatingJoystick;
        return GameKeys.Way(stick);
    }
}
