using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The rope with all who hang on it: moves as the room says, and takes the losers down.</summary>
public sealed class TOWRopeScript : SquidRound
{
    const string kLeft = Player.RED_TEAM, kRight = Player.GREEN_TEAM;
    const float kFollows = 5, kRopeHigh = 0.42f, kShortest = 8, kPerPlayer = 0.625f, kKnot = 0.3f, kFalls = 7, kSteady = 0.02f, fUpdateRopeIn = 0.4f;
    const float kPan = 2, kPanPerPlayer = 0.455f;
    const float kWalksBack = 1.5f, kCloser = 1, kEdge = 1, kNextPop = 0.1f;
    const int kWide = 13;

    [Field] Node mRope = null!, sprLeftFlag = null!, sprRightFlag = null!;
    [Field] TOWIngameManagerScript mButtons = null!;
    [Field] TOWArrowScript mArrow = null!;
    [Field] Sprite mRopeArt = null!;
    [Field] Sound mFallClip = null!, mKillSound = null!;

    readonly HashSet<SRPlayerController> mLetGo = [];
    readonly List<Image> mRopes = [];
    Vector2 ropeDefaultPosition;
    float previousRopeAt, ropeDiff, mNextUpdate;
    int iWonTeamId, iTotalPlrFallDown;
    Routine? mWipeOut;

    string WinnerTeam => iWonTeamId == 1 ? kLeft : kRight;
    /// <summary>Whoever only watches floats beside the rope.</summary>
    static IEnumerable<SRPlayerController> Pullers => Figures.Where(figure => !figure.isGhost);
    IEnumerable<SRPlayerController> Winners => Pullers.Where(figure => figure.Player?.Team == WinnerTeam);

    /// <summary>Where the rope hangs now, from where it began: to the left below 0.</summary>
    float Moved => mRope.WorldPosition.X - ropeDefaultPosition.X;

    protected override void OnFirstFrame()
    {
        ropeDefaultPosition = mRope.WorldPosition;
        sprLeftFlag.Active = sprRightFlag.Active = false;
        foreach (int side in new[] { -1, 1 })
        {
            var half = new Node("Half", mRope) { Position = new(side * kKnot, 0), Z = 0.1f }.Add<Image>();
            (half.Sprite, half.Type, half.SortLayer) = (mRopeArt, ImageType.Tiled, "Characters");
            mRopes.Add(half);
        }
    }

    protected override void OnFrame()
    {
        if (Room is not { } room) return;
        float said = room.SquidGameData?.tugOfWarRopeAt ?? 0;
        float here = mRope.WorldPosition.X, there = ropeDefaultPosition.X - said;
        if (iWonTeamId == 0) mRope.WorldPosition = ropeDefaultPosition with { X = here + (there - here) * MathF.Min(1, kFollows * Clock.Delta) };
        UpdateRopeWidth();
        CarryAll();
        if (room.GameStatus != GameStatus.IN_PROGRESS) return;
        if ((mNextUpdate -= Clock.Delta) <= 0) UpdateRopeWeight(said);
        mButtons.Play(room, Plays, Me?.Team == kRight ? -said : said);
        if (mButtons.IsFrozen) UpdateBothTeamHoldAnim();
        else UpdatePlayerAnim();
    }

    /// <summary>Which team has gained lately.</summary>
    void UpdateRopeWeight(float tugOfWarRopeAt)
    {
        ropeDiff = tugOfWarRopeAt - previousRopeAt;
        previousRopeAt = tugOfWarRopeAt;
        mNextUpdate = fUpdateRopeIn;
        mArrow.StartArrowTween(ropeDiff, fUpdateRopeIn);
    }

    void UpdatePlayerAnim()
    {
        foreach (var figure in Pullers)
        {
            bool isGaining = (ropeDiff > 0) == (figure.Player?.Team == kLeft);
            figure.UpdatePlayerState(MathF.Abs(ropeDiff) < kSteady ? PlayerState.Idle : isGaining ? PlayerState.Pull : PlayerState.Hold);
        }
    }

    static void UpdateBothTeamHoldAnim()
    {
        foreach (var figure in Pullers) figure.UpdatePlayerState(PlayerState.Hold);
    }

    void UpdateRopeWidth()
    {
        float width = MathF.Max(kShortest, Figures.Count() * kPerPlayer + 2);
        foreach (var half in mRopes)
        {
            half.DrawSize = new(width, kRopeHigh);
            float side = half.Node.Position.X < 0 ? -1 : 1;
            half.Node.Position = new(side * (kKnot + width / 2), 0);
        }
    }

    void CarryAll()
    {
        foreach (var figure in Figures)
        {
            if (figure.isGhost || mLetGo.Contains(figure)) continue;
            figure.Node.WorldPosition = figure.targetPos = figure.v3SpawnPos + new Vector2(Moved, 0);
        }
    }

    public override bool LetsEmote => false;
    public override bool IsCrowded => true;
    public override bool CarriesPeople => true;
    public override bool EndsForAllAtOnce => true;
    public override Color CountDownColor => Color.White;
    public override string IdleClip(bool isOut) => SquidClips.TWIdleAnimKey;

    public override Vector2? PlaceOf(SRPlayerController figure, Vector2 said) => null;

    public override void PlayForMe() => mButtons.TapCorrect();

    protected override void ListenToEvents(string name, CoreEvent? told)
    {
        base.ListenToEvents(name, told);
        if (told is PlayerKilledEvent killed) TOWPlayerKilledEvent(killed);
    }

    void TOWPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { } victim) return;
        if (killed.VictimId == killed.KillerId)
        {
            mWipeOut ??= Run(WipeOutDeathAnim());
            return;
        }
        victim.Die(false);
        if (victim.mainPlayer) Eliminations.OnMyPlayerDeath(ScreenId.TOWKilledOverlayId, 3.7f);
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    /// <summary>Dead even: the rope takes them all, one after the other.</summary>
    IEnumerator WipeOutDeathAnim()
    {
        yield return Wait.Seconds(kNextPop);
        foreach (var figure in Pullers.ToList())
        {
            if (!figure.IsAlive()) continue;
            QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
            figure.Die(true);
            if (figure.mainPlayer) Eliminations.OnMyPlayerDeath(null, 0, LostReason.Timeout);
            else Eliminations.OnOtherPlayerDeath(figure);
            yield return Wait.Seconds(kNextPop);
        }
        mRope.Active = false;
    }

    /// <summary>A long rope does not fit into the picture: the camera shows my end of it before the pulling begins.</summary>
    static void CameraPan()
    {
        if (!Plays || Figures.Count() < kWide || SRUIManager.Instance is not { } stage) return;
        float aside = kPanPerPlayer * Room!.Players.Count(player => player.IsAlive);
        stage.Pan(Me?.Team == kLeft ? -aside : aside, kPan, kPan).OnEnd(() => stage.Pan(0, kPan));
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status == GameStatus.READY_TO_GO) CameraPan();
        if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END) mButtons.HideButtons();
        if (status != GameStatus.IN_PROGRESS_CUTSCENE || iWonTeamId != 0) return;
        iWonTeamId = Room?.FindPlayer(Room.Winners?.FirstOrDefault())?.Team switch { kLeft => 1, kRight => 2, _ => 0 };
        if (iWonTeamId != 0) Run(FastPullByWinner());
    }

    /// <summary>The winners stay where they are; one last heave takes the others over the edge.</summary>
    IEnumerator FastPullByWinner()
    {
        var losers = new List<SRPlayerController>();
        foreach (var figure in Pullers)
        {
            if (figure.Player?.Team == WinnerTeam) mLetGo.Add(figure);
            else losers.Add(figure);
        }
        int count = losers.Count + mLetGo.Count;
        float way = count * 0.61f + 6, time = MathF.Min(1 + count * 0.2f, 3);
        var pull = mRope.FlyTo(mRope.WorldPosition.X + (iWonTeamId == 1 ? -way : way), mRope.WorldPosition.Y, time).With(Ease.InQuad);
        while (pull.IsPlaying)
        {
            PlayFallAnimationForOpp(losers);
            yield return null;
        }
        mRope.Active = false;
        WinPlayerMoveAtSpawnPos();
    }

    /// <summary>Whoever is dragged over the edge lets go and falls.</summary>
    void PlayFallAnimationForOpp(List<SRPlayerController> losers)
    {
        foreach (var figure in losers)
        {
            float x = figure.Node.WorldPosition.X - Node.WorldPosition.X;
            if (!mLetGo.Contains(figure) && (iWonTeamId == 1 ? x <= kEdge : x >= -kEdge)) ShowFallAnim(figure);
        }
    }

    /// <summary>The winners come forward and cheer.</summary>
    void WinPlayerMoveAtSpawnPos()
    {
        foreach (var figure in Winners)
            figure.Go(figure.v3SpawnPos + new Vector2(iWonTeamId == 1 ? kCloser : -kCloser, 0), kWalksBack, PlayerState.Walk);
        Schedule(ShowWinAnimation, kWalksBack);
    }

    void ShowWinAnimation()
    {
        foreach (var figure in Winners) figure.UpdatePlayerState(PlayerState.MazeWin);
    }

    void ShowFallAnim(SRPlayerController figure)
    {
        if (iTotalPlrFallDown++ == 0) QZ_SoundManager.Instance.PlayAudioClip(mFallClip);
        mLetGo.Add(figure);
        var at = figure.Node.WorldPosition;
        figure.Go(at with { Y = at.Y - kFalls }, 1, PlayerState.Fall).With(Ease.InQuad).OnEnd(() => figure.Node.Active = figure.mainPlayer);
    }
}
