using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The tug of war. The rope with all players moves as the room says, and the losers fall.</summary>
public sealed class TOWRopeScript : SquidRound
{
    const string kLeft = Player.RED_TEAM, kRight = Player.GREEN_TEAM;
    const float kFollowSpeed = 5, kRopeHeight = 0.42f, kMinRopeLength = 8, kLengthPerPlayer = 0.625f, kSpareLength = 2, kHalfKnotWidth = 0.3f;
    const float kFallDistance = 7, kMinMovement = 0.02f, fUpdateRopeIn = 0.4f;
    const float kPanTime = 2, kPanPerPlayer = 0.455f;
    const float kWalkTime = 1.5f, kForwardDistance = 1, kEdgeDistance = 1, kWipeOutInterval = 0.1f;

    /// <summary>Distance and duration of the last pull, which both grow with the number of players.</summary>
    const float kMinPullDistance = 6, kPullDistancePerPlayer = 0.61f, kMinPullTime = 1, kPullTimePerPlayer = 0.2f, kMaxPullTime = 3;
    const int kMinPlayersToPan = 13;

    [Field] Node mRope = null!, sprLeftFlag = null!, sprRightFlag = null!;
    [Field] TOWIngameManagerScript mButtons = null!;
    [Field] TOWArrowScript mArrow = null!;
    [Field] Sprite mRopeArt = null!;
    [Field] Sound mFallClip = null!, mKillSound = null!;

    /// <summary>Figures that no longer move with the rope: the winners from the last pull on, and each loser who falls.</summary>
    readonly HashSet<SRPlayerController> mLetGo = [];
    readonly List<Image> mRopes = [];
    Vector2 ropeDefaultPosition;
    float previousRopeAt, ropeDiff, mNextUpdate;
    /// <summary>The team that has won: 1 is the left one, 2 the right one, and 0 means that the round isn't decided.</summary>
    int iWonTeamId;
    int iTotalPlrFallDown;
    Routine? mWipeOut;

    bool HasLeftWon => iWonTeamId == 1;
    string WinnerTeam => HasLeftWon ? kLeft : kRight;
    /// <summary>The figures on the rope, which are all except ghosts and spectators.</summary>
    static IEnumerable<SRPlayerController> Pullers => Figures.Where(figure => !figure.isGhost);
    IEnumerable<SRPlayerController> Winners => Pullers.Where(figure => figure.Player?.Team == WinnerTeam);

    /// <summary>Distance that the rope has moved from its start; negative to the left.</summary>
    float Moved => mRope.WorldPosition.X - ropeDefaultPosition.X;

    protected override void OnFirstFrame()
    {
        ropeDefaultPosition = mRope.WorldPosition;
        sprLeftFlag.Active = sprRightFlag.Active = false;
        foreach (int side in new[] { -1, 1 })
        {
            var half = new Node("Half", mRope) { Position = new(side * kHalfKnotWidth, 0), Z = 0.1f }.Add<Image>();
            half.Sprite = mRopeArt;
            half.Type = ImageType.Tiled;
            half.SortLayer = "Characters";
            mRopes.Add(half);
        }
    }

    protected override void OnFrame()
    {
        if (Room is not { } room) return;
        // Positive if the left team is ahead.
        float ropeAt = room.SquidGameData?.tugOfWarRopeAt ?? 0;
        if (iWonTeamId == 0) FollowRoom(ropeAt);
        UpdateRopeWidth();
        CarryAll();
        if (room.GameStatus != GameStatus.IN_PROGRESS) return;
        mNextUpdate -= Clock.Delta;
        if (mNextUpdate <= 0) UpdateRopeWeight(ropeAt);
        float lead = Me?.Team == kRight ? -ropeAt : ropeAt;
        mButtons.Play(room, Plays, lead);
        // The buttons freeze for both teams at the same time.
        if (mButtons.IsFrozen) UpdateBothTeamHoldAnim();
        else UpdatePlayerAnim();
    }

    /// <summary>Moves the rope smoothly towards the position that the room has sent, which is positive to the left.</summary>
    void FollowRoom(float ropeAt)
    {
        float here = mRope.WorldPosition.X;
        float there = ropeDefaultPosition.X - ropeAt;
        float share = MathF.Min(1, kFollowSpeed * Clock.Delta);
        mRope.WorldPosition = ropeDefaultPosition with { X = here + (there - here) * share };
    }

    /// <summary>Measures how far the rope has moved since the last call, and shows it with the needle.</summary>
    void UpdateRopeWeight(float tugOfWarRopeAt)
    {
        ropeDiff = tugOfWarRopeAt - previousRopeAt;
        previousRopeAt = tugOfWarRopeAt;
        mNextUpdate = fUpdateRopeIn;
        mArrow.StartArrowTween(ropeDiff, fUpdateRopeIn);
    }

    void UpdatePlayerAnim()
    {
        bool isStill = MathF.Abs(ropeDiff) < kMinMovement;
        bool isLeftGaining = ropeDiff > 0;
        foreach (var figure in Pullers)
        {
            bool isOnLeft = figure.Player?.Team == kLeft;
            bool isGaining = isOnLeft == isLeftGaining;
            var effort = isGaining ? PlayerState.Pull : PlayerState.Hold;
            figure.UpdatePlayerState(isStill ? PlayerState.Idle : effort);
        }
    }

    static void UpdateBothTeamHoldAnim()
    {
        foreach (var figure in Pullers) figure.UpdatePlayerState(PlayerState.Hold);
    }

    void UpdateRopeWidth()
    {
        float width = MathF.Max(kMinRopeLength, Figures.Count() * kLengthPerPlayer + kSpareLength);
        foreach (var half in mRopes)
        {
            half.DrawSize = new(width, kRopeHeight);
            float side = half.Node.Position.X < 0 ? -1 : 1;
            half.Node.Position = new(side * (kHalfKnotWidth + width / 2), 0);
        }
    }

    void CarryAll()
    {
        foreach (var figure in Figures)
        {
            if (figure.isGhost || mLetGo.Contains(figure)) continue;
            figure.targetPos = figure.v3SpawnPos + new Vector2(Moved, 0);
            figure.Node.WorldPosition = figure.targetPos;
        }
    }

    public override bool LetsEmote => false;
    public override bool IsCrowded => true;
    public override bool CarriesPeople => true;
    public override bool EndsForAllAtOnce => true;
    public override Color CountDownColor => Color.White;
    public override string IdleClip(bool isOut) => SquidClips.TWIdleAnimKey;

    // The figures move with the rope, whatever positions the room sends.
    public override Vector2? PositionFor(SRPlayerController figure, Vector2 roomPosition) => null;

    public override void PlayForMe() => mButtons.TapCorrect();

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        base.ListenToEvents(name, gameEvent);
        if (gameEvent is PlayerKilledEvent killed) TOWPlayerKilledEvent(killed);
    }

    void TOWPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { } victim) return;
        // In a draw, the room names each player as their own killer.
        if (killed.VictimId == killed.KillerId)
        {
            mWipeOut ??= Run(WipeOutDeathAnim());
            return;
        }
        victim.Die(spawnDeadBody: false);
        if (victim.mainPlayer) Eliminations.OnMyPlayerDeath(ScreenId.TOWKilledOverlayId, time: 3.7f);
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    /// <summary>Shows how all players are eliminated, one after the other, when the round ends in a draw.</summary>
    IEnumerator WipeOutDeathAnim()
    {
        yield return Wait.Seconds(kWipeOutInterval);
        foreach (var figure in Pullers.ToList())
        {
            if (!figure.IsAlive()) continue;
            QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
            figure.Die(spawnDeadBody: true);
            if (figure.mainPlayer) Eliminations.OnMyPlayerDeath(overlay: null, time: 0, LostReason.Timeout);
            else Eliminations.OnOtherPlayerDeath(figure);
            yield return Wait.Seconds(kWipeOutInterval);
        }
        mRope.Active = false;
    }

    /// <summary>Shows the player's end of a long rope before the pulling begins, since the screen is too narrow for all of it.</summary>
    static void CameraPan()
    {
        if (!Plays || Figures.Count() < kMinPlayersToPan || SRUIManager.Instance is not { } stage) return;
        float distance = kPanPerPlayer * Room!.Players.Count(player => player.IsAlive);
        float aside = Me?.Team == kLeft ? -distance : distance;
        stage.Pan(aside, kPanTime, delay: kPanTime).OnEnd(() => stage.Pan(aside: 0, kPanTime));
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status == GameStatus.READY_TO_GO) CameraPan();
        if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END) mButtons.HideButtons();
        if (status != GameStatus.IN_PROGRESS_CUTSCENE || iWonTeamId != 0) return;
        var winner = Room?.FindPlayer(Room.Winners?.FirstOrDefault());
        iWonTeamId = winner?.Team switch
        {
            kLeft => 1,
            kRight => 2,
            _ => 0,
        };
        if (iWonTeamId != 0) Run(FastPullByWinner());
    }

    /// <summary>Plays the last pull, which drags the losers over the edge while the winners stay where they are.</summary>
    IEnumerator FastPullByWinner()
    {
        int count = Pullers.Count();
        var losers = new List<SRPlayerController>();
        foreach (var figure in Pullers)
        {
            if (figure.Player?.Team == WinnerTeam) mLetGo.Add(figure);
            else losers.Add(figure);
        }
        float distance = count * kPullDistancePerPlayer + kMinPullDistance;
        float time = MathF.Min(kMinPullTime + count * kPullTimePerPlayer, kMaxPullTime);
        var from = mRope.WorldPosition;
        float goal = HasLeftWon ? from.X - distance : from.X + distance;
        var pull = mRope.FlyTo(goal, from.Y, time).With(Ease.InQuad);
        while (pull.IsPlaying)
        {
            PlayFallAnimationForOpp(losers);
            yield return null;
        }
        mRope.Active = false;
        WinPlayerMoveAtSpawnPos();
    }

    /// <summary>Drops the losers who have been dragged over the edge.</summary>
    void PlayFallAnimationForOpp(List<SRPlayerController> losers)
    {
        foreach (var figure in losers)
        {
            float rightOfMiddle = figure.Node.WorldPosition.X - Node.WorldPosition.X;
            float distanceOnOwnSide = HasLeftWon ? rightOfMiddle : -rightOfMiddle;
            bool isOverEdge = distanceOnOwnSide <= kEdgeDistance;
            if (isOverEdge && !mLetGo.Contains(figure)) ShowFallAnim(figure);
        }
    }

    /// <summary>Lets the winners come forward and cheer.</summary>
    void WinPlayerMoveAtSpawnPos()
    {
        var forward = new Vector2(HasLeftWon ? kForwardDistance : -kForwardDistance, 0);
        foreach (var figure in Winners) figure.Go(figure.v3SpawnPos + forward, kWalkTime, PlayerState.Walk);
        Schedule(ShowWinAnimation, kWalkTime);
    }

    void ShowWinAnimation()
    {
        foreach (var figure in Winners) figure.UpdatePlayerState(PlayerState.MazeWin);
    }

    void ShowFallAnim(SRPlayerController figure)
    {
        if (iTotalPlrFallDown == 0) QZ_SoundManager.Instance.PlayAudioClip(mFallClip);
        iTotalPlrFallDown++;
        mLetGo.Add(figure);
        var at = figure.Node.WorldPosition;
        // At the end of the fall, all figures disappear except the local player's.
        figure.Go(at with { Y = at.Y - kFallDistance }, time: 1, PlayerState.Fall).With(Ease.InQuad).OnEnd(() => figure.Node.Active = figure.mainPlayer);
    }
}
