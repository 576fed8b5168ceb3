using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>
/// A player's figure in a lobby. The local player's figure obeys joystick and keys, those of other players follow the room, and bots walk by themselves.
/// </summary>
public sealed class AcsLobbyPlayerController : Component, IPetOwner
{
    const string WalkAnimKey = "walk", IdleAnimKey = "idle", kSpawn = "spawn", kPuff = "spwan_fx", kSteps = "Walk_Yard";
    const float kArrivedDistanceSquared = 0.1f, kFirstUploadDelay = 0.1f, kEmoteTime = 2, kStarGap = 0.28f, kRunSpeed = 9, kFadeOutTime = 0.15f,
        kHalfWidth = 1.2f, kPetSize = 1, kSpawnTime = 0.9f, kPlatePadding = 0.9f, kPlateHeight = 1, kPlateRiseRate = 6,
        kSmallNameScale = 0.8f, kMaxNameHeight = 5, kFlickerAlpha = 0.3f, kFlickerTime = 0.3f;
    const int kNameLength = 12, kDefaultUploadsPerSecond = 10, kMainPlayerSortOrder = 1, kMaxLargeNames = 12;

    /// <summary>Factor from units to the whole numbers in which rooms send positions.</summary>
    internal const int kPositionScale = 1000;

    /// <summary>Buffer for <see cref="GetRiseAboveOthers"/>, which fills it anew in each call.</summary>
    static readonly List<Box> sPlatesInFront = [];

    [Field] Skeleton HumanAnim = null!;
    [Field] Skeleton? mPuff;
    [Field] Label txtPlayerName = null!;
    [Field] Image? mNamePlate;
    [Field] Node? mHead;
    [Field] PlayerLevelWidget? playerLevelWidget;
    [Field] PlayerEmoteController m_playerEmote = null!;
    [Field] AIRandomMovement m_BotMovement = null!;
    [Field] LobbySeatLook? mSeatLook;
    [Field] Template? profilePrefab;
    [Field] bool showHUDInteraction = true;

    InGamePlayerProfile? profile;
    PetController? petController;
    Body? rb;
    Tween? flickerTween;
    Vector2 pMoveDirection, spawnPosition;
    double mSpawnEnd;
    float mNameHeight, mSmoothedRise;

    /// <summary>Area of the name plate in the world.</summary>
    Box mPlate;
    PlayerState pCurrPlayerState;
    bool isInitialised;

    /// <summary>False while the player's connection is interrupted or their game is minimised. The figure then flickers.</summary>
    bool IsActive = true;

    public Stick? joystick { get; set; }
    public Stick? floatingJoystick { get; set; }
    public bool mainPlayer { get; set; }

    /// <summary>True once the match begins and the player is running to the door.</summary>
    public bool RunsOut { get; private set; }
    public bool positionUnknown { get; set; }
    public SubState pSubState { get; set; }
    public Vector2 targetPos { get; set; }
    public string PlayerId { get; set; } = "";

    /// <summary>Index of the player's seat in the room; -1 for a spectator.</summary>
    public int Seat { get; set; }
    public Direction playerDirection { get; private set; } = Direction.LEFT;
    public bool m_canEmote { get; set; } = true;
    public bool m_disableEmoteWhenHiding { get; set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static float Speed => Game.PlayerWalkSpeed(isGhost: false, IsDevil: false, petSpeedPower: false);

    /// <summary>The player's actor. Looked up each time, since a full state replaces all actors.</summary>
    public Actor? Player => Room.GetActorPlayer(PlayerId) ?? Room.GetSpectatorActorPlayer(PlayerId);

    /// <summary>The player in a classic room, which has no actors; else null.</summary>
    public Player? ClassicPlayer { get; set; }

    bool IPetOwner.IsMe => mainPlayer;
    string? IPetOwner.PetId => IsSpectator ? null : EquippedPet;
    bool IPetOwner.Lives => true;
    bool IPetOwner.ShowsPet => true;
    bool IPetOwner.IsPetDoingTask => false;

    // While the connection is interrupted, the pet flickers together with the figure.
    bool IPetOwner.IsLeaving => !IsActive;

    string? EquippedPet => ClassicPlayer?.Avatar?.Pet ?? Player.Avatar()?.Pet;
    bool IsBot => ClassicPlayer?.IsBot ?? Player.IsBot();
    bool IsSpectator => ClassicPlayer?.IsSpectator ?? Player.IsSpectator();

    protected override void OnFirstFrame()
    {
        rb = Node.Get<Body>();
        mNameHeight = txtPlayerName.Node.Position.Y;
        DisplayName();
        if (IsSpectator) AvatarManager.Instance.SetSpectatorSkin(HumanAnim);
        else UpdateHero();
        // The local player can walk through the others.
        if (Node.Get<BoxCollider>() is { } box) box.Trigger = !mainPlayer;
        if (mainPlayer) HumanAnim.SortOrder = kMainPlayerSortOrder;
        m_BotMovement.Enabled = IsBot;
        petController = PetController.AddPet(this, kPetSize);
        isInitialised = true;
        if (mainPlayer && !IsSpectator && ClassicPlayer is null) Run(UploadPosition(Room.GeneralSettings()?.refreshRate ?? 0));
    }

    protected override void OnDisabled()
    {
        if (mainPlayer && pCurrPlayerState == PlayerState.Walk) PlayPlayerWalkSounds(PlayerState.Idle);
    }

    protected override void OnDestroyed()
    {
        flickerTween?.Stop();
        if (profile.IsAlive()) profile.Node.Destroy();
    }

    protected override void OnPaused(bool paused)
    {
        if (mainPlayer && ClassicPlayer is null) Player.SetActive(!paused);
    }

    protected override void OnFrame()
    {
        if (RunsOut) return;
        if (mainPlayer) ReadInput();
        else if (!IsBot) FollowRoom();
    }

    protected override void OnStep()
    {
        if (rb == null || RunsOut || IsBot) return;
        if (mainPlayer) rb.Velocity = pMoveDirection * Speed;
        else rb.Velocity = Following.Walk(ToTarget()) * Speed;
    }

    void ReadInput()
    {
        var stick = Game.ProfileManager.isFixedJoystick ? joystick : floatingJoystick;
        pMoveDirection = Game.intialLobbyOnBoardingDone ? GameKeys.Way(stick).AtMostOne() : default;
        if (pMoveDirection.X != 0) Face(pMoveDirection.X > 0 ? Direction.RIGHT : Direction.LEFT);
        UpdatePlayerState(pMoveDirection == default ? PlayerState.Idle : PlayerState.Walk);
    }

    void FollowRoom()
    {
        RedrawConnectionStatus();
        ApproachTarget();
        ReadNextTarget();
    }

    /// <summary>Plays the animation for the way to the target, while <see cref="OnStep"/> moves the figure. If the way is too long, jumps there.</summary>
    void ApproachTarget()
    {
        var way = ToTarget();
        bool isTooFar = Following.IsTooFar(way);
        if (isTooFar) Node.WorldPosition = targetPos;
        bool isWalking = !isTooFar && way.LengthSquared() > kArrivedDistanceSquared;
        UpdatePlayerState(isWalking ? PlayerState.Walk : PlayerState.Idle);
    }

    /// <summary>Reads from the room where the player is. The figure walks there from the next frame on.</summary>
    void ReadNextTarget()
    {
        // A player who hasn't sent a position yet is at (0, 0).
        if (Player.Position() is not { } at || (at.x, at.y) == (0, 0)) return;
        targetPos = new Vector2(at.x, at.y) / kPositionScale;
        if (positionUnknown) Node.WorldPosition = targetPos;
        positionUnknown = false;
        Face(at.directionState == 1 ? Direction.RIGHT : Direction.LEFT);
    }

    Vector2 ToTarget() => targetPos - Node.WorldPosition;

    /// <summary>Puts the player at a position, facing the middle of the room.</summary>
    public void SpawnAt(Vector2 position, bool withAnimation)
    {
        spawnPosition = targetPos = Node.WorldPosition = position;
        Face(position.X < 0 ? Direction.RIGHT : Direction.LEFT);
        UpdatePlayerState(PlayerState.Idle);
        if (!withAnimation) return;
        mSpawnEnd = Clock.Now + kSpawnTime;
        DropIn();
    }

    void DropIn()
    {
        HumanAnim.Play(track: 0, kSpawn, loop: false);
        HumanAnim.Queue(track: 0, IdleAnimKey, loop: true);
        mPuff?.Play(track: 0, kPuff, loop: false);
    }

    /// <summary>Puts the player back to the last spawn point, and shows whether they are connected.</summary>
    public void Redraw()
    {
        SpawnAt(spawnPosition, withAnimation: false);
        RedrawConnectionStatus();
    }

    /// <summary>Makes the player run out through the door, as the match begins.</summary>
    /// <param name="exitTime">Seconds until the player reaches the door.</param>
    public void RunOut(Vector2 door, float exitTime)
    {
        if (RunsOut) return;
        RunsOut = true;
        m_BotMovement.Enabled = false;
        m_playerEmote.HideEmote();
        if (rb != null) rb.Velocity = default;
        var way = door - Node.WorldPosition;
        float runTime = Math.Min(exitTime, way.Length() / kRunSpeed);
        Face(way.X > 0 ? Direction.RIGHT : Direction.LEFT);
        UpdatePlayerState(PlayerState.Idle);
        Node.FlyTo(door.X, door.Y, runTime).After(exitTime - runTime).With(Ease.Linear).OnStart(() => HumanAnim.Play(track: 0, "run", loop: true));
        HumanAnim.FadeTo(0, kFadeOutTime).After(Math.Max(0, exitTime - kFadeOutTime));
        // Only the local player's name stays visible, so that they find themselves in the crowd at the door.
        mHead?.Active = mainPlayer;
        if (mainPlayer) Schedule(() => mHead?.Active = false, exitTime);
    }

    /// <summary>Removes the figure with a puff of smoke.</summary>
    public void Vanish()
    {
        if (mPuff != null)
        {
            mPuff.Node.SetParent(Node.Parent, stay: true);
            mPuff.Play(track: 0, kPuff, loop: false);
            mPuff.Node.Destroy(after: 1);
        }
        Node.Destroy();
    }

    public void UpdateHero()
    {
        if (IsSpectator) return;
        var hero = ClassicPlayer?.Hero ?? Player.GetHeroData();
        if (hero != null) SetPlayerCustomization(hero.heroAvatarId, hero.heroSkinId);
    }

    public void SetPlayerCustomization(string heroId, string skinId)
    {
        if (Game.HeroManager?.BuildPlayerHeroWithId(heroId, skinId) is { } hero) Dress(hero).Forget();
        ShowLevel();
    }

    /// <summary>Shows a hero. That resets the animation, so the current one is started again.</summary>
    async Task Dress(IPlayerHero hero)
    {
        await AvatarManager.Instance.ShowHero(hero, HumanAnim, IdleAnimKey, loop: true).For(this);
        if (pCurrPlayerState == PlayerState.Walk) HumanAnim.Play(track: 0, WalkAnimKey, loop: true);
        else if (Clock.Now < mSpawnEnd) DropIn();
    }

    /// <summary>Whether a position in the world is on the figure.</summary>
    public bool Covers(Vector2 place)
    {
        Vector2 fromFeet = place - Node.WorldPosition;
        return MathF.Abs(fromFeet.X) <= kHalfWidth && fromFeet.Y >= 0 && fromFeet.Y <= mHead?.Position.Y;
    }

    /// <summary>Area of the world that figure and name cover.</summary>
    public Box Place
    {
        get
        {
            float feet = Node.WorldPosition.Y;
            float top = mPlate.High.Y;
            return new(mPlate.X, feet, mPlate.Width, top - feet);
        }
    }

    public void ShowPlayerProfileScreen()
    {
        var player = Player is { } actor ? new GamePlayer(actor) : Game.GameData.GetGamePlayerById(PlayerId);
        if (!showHUDInteraction || mainPlayer || player == null) return;
        profile ??= profilePrefab?.Make().Get<InGamePlayerProfile>();
        profile?.InitPlayerProfile(player, mHead ?? Node);
    }

    public void DisplayName()
    {
        string name = ClassicPlayer?.Avatar?.DisplayName ?? Player.Avatar()?.DisplayName ?? "";
        txtPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(name, kNameLength));
        // A player who has just become a spectator still has the figure with the old seat.
        mSeatLook?.Show(IsSpectator ? -1 : Seat, mainPlayer);
        ShowLevel();
    }

    /// <summary>Shows the level of the player's hero. In classic rooms, where heroes are only skins, shows the player's own level.</summary>
    void ShowLevel()
    {
        if (playerLevelWidget == null) return;
        int level = IsSpectator ? 0 : GetLevel();
        playerLevelWidget.Node.Active = level > 0;
        if (ClassicPlayer != null) playerLevelWidget.SetPlayerLevel(level);
        else if (level > 0) playerLevelWidget.SetStarInfo(level);
    }

    int GetLevel()
    {
        if (ClassicPlayer != null) return ClassicLooks.LevelOf(ClassicPlayer);
        var hero = Game.GetHeroConfig(player: null, actor: Player);
        return hero?.Configuration.GetStarLevel(showStarsInDisplay: false).level ?? 0;
    }

    protected override void OnLateFrame() => SetPlayerNamePos();

    void SetPlayerNamePos()
    {
        if (mHead == null) return;
        mHead.FloatAbove(HumanAnim);
        // Tall antennas must not lift the name onto the faces behind.
        mHead.Position = mHead.Position with { Y = MathF.Min(mHead.Position.Y, kMaxNameHeight) };
        float scale = Game.GameObjectData.PlayersDict.Count > kMaxLargeNames ? kSmallNameScale : 1;
        mHead.Scale = new(scale);
        // Left and right edge of the name, measured from the head in its own units.
        var name = txtPlayerName.Bounds;
        float left = (name.X - mHead.WorldPosition.X) / scale;
        float right = left + name.Width / scale;
        if (playerLevelWidget != null) left = PlaceStar(playerLevelWidget.Node, left);
        if (mNamePlate != null) PlacePlate(mNamePlate, mHead.WorldPosition, left, right, scale);
    }

    /// <summary>Puts the star with the level to the left of the name. Returns the left edge of both.</summary>
    float PlaceStar(Node star, float leftOfName)
    {
        star.Position = new(leftOfName - kStarGap, txtPlayerName.Node.Position.Y);
        return star.Active ? leftOfName - kStarGap : leftOfName;
    }

    /// <summary>Makes the plate as wide as the name with its star, and raises plate and name above those of players in front.</summary>
    void PlacePlate(Image plate, Vector2 head, float left, float right, float scale)
    {
        plate.DrawSize = new(right - left + kPlatePadding, kPlateHeight);
        float middle = (left + right) / 2;
        Vector2 middleInWorld = head + new Vector2(middle, mNameHeight) * scale;
        Vector2 size = plate.DrawSize * scale;
        Box unraised = new(middleInWorld.X - size.X / 2, middleInWorld.Y - size.Y / 2, size.X, size.Y);

        float neededRise = GetRiseAboveOthers(unraised);
        mSmoothedRise += (neededRise - mSmoothedRise) * MathF.Min(1, kPlateRiseRate * Clock.Delta);
        // Lowers the name so that no panel covers it, even if the figure jumps or wears a tall hat. This must work at once, so the drop isn't smoothed.
        float drop = Camera.Main is { } camera ? CoversArrows.DropBelowPanels(camera, unraised with { Y = unraised.Y + mSmoothedRise }) : 0;
        float rise = mSmoothedRise - drop;

        mPlate = unraised with { Y = unraised.Y + rise };
        txtPlayerName.Node.Position = txtPlayerName.Node.Position with { Y = mNameHeight + rise / scale };
        plate.Node.Position = new(middle, txtPlayerName.Node.Position.Y);
    }

    /// <summary>
    /// How far a plate must be raised, in world units, to hang above those of players in front, so that all stay readable. The local player counts as being
    /// in front of all others.
    /// </summary>
    float GetRiseAboveOthers(Box plate)
    {
        if (mainPlayer) return 0;
        sPlatesInFront.Clear();
        foreach (var other in Game.GameObjectData.PlayersDict.Values)
            if (IsInFrontOfMe(other)) sPlatesInFront.Add(other.mPlate);
        return StackedNames.FreeAbove(plate, sPlatesInFront) - plate.Y;

        bool IsInFrontOfMe(AcsLobbyPlayerController other)
        {
            if (other == this || !other.IsAlive()) return false;
            if (other.mainPlayer) return true;
            // The player with the lower spawn point is in front. Positions don't count, so the names keep their order while players walk about.
            int order = other.spawnPosition.Y.CompareTo(spawnPosition.Y);
            if (order == 0) order = other.Seat.CompareTo(Seat);
            return order < 0;
        }
    }

    void Face(Direction direction)
    {
        playerDirection = direction;
        HumanAnim.ScaleX = direction == Direction.RIGHT ? -1 : 1;
    }

    public void FlipPlayer(Direction direction) => Face(direction);

    public void SetBotMovement(Vector2 direction)
    {
        if (rb != null) rb.Velocity = direction * Speed;
    }

    public void UpdatePlayerState(PlayerState state)
    {
        if (state == pCurrPlayerState) return;
        pCurrPlayerState = state;
        if (state is PlayerState.Idle) HumanAnim.Play(track: 0, IdleAnimKey, loop: true);
        else if (state is PlayerState.Walk or PlayerState.Run) HumanAnim.Play(track: 0, WalkAnimKey, loop: true);
        if (!mainPlayer) return;
        PlayPlayerWalkSounds(state);
        GameActionManager.PlayerGameActions.OnPlayerStateChanged?.Invoke(state);
    }

    static void PlayPlayerWalkSounds(PlayerState state)
    {
        if (state == PlayerState.Walk) QZ_SoundManager.Instance.PlayPlayerRelatedAudio(Content.Get<Sound>(kSteps), shouldLoop: true);
        else QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }

    public void RedrawConnectionStatus()
    {
        bool? isConnected = ClassicPlayer != null ? !ClassicPlayer.AboutToBeDisconnected : Player?.IsActive();
        if (isConnected is null || isConnected == IsActive) return;
        IsActive = isConnected.Value;
        flickerTween?.Stop();
        flickerTween = null;
        if (IsActive) HumanAnim.Alpha = 1;
        else flickerTween = HumanAnim.FadeTo(kFlickerAlpha, kFlickerTime).Loop(times: -1, LoopKind.Back);
    }

    public void ShowEmote(string emoteId, Color? color = null)
    {
        if (!m_canEmote || m_disableEmoteWhenHiding || emoteId.Length == 0) m_playerEmote.HideEmote();
        else
        {
            m_playerEmote.ShowEmote(emoteId, EmotePumbleType.PUMBLE, kEmoteTime, color ?? mSeatLook?.Color ?? Color.White);
            petController?.PetAnimatioWithEmot(emoteId);
        }
    }

    IEnumerator UploadPosition(int refreshRate)
    {
        yield return Wait.Seconds(kFirstUploadDelay);
        int uploadsPerSecond = refreshRate > 0 ? refreshRate : kDefaultUploadsPerSecond;
        float interval = 1f / uploadsPerSecond;
        while (true)
        {
            if (FetchUpdatedPositionComps() is { Count: > 0 } changed) Game.SFS.UpdateCompsInline(changed);
            yield return Wait.AppSeconds(interval);
        }
    }

    public List<Comp> FetchUpdatedPositionComps()
    {
        if (!isInitialised || RunsOut) return [];
        if (Player is not { } player || !player.IsMe() || player.IsSpectator()) return [];
        var at = new Acs.Position
        {
            x = (int)(Node.WorldPosition.X * kPositionScale),
            y = (int)(Node.WorldPosition.Y * kPositionScale),
            directionState = playerDirection == Direction.RIGHT ? (sbyte)1 : (sbyte)0,
        };
        return player.GetChangedComps(new Comp { Type = Types.POSITION, Id = player.Id, Data = at });
    }
}
