using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The glass bridge. Players choose one of two panes in each row, and learn from the others which one holds.</summary>
public sealed class GBInGameManagerScript : SquidRound
{
    const float kWalkTime = 1, kStartSpread = 1.2f, kEndSpread = 0.7f, kFallTime = 0.9f;
    const float kPanTime = 2, kPanDelay = 2.2f, kMaxResponseTime = 2;

    /// <summary>Distance by which the camera moves for each waiting player: 1.4 units for six of them.</summary>
    const float kPanPerPlayer = 1.4f / 6;

    /// <summary>Scale of the figures on the bridge, and of other players who still wait in front of it.</summary>
    const float kBridgeScale = 0.65f, kWaitingScale = 0.6f;

    /// <summary>Players who share a pane stand in rows of two: their distance from its middle line, and the depth of all rows together.</summary>
    const float kSideDistance = 0.33f, kRowsDepth = 0.62f;

    /// <summary>Seconds for which the autopilot waits for others to find out which pane holds.</summary>
    const float kMaxAutopilotWait = 6;
    const int kPanesInRow = 2;

    /// <summary>The platform behind the bridge begins about this distance before <see cref="BridgeEnd"/>.</summary>
    const float kPlatformMargin = 0.5f;

    [Field] MapView mMap = null!;
    [Field] Template mPane = null!;
    [Field] GBButtonManagerScript gBButtonManagerScript = null!;
    [Field] GBFTUEScript mGuide = null!;
    [Field] Sound mGlassBreak = null!, mPlayerJump = null!, mTileShine = null!, mPlayerFinished = null!, mKillSound = null!;

    /// <summary>The rows of the bridge. In each, tile 0 is the upper pane and tile 1 the lower one.</summary>
    readonly List<GBTileCellScript> listCells = [];

    /// <summary>The panes on which players are standing, by the players' ids.</summary>
    readonly Dictionary<string, (int Cell, int Tile)> mOccupiedPanes = [];
    /// <summary>Ids of other players who have fallen and not started again yet. Used only on the island, since a fall in the playground eliminates.</summary>
    readonly HashSet<string> mFallen = [];
    bool mIsOnBridge, mHasBegun;

    /// <summary>True while the local player walks to the bridge, jumps or falls, and can't start another jump.</summary>
    bool mIsMoving;

    /// <summary>A pane that was chosen during a jump. The player jumps there as soon as they have landed.</summary>
    TilePos mNextChoice;

    /// <summary>Time at which the local player last reached the bridge or landed on a pane.</summary>
    double mLandedAt;

    /// <summary>App time at which the room last sent its full state; null if it hasn't done so since the local player's last jump.</summary>
    double? mRefreshedAt;

    /// <summary>True once the local player has crossed the bridge.</summary>
    public bool isGameFinished { get; private set; }
    public int NextCellIndex { get; private set; }
    public override bool LeavesBodies => false;
    public override bool IsCrowded => true;
    public override Color CountDownColor => Color.White;
    public override string IdleClip(bool isOut) => isOut ? SquidClips.SILEliminatedIdleAnimKey : SquidClips.GbIdleAnimKey;
    public override bool MovesLocalPlayer => !isGameFinished;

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
        ShowNamesOnBridge();
        if (!Plays) return;
        // The hints are shown only in the player's first rounds.
        Game.ProfileManager.GlassBridgeFTUECout--;
        if (Room?.GameStatus == GameStatus.READY_TO_GO) CameraPan(kPanTime, kPanDelay);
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
        if (isGameFinished || TryComeBack()) return;
        CameraPan(time: 0, delay: 0);
        gBButtonManagerScript.ShowStartBtn();
        mGuide.ShowStartButtonFTUE();
    }

    /// <summary>Moves the camera towards the waiting players, who stand to the left of the bridge: the more there are, the farther.</summary>
    static void CameraPan(float time, float delay)
    {
        int waiting = Room?.Players.Count(player => player is { IsAlive: true, IsSpectator: false }) ?? 0;
        SRUIManager.Instance?.Pan(-kPanPerPlayer * waiting, time, delay);
    }

    void StartEndBtnAction()
    {
        if (MyFigure is not { isGhost: false } me) return;
        HideButtons();
        // The first case is for the button END, which is never shown, since players walk off without a tap.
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
        mIsOnBridge = mIsMoving = true;
        SRUIManager.Instance?.Pan(aside: 0, kWalkTime);
        me.SetSize(kBridgeScale);
        var to = BridgeStart;
        to.Y += (App.Random.NextSingle() * 2 - 1) * kStartSpread;
        me.Go(to, kWalkTime, PlayerState.Walk).With(Ease.InOutSine).OnEnd(() =>
        {
            mIsMoving = false;
            mLandedAt = Clock.Now;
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
        if (isGameFinished || !mIsOnBridge || NextCellIndex >= listCells.Count) return;
        if (MyFigure is not { isGhost: false } me) return;
        if (mIsMoving)
        {
            mNextChoice = pos;
            return;
        }
        mNextChoice = TilePos.NONE;
        int cell = NextCellIndex;
        int tile = pos == TilePos.TOP ? 0 : 1;
        var pane = listCells[cell].Tile(tile);
        if (pane.isBreaked)
        {
            SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("NO_PANE"), showDelay: 0, hideDelay: 2);
            return;
        }
        mIsMoving = true;
        mRefreshedAt = null;
        mOccupiedPanes.Remove(me.PlayerId);
        NextCellIndex++;
        gBButtonManagerScript.ButtonTapEffect();
        mGuide.StopeFTUE();
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerJump);
        Game.SFS.SetNextCellAndTile(cell, tile);
        me.Go(pane.Node.WorldPosition, fJumpingTime, PlayerState.GbJump).With(Ease.InOutSine).OnEnd(() => Run(Land(me, cell, tile)));
    }

    /// <summary>Whether a pane holds; null while both panes of its row are there and nobody has tried them.</summary>
    static bool? Holds(int cell, int tile) => Room?.SquidGameData?.glassBridge?[cell] switch
    {
        "T" => tile == 0,
        "B" => tile != 0,
        _ => null,
    };

    /// <summary>Ends a jump: lets the player stand or fall as soon as the room has reported whether the pane holds.</summary>
    IEnumerator Land(SRPlayerController me, int cell, int tile)
    {
        listCells[cell].SetNormalForBothTile();
        // Reports to the room that the player has landed.
        Game.SFS.IsMovingSetData(false);
        yield return Wait.Until(() => Holds(cell, tile) is not null || me.isGhost || IsJumpLost(cell));
        if (me.isGhost) yield break;
        if (IsJumpLost(cell)) TakeBackJump(me);
        else if (Holds(cell, tile) == false) FallThrough(me, cell, tile);
        else StandOn(me, cell, tile);
    }

    /// <summary>Puts the player back to where the room knows them, since it hasn't received their jump.</summary>
    void TakeBackJump(SRPlayerController me)
    {
        if (!IsRunning) return;
        mIsMoving = false;
        HideButtons();
        if (!TryComeBack()) StartAgain(me);
    }

    /// <summary>Breaks the pane under the player. On the island they may start again, in the playground they are eliminated.</summary>
    void FallThrough(SRPlayerController me, int cell, int tile)
    {
        Break(cell, tile);
        Game.SFS.SetGameCellStatus(cell, tile);
        HideButtons();
        me.UpdatePlayerState(PlayerState.GbFall);
        if (Game.GameData.Mode == GameMode.SQUID_ISLAND) Schedule(() => StartAgain(me), Rules.Climbs);
        else Game.SFS.KillPlayer(Me!);
    }

    /// <summary>Lets the player stand on a pane that holds, and choose the next one. From the last row, they walk off the bridge.</summary>
    void StandOn(SRPlayerController me, int cell, int tile)
    {
        mIsMoving = false;
        mLandedAt = Clock.Now;
        listCells[cell].Tile(tile).SetShine();
        QZ_SoundManager.Instance.PlayAudioClip(mTileShine);
        me.UpdatePlayerState(PlayerState.Idle);
        if (NextCellIndex >= listCells.Count)
        {
            WalkOff(me);
            return;
        }
        mOccupiedPanes[me.PlayerId] = (cell, tile);
        UpdatePlayerPosOnTile();
        listCells[NextCellIndex].SetGlowForBothTile();
        gBButtonManagerScript.EnambleInteractableUpDownButton();
        if (mNextChoice != TilePos.NONE) MoveToNextTile(mNextChoice);
    }

    /// <summary>True if the room hasn't received the jump to that row, because the connection was lost.</summary>
    bool IsJumpLost(int cell)
    {
        // After a reconnect, the room may still need a moment to confirm the jump.
        bool isConfirmationOverdue = mRefreshedAt is { } refreshedAt && Clock.AppNow > refreshedAt + kMaxResponseTime;
        bool isConfirmed = Me?.PlayerCustomData?.CellIndex >= cell;
        return isConfirmationOverdue && !isConfirmed;
    }

    /// <summary>Moves the player back to the start of the bridge.</summary>
    void StartAgain(SRPlayerController me)
    {
        if (!IsRunning) return;
        NextCellIndex = 0;
        mIsMoving = false;
        // bMoving has no meaning while the player is on no pane.
        Game.SFS.SetDefaultNextCellAndTile(bMoving: true);
        me.SpawnAt(BridgeStart, withAnimation: false);
        listCells[0].SetGlowForBothTile();
        gBButtonManagerScript.ShowUpDownButton();
    }

    void WalkOff(SRPlayerController me)
    {
        isGameFinished = true;
        HideButtons();
        var to = BridgeEnd;
        to.Y += (App.Random.NextSingle() * 2 - 1) * kEndSpread;
        Game.SFS.CompleteTask(Util.GetSRTaskID());
        me.SetSize(1);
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

    /// <summary>Removes panes that are already broken, without an animation.</summary>
    void BreakTileAferComeFromBG()
    {
        foreach (var (cell, tile) in Broken()) listCells[cell].Tile(tile).SetBreakTileAfterBG();
    }

    /// <summary>The panes that are broken, as far as the room knows.</summary>
    IEnumerable<(int Cell, int Tile)> Broken()
    {
        bool[] isWhole = Room?.CustomData?.CellStatusArray ?? [];
        int count = Math.Min(isWhole.Length, listCells.Count * kPanesInRow);
        for (int pane = 0; pane < count; pane++)
            if (!isWhole[pane]) yield return (pane / kPanesInRow, pane % kPanesInRow);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        base.ListenToEvents(name, gameEvent);
        if (gameEvent is PlayerKilledEvent killed) Run(GBPlayerKilledEvent(killed));
        else if (gameEvent is PlayerCustomDataUpdatedEvent changed) UpdatePlayerTileForOthers(changed.Id);
        else if (gameEvent is GameCustomDataUpdatedEvent)
        {
            foreach (var (cell, tile) in Broken()) Break(cell, tile);
            // The room may report a broken pane later than the landing of the player who broke it.
            foreach (var figure in Figures) if (!figure.mainPlayer) ShowFallIfPaneBroke(figure);
        }
    }

    /// <summary>Updates the figure of another player, who may have jumped, landed or started again.</summary>
    void UpdatePlayerTileForOthers(string id)
    {
        if (Game.GetSRPlayerController(id) is not { mainPlayer: false, isGhost: false } figure || figure.Player?.PlayerCustomData is not { } data) return;
        if (data.CellIndex < 0)
        {
            // The player is at the start of the bridge, perhaps again after a fall.
            if (mFallen.Remove(id)) figure.SpawnAt(BridgeStart, withAnimation: false);
            return;
        }
        if (data.CellIndex >= listCells.Count) return;
        // The whole bridge is breaking, and everybody on it falls.
        if (Room?.GameStatus == GameStatus.IN_PROGRESS_CUTSCENE) return;
        var pane = listCells[data.CellIndex].Tile(data.TileIndex);
        if (data.IsMoving)
        {
            mOccupiedPanes.Remove(id);
            figure.SetWaitingLook(isWaiting: false);
            figure.ShowName(true);
            figure.Go(pane.Node.WorldPosition, fJumpingTime, PlayerState.GbJump).With(Ease.InOutSine);
        }
        else if (Holds(data.CellIndex, data.TileIndex) == true)
        {
            mOccupiedPanes[id] = (data.CellIndex, data.TileIndex);
            figure.UpdatePlayerState(PlayerState.Idle);
            pane.SetShine();
            UpdatePlayerPosOnTile();
        }
        else ShowFallIfPaneBroke(figure);
    }

    /// <summary>Shows the fall of another player whose pane didn't hold, once for each fall. Only on the island, where players can start again.</summary>
    void ShowFallIfPaneBroke(SRPlayerController figure)
    {
        if (Game.GameData.Mode != GameMode.SQUID_ISLAND) return;
        if (figure.Player?.PlayerCustomData is not { IsMoving: false, CellIndex: >= 0 } data || data.CellIndex >= listCells.Count) return;
        bool didPaneBreak = Holds(data.CellIndex, data.TileIndex) == false;
        if (!didPaneBreak) return;
        bool isNewFall = mFallen.Add(figure.PlayerId);
        if (!isNewFall) return;
        mOccupiedPanes.Remove(figure.PlayerId);
        figure.UpdatePlayerState(PlayerState.GbFall);
    }

    /// <summary>Places the players who share a pane in rows of two, so that each can be seen.</summary>
    void UpdatePlayerPosOnTile()
    {
        for (int cell = 0; cell < listCells.Count; cell++)
            for (int tile = 0; tile < kPanesInRow; tile++) ArrangePlayers(cell, tile);
    }

    void ArrangePlayers(int cell, int tile)
    {
        var pane = listCells[cell].Tile(tile);
        var figures = new List<SRPlayerController>();
        foreach (var (playerId, occupied) in mOccupiedPanes)
            if (occupied == (cell, tile) && Game.GetSRPlayerController(playerId) is { isGhost: false } figure) figures.Add(figure);
        pane.ShowCount(figures.Count);
        bool isShared = figures.Count > 1;
        foreach (var (index, figure) in figures.Index())
        {
            figure.Go(pane.Node.WorldPosition + OffsetOnPane(index, figures.Count), time: 0.15f, PlayerState.Idle);
            figure.ShowName(!isShared);
        }
    }

    /// <summary>Distance from the middle of a pane to the place of one of the players who share it.</summary>
    static Vector2 OffsetOnPane(int index, int count)
    {
        if (count == 1) return default;
        float side = index % 2 == 0 ? -kSideDistance : kSideDistance;
        int row = index / 2;
        int lastRow = (count - 1) / 2;
        // The rows get closer the more there are, so that nobody seems to stand on the next pane.
        float depth = lastRow == 0 ? 0 : (row / (float)lastRow - 0.5f) * kRowsDepth;
        return new(side, depth);
    }

    public override bool AllowsWalking(Player? me) => isGameFinished;

    /// <summary>True once the local player has gone to the bridge. Before that, a separate ring marks the player.</summary>
    public override bool MarksMe => mIsOnBridge;

    public override float SizeOf(SRPlayerController other)
    {
        bool hasReachedBridge = HasJumped(other.Player) || other.Node.WorldPosition.X >= BridgeStart.X;
        return hasReachedBridge ? kBridgeScale : kWaitingScale;
    }

    public override Direction LooksFrom(Player player, Vector2 place) => Direction.RIGHT;

    /// <summary>Frees the pane of a player who has crossed the bridge, and hides their name, since they now stand among the others behind it.</summary>
    public override void OnRoomPosition(SRPlayerController figure, Vector2 roomPosition)
    {
        if (!IsBehindBridge(roomPosition)) return;
        mOccupiedPanes.Remove(figure.PlayerId);
        figure.ShowName(false);
    }

    /// <summary>On the bridge, the other figures are moved by their jumps. Elsewhere, they follow their positions in the room.</summary>
    public override Vector2? PositionFor(SRPlayerController figure, Vector2 roomPosition)
    {
        bool isOnBridge = HasJumped(figure.Player) && !IsBehindBridge(roomPosition);
        return isOnBridge ? null : roomPosition;
    }

    bool IsBehindBridge(Vector2 position) => position.X >= BridgeEnd.X - kPlatformMargin;

    /// <summary>Whether the player has made a jump since they last stood at the start of the bridge.</summary>
    static bool HasJumped(Player? player) => player?.PlayerCustomData is { CellIndex: >= 0 };

    public override void PlayForMe()
    {
        if (!mIsOnBridge) StartEndBtnAction();
        else if (NextCellIndex < listCells.Count && !mIsMoving)
        {
            // The autopilot knows no more than a player who watches the others.
            bool? holdsTop = Holds(NextCellIndex, tile: 0);
            if (holdsTop is null && Clock.Now < mLandedAt + kMaxAutopilotWait) return;
            bool choosesTop = holdsTop ?? (App.Random.Next(kPanesInRow) == 0);
            MoveToNextTile(choosesTop ? TilePos.TOP : TilePos.BOTTOM);
        }
    }

    IEnumerator GBPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) yield break;
        bool isByGlass = killed.KillReason == KillReason.BYSELF;
        mOccupiedPanes.Remove(killed.VictimId);
        if (victim.mainPlayer)
        {
            HideButtons();
            SRUIManager.Instance?.Pan(aside: 0, kWalkTime);
        }
        bool isOnBridge = isByGlass || victim.Node.WorldPosition.X > BridgeStart.X;
        if (isOnBridge)
        {
            // A player who is in the air when the round ends must not land any more.
            if (!isByGlass) victim.fPosTween?.Stop();
            victim.UpdatePlayerState(PlayerState.GbFall);
            yield return Wait.Seconds(kFallTime);
            if (!victim.IsAlive()) yield break;
            yield return victim.Node.ScaleTo(0, 0, 0.3f);
            // The ghost that remains has its full size again.
            victim.Node.Scale = Vector2.One;
        }
        else QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
        victim.Die(spawnDeadBody: false);
        // Players who are eliminated in another way read the reason in a message.
        PopUp.Id? overlay = isByGlass ? ScreenId.GBKilledOverlayId : null;
        if (victim.mainPlayer) Eliminations.OnMyPlayerDeath(overlay, time: 3.7f, LostReasons.Of(killed.KillReason));
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status == GameStatus.READY_TO_GO && Plays) CameraPan(kPanTime, kPanDelay);
        if (status == GameStatus.IN_PROGRESS)
        {
            ShowNamesOnBridge();
            Begin();
        }
        if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END) HideButtons();
        if (status == GameStatus.IN_PROGRESS_CUTSCENE) Run(BreakBridge());
    }

    /// <summary>Hides the names of the other players before and behind the bridge, where they stand too close together.</summary>
    static void ShowNamesOnBridge()
    {
        foreach (var figure in Figures)
        {
            bool isOnBridge = !IsThrough(figure.Player) && HasJumped(figure.Player);
            figure.ShowName(isOnBridge);
        }
    }

    /// <summary>Breaks all panes when the round is over. On the island some players may still be on the bridge, and fall.</summary>
    IEnumerator BreakBridge()
    {
        foreach (var (row, cell) in listCells.Index().Reverse())
        {
            QZ_SoundManager.Instance.PlayAudioClip(mGlassBreak);
            cell.SetBreckForBothTile();
            foreach (var figure in Figures)
            {
                if (figure.isGhost || IsThrough(figure.Player) || figure.Player?.PlayerCustomData?.CellIndex != row) continue;
                mOccupiedPanes.Remove(figure.PlayerId);
                figure.fPosTween?.Stop();
                figure.ShowName(false);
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
        if (!Plays)
        {
            HideButtons();
            return;
        }
        if (!IsRunning) return;
        if (isGameFinished)
        {
            // The connection may have been lost before the room learned that the player is across.
            if (!IsThrough(Me)) Game.SFS.CompleteTask(Util.GetSRTaskID());
        }
        else if (!mIsMoving) TryComeBack();
    }

    /// <summary>Puts the player back on their last pane, or at the start if the pane didn't hold. Returns false if they haven't jumped yet.</summary>
    bool TryComeBack()
    {
        if (Me?.PlayerCustomData is not { CellIndex: >= 0 } mine || MyFigure is not { isGhost: false } me) return false;
        mIsOnBridge = true;
        me.SetSize(kBridgeScale);
        Places.HideMyRing();
        if (Holds(mine.CellIndex, mine.TileIndex) == false)
        {
            // The player fell while disconnected, and may try again.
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
