using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The glass bridge: I choose a pane of each pair; what the others do shows which one holds.</summary>
public sealed class GBInGameManagerScript : SquidRound
{
    const float kWalk = 1, kStartWidth = 1.2f, kEndWidth = 0.7f, kFallTime = 0.9f, kPan = 2, kPanDelay = 2.2f, kPanPerPlayer = 1.4f / 6, kUnheard = 2;

    /// <summary>How large the others are before the bridge and on it, and how far from one another where they share a pane.</summary>
    const float kWaiting = 0.6f, kCrosses = 0.65f, kAbreast = 0.33f, kBehind = 0.62f;

    /// <summary>So long who plays by itself waits for others to find out which pane holds.</summary>
    const float kPatience = 6;
    const int kTiles = 2;

    [Field] MapView mMap = null!;
    [Field] Template mPane = null!;
    [Field] GBButtonManagerScript gBButtonManagerScript = null!;
    [Field] GBFTUEScript mGuide = null!;
    [Field] Sound mGlassBreak = null!, mPlayerJump = null!, mTileShine = null!, mPlayerFinished = null!, mKillSound = null!;

    readonly List<GBTileCellScript> listCells = [];
    /// <summary>The pane on which each of us stands.</summary>
    readonly Dictionary<string, (int Cell, int Tile)> mStands = [];
    /// <summary>Others who fell where that puts nobody out: they will soon be back.</summary>
    readonly HashSet<string> mFallen = [];
    bool mIsOnBridge, mHasBegun;

    /// <summary>I walk to the bridge, jump or fall: until I stand again I can't choose a pane.</summary>
    bool mIsOnMyWay;

    /// <summary>Where I want to go on as soon as I stand.</summary>
    TilePos mAsked;
    double mCameDown;

    /// <summary>When the room has told me all anew since my last jump.</summary>
    double? mRefreshedAt;

    /// <summary>I am across.</summary>
    public bool isGameFinished { get; private set; }
    public int NextCellIndex { get; private set; }
    public override bool LeavesBodies => false;
    public override bool IsCrowded => true;
    public override Color CountDownColor => Color.White;
    public override string IdleClip(bool isOut) => isOut ? SquidClips.SILEliminatedIdleAnimKey : SquidClips.GbIdleAnimKey;
    public override bool LeadsMe => !isGameFinished;

    static RoundRules.GlassRules Rules => MatchRules.Of<RoundRules>().Glass;
    static float fJumpingTime => Rules.Jump;
    static bool IsRunning => Room is { GameStatus: GameStatus.IN_PROGRESS };
    GBSpawnPositionScript Places => (GBSpawnPositionScript)Spots;
    Vector2 BridgeStart => Places.mSpawnStratPoint.WorldPosition;
    Vector2 BridgeEnd => Places.mSpawnEndPoint.WorldPosition;

    protected override void OnCreated()
    {
        foreach (var cell in mMap.Layout!.Cells) listCells.Add(new GBTileCellScript(MakePane(cell.Top), MakePane(cell.Bottom)));
        gBButtonManagerScript.StartEndBtnOnTap = StartEndBtnAction;
        gBButtonManagerScript.Jumped = MoveToNextTile;
    }

    protected override void OnFirstFrame()
    {
        BreakTileAferComeFromBG();
        NameWhoJumps();
        if (!Plays) return;
        Game.ProfileManager.GlassBridgeFTUECout--;
        if (Room?.GameStatus == GameStatus.READY_TO_GO) CameraPan(kPan, kPanDelay);
        Begin();
    }

    GBTileScript MakePane(Vector2 at)
    {
        var pane = mPane.Make(mMap.Node);
        pane.Position = at;
        return pane.Get<GBTileScript>()!;
    }

    void Begin()
    {
        if (mHasBegun || !Plays || !IsRunning) return;
        mHasBegun = true;
        isGameFinished = IsThrough(Me);
        if (isGameFinished) Places.EnableEndPlatFormCollision();
        if (isGameFinished || ComeBack()) return;
        CameraPan(0, 0);
        gBButtonManagerScript.ShowStartBtn();
        mGuide.ShowStartButtonFTUE();
    }

    /// <summary>Those who wait stand to the left of the bridge: the more there are, the farther.</summary>
    static void CameraPan(float time, float delay) =>
        SRUIManager.Instance?.Pan(-kPanPerPlayer * (Room?.Players.Count(player => player is { IsAlive: true, IsSpectator: false }) ?? 0), time, delay);

    void StartEndBtnAction()
    {
        if (MyFigure is not { isGhost: false } me) return;
        HideButtons();
        if (NextCellIndex >= listCells.Count) WalkOff(me);
        else if (!mIsOnBridge) WalkToBridge(me);
    }

    void HideButtons()
    {
        gBButtonManagerScript.HideAllBtn();
        mGuide.StopeFTUE();
    }

    void WalkToBridge(SRPlayerController me)
    {
        mIsOnBridge = mIsOnMyWay = true;
        SRUIManager.Instance?.Pan(0, kWalk);
        me.Grow(kCrosses);
        var to = BridgeStart;
        to.Y += (App.Random.NextSingle() * 2 - 1) * kStartWidth;
        me.Go(to, kWalk, PlayerState.Walk).With(Ease.InOutSine).OnEnd(() =>
        {
            mIsOnMyWay = false;
            mCameDown = Clock.Now;
            Places.HideMyRing();
            me.UpdatePlayerState(PlayerState.Idle);
            if (!IsRunning) return;
            listCells[0].SetGlowForBothTile();
            gBButtonManagerScript.ShowUpDownButton();
            mGuide.ShowUpDownButtonFTUE();
        });
    }

    void MoveToNextTile(TilePos pos)
    {
        if (isGameFinished || !mIsOnBridge || NextCellIndex >= listCells.Count || MyFigure is not { isGhost: false } me) return;
        mAsked = mIsOnMyWay ? pos : TilePos.NONE;
        if (mIsOnMyWay) return;
        if (listCells[NextCellIndex].Tile(pos == TilePos.TOP ? 0 : 1).isBreaked)
        {
            SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("NO_PANE"), 0, 2);
            return;
        }
        mIsOnMyWay = true;
        mRefreshedAt = null;
        mStands.Remove(me.PlayerId);
        int cell = NextCellIndex++, tile = pos == TilePos.TOP ? 0 : 1;
        gBButtonManagerScript.ButtonTapEffect();
        mGuide.StopeFTUE();
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerJump);
        Game.SFS.SetNextCellAndTile(cell, tile);
        var pane = listCells[cell].Tile(tile);
        me.Go(pane.Node.WorldPosition, fJumpingTime, PlayerState.GbJump).With(Ease.InOutSine).OnEnd(() => Run(Land(me, cell, tile)));
    }

    /// <summary>Whether the pane holds; null as long as nobody has stood or fallen there.</summary>
    static bool? Holds(int cell, int tile) => Room?.SquidGameData?.glassBridge?[cell] is ("T" or "B") and var safe ? safe == "T" == (tile == 0) : null;

    /// <summary>The room alone knows, and tells when I stand there.</summary>
    IEnumerator Land(SRPlayerController me, int cell, int tile)
    {
        listCells[cell].SetNormalForBothTile();
        Game.SFS.IsMovingSetData(false);
        yield return Wait.Until(() => Holds(cell, tile) is not null || me.isGhost || IsUnheard(cell));
        if (me.isGhost) yield break;
        if (IsUnheard(cell))
        {
            if (!IsRunning) yield break;
            mIsOnMyWay = false;
            HideButtons();
            if (!ComeBack()) StartAgain(me);
            yield break;
        }
        if (Holds(cell, tile) == false)
        {
            Break(cell, tile);
            Game.SFS.SetGameCellStatus(cell, tile);
            HideButtons();
            me.UpdatePlayerState(PlayerState.GbFall);
            if (Game.GameData.Mode == GameMode.SQUID_ISLAND) Schedule(() => StartAgain(me), Rules.Climbs);
            else Game.SFS.KillPlayer(Me!);
            yield break;
        }
        mIsOnMyWay = false;
        mCameDown = Clock.Now;
        listCells[cell].Tile(tile).SetShine();
        QZ_SoundManager.Instance.PlayAudioClip(mTileShine);
        me.UpdatePlayerState(PlayerState.Idle);
        if (NextCellIndex < listCells.Count)
        {
            mStands[me.PlayerId] = (cell, tile);
            UpdatePlayerPosOnTile();
            listCells[NextCellIndex].SetGlowForBothTile();
            gBButtonManagerScript.EnambleInteractableUpDownButton();
            if (mAsked != TilePos.NONE) MoveToNextTile(mAsked);
        }
        else WalkOff(me);
    }

    /// <summary>The line broke before the room heard of my jump to that row.</summary>
    bool IsUnheard(int cell) => Clock.AppNow > mRefreshedAt + kUnheard && (Me?.PlayerCustomData?.CellIndex ?? -1) < cell;

    /// <summary>From before the bridge: the island puts nobody out.</summary>
    void StartAgain(SRPlayerController me)
    {
        if (!IsRunning) return;
        (NextCellIndex, mIsOnMyWay) = (0, false);
        Game.SFS.SetDefaultNextCellAndTile(true);
        me.SpawnAt(BridgeStart, false);
        listCells[0].SetGlowForBothTile();
        gBButtonManagerScript.ShowUpDownButton();
    }

    void WalkOff(SRPlayerController me)
    {
        isGameFinished = true;
        HideButtons();
        var to = BridgeEnd;
        to.Y += (App.Random.NextSingle() * 2 - 1) * kEndWidth;
        Game.SFS.CompleteTask(Util.GetSRTaskID());
        me.Grow(1);
        me.Go(to, fJumpingTime, PlayerState.Walk).After(0.1f).OnEnd(() =>
        {
            Places.EnableEndPlatFormCollision();
            QZ_SoundManager.Instance.PlayAudioClip(mPlayerFinished);
            me.UpdatePlayerState(PlayerState.MazeWin);
        });
    }

    void Break(int cell, int tile)
    {
        var pane = listCells[cell].Tile(tile);
        if (pane.isBreaked) return;
        QZ_SoundManager.Instance.PlayAudioClip(mGlassBreak);
        pane.SetBreakTile();
    }

    /// <summary>What broke while I was away lies below already.</summary>
    void BreakTileAferComeFromBG()
    {
        foreach (var (cell, tile) in Broken()) listCells[cell].Tile(tile).SetBreakTileAfterBG();
    }

    /// <summary>As far as the room knows.</summary>
    IEnumerable<(int Cell, int Tile)> Broken() => (Room?.CustomData?.CellStatusArray ?? []).Take(listCells.Count * kTiles).Index()
        .Where(pane => !pane.Item).Select(pane => (pane.Index / kTiles, pane.Index % kTiles));

    protected override void ListenToEvents(string name, CoreEvent? told)
    {
        base.ListenToEvents(name, told);
        if (told is PlayerKilledEvent killed) Run(GBPlayerKilledEvent(killed));
        else if (told is PlayerCustomDataUpdatedEvent changed) UpdatePlayerTileForOthers(changed.Id);
        else if (told is GameCustomDataUpdatedEvent)
        {
            foreach (var (cell, tile) in Broken()) Break(cell, tile);
            foreach (var figure in Figures) if (!figure.mainPlayer) FallAndComeBack(figure);
        }
    }

    /// <summary>Somebody else jumps, or has come down.</summary>
    void UpdatePlayerTileForOthers(string id)
    {
        if (Game.GetSRPlayerController(id) is not { mainPlayer: false, isGhost: false } figure || figure.Player?.PlayerCustomData is not { } told) return;
        if (told.CellIndex < 0 && mFallen.Remove(id)) figure.SpawnAt(BridgeStart, false);
        if (told.CellIndex < 0 || told.CellIndex >= listCells.Count || Room?.GameStatus == GameStatus.IN_PROGRESS_CUTSCENE) return;
        var pane = listCells[told.CellIndex].Tile(told.TileIndex);
        if (told.IsMoving)
        {
            mStands.Remove(id);
            figure.Step(back: false);
            figure.StandInCrowd(false);
            figure.Go(pane.Node.WorldPosition, fJumpingTime, PlayerState.GbJump).With(Ease.InOutSine);
        }
        else if (Holds(told.CellIndex, told.TileIndex) == true)
        {
            mStands[id] = (told.CellIndex, told.TileIndex);
            figure.UpdatePlayerState(PlayerState.Idle);
            pane.SetShine();
            UpdatePlayerPosOnTile();
        }
        else FallAndComeBack(figure);
    }

    void FallAndComeBack(SRPlayerController figure)
    {
        if (Game.GameData.Mode != GameMode.SQUID_ISLAND || figure.Player?.PlayerCustomData is not { IsMoving: false, CellIndex: >= 0 } told
            || told.CellIndex >= listCells.Count || Holds(told.CellIndex, told.TileIndex) != false || !mFallen.Add(figure.PlayerId)) return;
        mStands.Remove(figure.PlayerId);
        figure.UpdatePlayerState(PlayerState.GbFall);
    }

    /// <summary>Who shares a pane makes room, so that each is seen: two abreast, the next behind them.</summary>
    void UpdatePlayerPosOnTile()
    {
        for (int i = 0; i < listCells.Count * kTiles; i++)
        {
            var pane = listCells[i / kTiles].Tile(i % kTiles);
            var there = mStands.Where(stands => stands.Value == (i / kTiles, i % kTiles)).Select(stands => Game.GetSRPlayerController(stands.Key))
                .OfType<SRPlayerController>().Where(figure => !figure.isGhost).ToList();
            pane.ShowCount(there.Count);
            // however many they are, nobody seems to stand on the pane beside it
            int ranks = (there.Count - 1) / 2;
            foreach (var (index, figure) in there.Index())
            {
                float behind = ranks == 0 ? 0 : (index / 2 / (float)ranks - 0.5f) * kBehind;
                var aside = there.Count > 1 ? new Vector2(index % 2 == 0 ? -kAbreast : kAbreast, behind) : default;
                figure.Go(pane.Node.WorldPosition + aside, 0.15f, PlayerState.Idle);
                figure.StandInCrowd(there.Count > 1);
            }
        }
    }

    public override bool LetsWalk(Player? me) => isGameFinished;

    /// <summary>Before it I have a ring of its own.</summary>
    public override bool MarksMe => mIsOnBridge;

    public override float SizeOf(SRPlayerController other) =>
        other.Player?.PlayerCustomData is { CellIndex: >= 0 } || other.Node.WorldPosition.X >= BridgeStart.X ? kCrosses : kWaiting;

    public override Direction LooksFrom(Player player, Vector2 place) => Direction.RIGHT;

    /// <summary>On the bridge their jumps lead them; before and behind it they go where the room says.</summary>
    public override Vector2? PlaceOf(SRPlayerController figure, Vector2 said)
    {
        if (said.X >= BridgeEnd.X - 0.5f)
        {
            mStands.Remove(figure.PlayerId);
            figure.StandInCrowd(true);
        }
        else if (figure.Player?.PlayerCustomData is { CellIndex: >= 0 }) return null;
        return said;
    }

    public override void PlayForMe()
    {
        if (!mIsOnBridge) StartEndBtnAction();
        else if (NextCellIndex < listCells.Count && !mIsOnMyWay)
        {
            // Whoever watches the others knows as much, and most often somebody loses patience first.
            bool? isTop = Holds(NextCellIndex, 0);
            if (isTop is null && Clock.Now < mCameDown + kPatience) return;
            MoveToNextTile(isTop ?? App.Random.Next(kTiles) == 0 ? TilePos.TOP : TilePos.BOTTOM);
        }
    }

    IEnumerator GBPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) yield break;
        bool isByGlass = killed.KillReason == KillReason.BYSELF;
        mStands.Remove(killed.VictimId);
        if (victim.mainPlayer)
        {
            HideButtons();
            SRUIManager.Instance?.Pan(0, kWalk);
        }
        if (isByGlass || victim.Node.WorldPosition.X > BridgeStart.X)
        {
            // Whom the end of time meets in the air lands nowhere any more.
            if (!isByGlass) victim.fPosTween?.Stop();
            victim.UpdatePlayerState(PlayerState.GbFall);
            yield return Wait.Seconds(kFallTime);
            if (!victim.IsAlive()) yield break;
            yield return victim.Node.ScaleTo(0, 0, 0.3f);
            victim.Node.Scale = Vector2.One;
        }
        else QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
        victim.Die(false);
        if (victim.mainPlayer) Eliminations.OnMyPlayerDeath(isByGlass ? ScreenId.GBKilledOverlayId : null, 3.7f, LostReasons.Of(killed.KillReason));
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status == GameStatus.READY_TO_GO && Plays) CameraPan(kPan, kPanDelay);
        if (status == GameStatus.IN_PROGRESS)
        {
            NameWhoJumps();
            Begin();
        }
        if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END) HideButtons();
        if (status == GameStatus.IN_PROGRESS_CUTSCENE) Run(BreakBridge());
    }

    /// <summary>Before and behind the bridge they stand too close to be named.</summary>
    static void NameWhoJumps()
    {
        foreach (var figure in Figures) figure.StandInCrowd(IsThrough(figure.Player) || figure.Player?.PlayerCustomData is not { CellIndex: >= 0 });
    }

    /// <summary>Nobody else shall cross it. On the island some still stand there, and go down with it.</summary>
    IEnumerator BreakBridge()
    {
        foreach (var (row, cell) in listCells.Index().Reverse())
        {
            QZ_SoundManager.Instance.PlayAudioClip(mGlassBreak);
            cell.SetBreckForBothTile();
            foreach (var figure in Figures)
            {
                if (figure.isGhost || IsThrough(figure.Player) || figure.Player?.PlayerCustomData?.CellIndex != row) continue;
                mStands.Remove(figure.PlayerId);
                figure.fPosTween?.Stop();
                figure.StandInCrowd(true);
                figure.UpdatePlayerState(PlayerState.GbFall);
            }
            yield return Wait.Seconds(0.05f);
        }
    }

    protected override void OnFullState()
    {
        BreakTileAferComeFromBG();
        foreach (var figure in Figures) if (!figure.mainPlayer) UpdatePlayerTileForOthers(figure.PlayerId);
        mRefreshedAt = Clock.AppNow;
        if (!Plays) HideButtons();
        else if (IsRunning && !isGameFinished && !mIsOnMyWay) ComeBack();
        // The line broke before the room heard that I am across.
        else if (IsRunning && isGameFinished && !IsThrough(Me)) Game.SFS.CompleteTask(Util.GetSRTaskID());
    }

    /// <summary>To the pane on which the room has me; false before the bridge.</summary>
    bool ComeBack()
    {
        if (Me?.PlayerCustomData is not { CellIndex: >= 0 } mine || MyFigure is not { isGhost: false } me) return false;
        mIsOnBridge = true;
        me.Grow(kCrosses);
        Places.HideMyRing();
        if (Holds(mine.CellIndex, mine.TileIndex) == false)
        {
            // He fell while he was away, and may try again.
            StartAgain(me);
            return true;
        }
        NextCellIndex = mine.CellIndex + 1;
        me.Node.WorldPosition = listCells[mine.CellIndex].Tile(mine.TileIndex).Node.WorldPosition;
        if (NextCellIndex >= listCells.Count)
        {
            WalkOff(me);
            return true;
        }
        listCells[NextCellIndex].SetGlowForBothTile();
        gBButtonManagerScript.ShowUpDownButton();
        return true;
    }
}
