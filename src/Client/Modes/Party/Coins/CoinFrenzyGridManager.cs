using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.GFG_CONSOLE_MSG_TYPE;

namespace Client;

/// <summary>Coin frenzy: four sit round a block of tiles, choose, and jump at the same time.</summary>
public sealed class CoinFrenzyGridManager : Component
{
    const int kSortOrder = 30, kFirstAlone = 2, kMiddle = 4, kJawOrder = 20;
    const float kRefresh = 0.25f, kHop = 0.733f, kCrashHop = 0.567f, kHeadsMeet = 0.45f, kCrashBack = 0.333f, kBotThinks = 2;
    const float kCheersAfter = 0.35f, kStays = 1.35f, kLessonStays = 3.5f;

    /// <summary>The tiles next to each seat.</summary>
    static readonly Dictionary<int, int[]> listPlayerPosIndex = new() { [1] = [0, 2, 4], [3] = [0, 4, 6], [5] = [2, 4, 8], [7] = [4, 6, 8] };
    static readonly string[] sBase =
    [
        "YellowBaseRight", "GreenBase", "YellowBaseLeft", "OrangeBase", "YellowBaseFront", "PinkBase",
        "YellowBaseRight", "BlueBase", "YellowBaseLeft",
    ];
    static readonly Color sClash = Color.Parse("#FF2A2A")!.Value;

    [Field] MapView mMap = null!;
    [Field] CoinFrenzyBlockManager mBlock = null!;
    [Field] CoinFrenzySpawnPosition mSeats = null!;
    [Field] Template collisionTemplate = null!;
    [Field] CoinFrenzyTimer coinFrenzyTimer = null!;
    [Field] Node spectatorUI = null!, overlayBg = null!;
    [Field] DragLesson mLesson = null!;
    [Field] Label teamTxt = null!;
    [Field] Button preSpectatorBtn = null!, nextSpectatorBtn = null!;

    readonly CoinFrenzyDragNDrop mInput = new();
    int iMyJumpTileIndex = -1, selectionCount, mChoosesIn;
    float mSinceRefresh, mSinceOpen;
    bool isInputEnable, mIsAskedIfSure;

    IReadOnlyList<CoinFrenzyTile> listTiles => mBlock.listTiles;
    static int Rounds => MatchRules.Of<PartyRules>().Gfg.Rounds;
    GoForGold? Coins => PartyRoom.State.FindOne(Types.TEAM, mBlock.Room).FindOne<GoForGold>(Types.GO_FOR_GOLD);
    static Color MyColor => GameManager.GetSquardColor(PartyRoom.MySquadId);
    int MySeat => SeatOf(PartyRoom.Me);

    public int GetCurrentWave() => Coins?.roundNo ?? 1;

    static int SeatOf(Actor? player) => CoinFrenzySpawnPosition.GetMyGridInfo(player).MyTileIndex;

    protected override void OnCreated()
    {
        spectatorUI.Active = PartyRoom.IsWatching;
        preSpectatorBtn.Tapped += () => SpectateTeam(-1);
        nextSpectatorBtn.Tapped += () => SpectateTeam(1);
        SpectateTeam(0);
        SpectateButtonEnable(true);
        if (PartyRoom.IsWatching) ShowMyFriendsRoom();
    }

    void ShowMyFriendsRoom()
    {
        var friend = PartyRoom.State.Players()
            .FirstOrDefault(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.PlayerIds()?.SEId ?? ""));
        if (friend is not null) SpectateTeam(CoinFrenzySpawnPosition.GetMyGridInfo(friend).MyBlockIndex);
    }

    static int WishOf(Actor? player) => (player.GetGFGPosition()?.nPosition ?? 0) - 1;

    /// <summary>Who left jumps no more, and is in nobody's way.</summary>
    IEnumerable<Actor> Sitting => PartyRoom.State.Players().Where(player => CoinFrenzySpawnPosition.IsIn(mBlock.Room, player));

    void SpectateTeam(int by)
    {
        mBlock.ShowTeamBlock(mBlock.iBlockPos + by);
        teamTxt.Text = ScriptLocalization.Format("ROOM {0}", mBlock.iBlockPos + 1);
        if (by == 0) return;
        SpectateButtonEnable(true);
        PlayerPlasedOnTile();
        InitBlockCoin();
    }

    /// <summary>Who watches stays where he looks while people are in the air.</summary>
    public void SpectateButtonEnable(bool isEnabled) => (preSpectatorBtn.Interactable, nextSpectatorBtn.Interactable) =
        (isEnabled && mBlock.iBlockPos > 0, isEnabled && mBlock.iBlockPos < Ids.TEAM_IDS.Count - 1);

    public void CoinSpinStage()
    {
        InitBlockCoin();
        foreach (var (i, tile) in listTiles.Index()) tile.ShowIndicator(i);
        QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Coins");
        PartyRoom.MyFigure?.RippleAnimation(true);
        if (GetCurrentWave() <= 1) RoundPopUpScreen.Announce(QZ_UI_Screen_Strings.START, 0, 0.6f);
    }

    public void ReturnToBaseStage()
    {
        PlayerPlasedOnTile();
        mBlock.ResetVariables();
    }

    public void PlayerPlasedOnTile()
    {
        // who is still in the air on a slow machine jumps no further
        StopRoutines();
        foreach (var figure in PartyRoom.Figures)
            if (figure.Player is { } player)
            {
                Tween.StopAll(figure.Node);
                figure.SpawnAt(mSeats.GetSpawnPos(player), false);
                figure.SetSortOrder(kSortOrder);
                figure.UpdatePlayerState(DPGPlayerState.GoForGoldIdleState);
            }
    }

    static void SetPlayerAnimationState(DPGPlayerState animeState)
    {
        foreach (var figure in PartyRoom.Figures) figure.UpdatePlayerState(animeState);
    }

    public void RoundOverlay()
    {
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(false);
        int round = GetCurrentWave();
        string hint = round == kFirstAlone && !PartyRoom.IsWatching && !CanShowAssist(round) ? QZ_UI_Screen_Strings.USE_VOICE_CHAT : "";
        RoundPopUpScreen.AnnounceRound(round, Rounds, 0, 1, hint);
        selectionCount = 0;
    }

    /// <summary>They lie there from the moment when they appear until all are back on their seats.</summary>
    public void InitBlockCoin()
    {
        bool areOut = PartyRoom.StatusOf(Ids.GFG_STATUS) is not (Statuses.GG_TEAM_REVEAL or Statuses.GG_ROUND_OVERLAY
            or Statuses.GG_RETURN_TO_BASE_STAGE or Statuses.GG_POINT_FEEDBACK_STAGE);
        if (areOut && Coins?.playGround is { Count: > 0 } coins) mBlock.InitBlockCoin(coins);
    }

    public void MainPlatformSelectionStage()
    {
        isInputEnable = !PartyRoom.IsWatching;
        // Who was away may have chosen before.
        (iMyJumpTileIndex, mChoosesIn) = (WishOf(PartyRoom.Me), GetCurrentWave());
        (mSinceRefresh, mSinceOpen) = (kRefresh, 0);
        SetPlayerAnimationState(DPGPlayerState.GoForGoldThinkState);
        PartyRoom.MyFigure?.RippleAnimation(true);
        if (Coins is not { roundNo: <= 1 } || !isInputEnable) return;
        string lesson = ScriptLocalization.Get("Drag to make your selection");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(lesson, 0, kLessonStays, false);
        mLesson.Show(listTiles[MySeat].Place, listTiles[kMiddle].Place);
    }

    public void PlatformEditStage()
    {
        isInputEnable = false;
        coinFrenzyTimer.ResetTimer();
        mInput.Stop();
        mLesson.Hide();
        ShowTilesOverlay(false);
        PartyRoom.MyFigure?.RippleAnimation(false);
        foreach (var tile in listTiles)
        {
            tile.ShowShine(false, default);
            tile.HideArrow();
        }
        foreach (var player in Sitting)
            PartyRoom.FigureOf(player.Id)?.UpdatePlayerState(WishOf(player) < 0 ? DPGPlayerState.GoForGoldIdleState : DPGPlayerState.GoForGoldReadyState);
    }

    protected override void OnFrame()
    {
        string stage = PartyRoom.StatusOf(Ids.GFG_STATUS);
        if (stage != Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && !isInputEnable) return;
        mSinceOpen += Clock.Delta;
        float left = stage == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && !PartyRoom.IsWatching ? PartyRoom.TimeLeft(Ids.GFG_STATUS) ?? 0 : 0;
        coinFrenzyTimer.SetTimer((int)MathF.Ceiling(left));
        if (isInputEnable) Choose();
        mSinceRefresh += Clock.Delta;
        if (mSinceRefresh < kRefresh) return;
        mSinceRefresh = 0;
        SetPlayerInReadyState();
    }

    void Choose()
    {
        var seat = listTiles[MySeat];
        var reach = listPlayerPosIndex[MySeat].ToDictionary(tile => tile, tile => listTiles[tile].Place);
        foreach (int tile in reach.Keys) listTiles[tile].ShowShine(tile != iMyJumpTileIndex, MyColor);
        if (mInput.DragAndDrop(seat.Place, reach) is { } chosen) Take(chosen);
        ShowTilesOverlay(mInput.Dragged is not null);
        if (mInput.Dragged is { } to)
        {
            mLesson.Hide();
            seat.ShowArrow(to, MyColor);
        }
        else if (iMyJumpTileIndex < 0) seat.HideArrow();
    }

    /// <summary>While I drag, all but my seat and what I can reach lies in the dark.</summary>
    void ShowTilesOverlay(bool shows)
    {
        if (overlayBg.Active == shows) return;
        overlayBg.Active = shows;
        if (shows) PartyRoom.MyFigure?.RippleAnimation(false);
        foreach (int tile in listPlayerPosIndex[MySeat].Append(MySeat)) listTiles[tile].ChangeOverlayUI(shows);
        // The lower jaw stays in front of the tiles.
        foreach (var jaw in mMap.All("platformFrontAnime")) jaw.GetBelow<Skeleton>(true)?.SortOrder = shows ? kJawOrder : 0;
    }

    void Take(int tile)
    {
        mLesson.Hide();
        if (tile < 0)
        {
            CoinWords.ConsoleFeedback(OutOfRange);
            return;
        }
        if (tile == iMyJumpTileIndex || PartyRoom.Me is not { } me) return;
        if (iMyJumpTileIndex >= 0) listTiles[iMyJumpTileIndex].ShowTarget(false, default);
        bool isChange = iMyJumpTileIndex >= 0, wasAsked = mIsAskedIfSure;
        iMyJumpTileIndex = tile;
        mIsAskedIfSure = false;
        if (IsWantedByOthers(tile)) AskIfSure();
        else if (wasAsked) CoinWords.Approve();
        else if (selectionCount < 2) CoinWords.ConsoleFeedback(isChange ? DragEdit : By(listTiles[tile], LowSelection, AvgSelection, MaxSelection));
        selectionCount++;
        QZ_SoundManager.Instance.PlayBeside("Frenzy_Select");
        listTiles[tile].TileAnimation(sBase[tile]);
        UpdateJumpPosition(me);
        mSinceRefresh = kRefresh;
    }

    bool IsWantedByOthers(int tile) => CanShowAssist(GetCurrentWave()) && Sitting.Any(player => !player.IsMe() && WishOf(player) == tile);

    /// <summary>Nobody praises a choice whose arrow is red.</summary>
    void AskIfSure()
    {
        if (!mIsAskedIfSure) CoinWords.AskIfSure();
        mIsAskedIfSure = true;
    }

    /// <summary>Tells the room where I want to jump.</summary>
    void UpdateJumpPosition(Actor me) =>
        me.SetGFGPosition(new GoForGoldPlayerPosition { nPosition = iMyJumpTileIndex + 1, roundScoreList = me.GetGFGPosition()?.roundScoreList ?? [] });

    /// <summary>The line may have broken before the room heard of my choice. That of an earlier round counts no more.</summary>
    public void TellAgain()
    {
        if (!isInputEnable || mChoosesIn != GetCurrentWave() || iMyJumpTileIndex < 0) return;
        if (PartyRoom.Me is { } me && WishOf(me) != iMyJumpTileIndex) UpdateJumpPosition(me);
    }

    static GFG_CONSOLE_MSG_TYPE By(CoinFrenzyTile tile, GFG_CONSOLE_MSG_TYPE low, GFG_CONSOLE_MSG_TYPE average, GFG_CONSOLE_MSG_TYPE most) =>
        tile.tileCoinType switch { TileCoinType.LOW => low, TileCoinType.MAX => most, _ => average };

    static bool CanShowAssist(int round) => PartyRoom.State.GeneralSettings()?.tutorialRounds >= round;

    /// <summary>So long can be seen what the others want; in the first round to the end.</summary>
    static double GetAssistDelay(int waveNo) => waveNo > 1 ? (double)(PartyRoom.State.GeneralSettings()?.tutorialDelay ?? 0) / waveNo : double.MaxValue;

    /// <summary>Everybody shows what he goes for, red where two would bump: time to bluff.</summary>
    void SetPlayerInReadyState()
    {
        var wishes = Sitting.Select(player => (Player: player, Tile: player.IsMe() ? iMyJumpTileIndex : WishOf(player)))
            .Where(wish => wish.Tile >= 0).ToList();
        int round = GetCurrentWave();
        bool showsOthers = CanShowAssist(round), isOver = mSinceOpen >= GetAssistDelay(round);
        foreach (var (player, tile) in wishes)
        {
            PartyRoom.FigureOf(player.Id)?.UpdatePlayerState(DPGPlayerState.GoForGoldReadyState);
            bool clashes = showsOthers && wishes.Exists(other => other.Player != player && other.Tile == tile);
            var color = clashes ? sClash : GameManager.GetSquardColor(player.PlayerIds()?.SquadId);
            if (player.IsMe()) listTiles[tile].ShowTarget(true, color);
            if (player.IsMe() && clashes) AskIfSure();
            if (!player.IsMe() && showsOthers) listTiles[SeatOf(player)].ShowArrowDirForOtherPlayer(listTiles[tile].Place, color, isOver);
            else if (player.IsMe() && mInput.Dragged is null) listTiles[SeatOf(player)].ShowArrow(listTiles[tile].Place, color);
        }
    }

    public void JumpStage()
    {
        coinFrenzyTimer.ResetTimer();
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(true);
        JumpByPlayer();
    }

    void JumpByPlayer()
    {
        if (!PartyRoom.IsWatching && WishOf(PartyRoom.Me) < 0) CoinWords.ConsoleFeedback(NoSelection);
        QZ_SoundManager.Instance.PlayAudioClip("Pane_Jump");
        if (Sitting.Any(player => WishOf(player) >= 0)) AnimatePlatform();
        foreach (var player in Sitting.ToList())
        {
            int tile = WishOf(player);
            if (!listPlayerPosIndex[SeatOf(player)].Contains(tile) || PartyRoom.FigureOf(player.Id) is not { } figure) continue;
            listTiles[tile].ShowTarget(false, default);
            Run(player.GetGFGPosition()!.isCollide ? Crash(figure, SeatOf(player), tile) : PlayerJumpTo(figure, SeatOf(player), tile));
        }
    }

    /// <summary>The chest gives way under those who jump and land.</summary>
    void AnimatePlatform()
    {
        foreach (string jaw in new[] { "platformBackAnime", "platformFrontAnime" })
            foreach (var part in mMap.All(jaw)) part.GetBelow<Skeleton>(true)?.Play(0, "ArenaFeedback", false);
    }

    IEnumerator PlayerJumpTo(DPGPlayerController figure, int seat, int tile)
    {
        var (from, to) = (listTiles[seat], listTiles[tile]);
        to.Run(to.CollecteCoinsBy());
        yield return Hop(figure, from, to.Place, sBase[seat], kHop);
        to.TileAnimation(sBase[tile]);
        if (figure.mainPlayer)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Collect");
            CoinWords.ConsoleFeedback(By(to, GetLowCoin, GetAvgCoin, GetMaxCoin));
        }
        yield return Wait.Seconds(kCheersAfter);
        figure.UpdatePlayerState(to.CoinCount == 0 ? DPGPlayerState.GoForGoldSulkState : DPGPlayerState.GoForGoldVictoryState);
        yield return Wait.Seconds(kStays - kCheersAfter);
        yield return BackToLastTile(figure, tile, seat);
    }

    IEnumerator BackToLastTile(DPGPlayerController figure, int tile, int seat)
    {
        yield return Hop(figure, listTiles[tile], listTiles[seat].Place, sBase[tile], kHop);
        listTiles[seat].TileAnimation(sBase[seat]);
        AnimatePlatform();
    }

    static Tween Hop(DPGPlayerController figure, CoinFrenzyTile from, Vector2 to, string clip, float time)
    {
        figure.UpdateDirection(to.X > figure.Node.WorldPosition.X + 0.1f ? Direction.RIGHT : Direction.LEFT);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldJumpState, true);
        from.TileAnimation(clip);
        return figure.Node.JumpTo(to, 1, 1, time).With(Ease.OutCubic);
    }

    /// <summary>Two heads meet in the air, and both fly back.</summary>
    IEnumerator Crash(DPGPlayerController figure, int seat, int tile)
    {
        var (from, to) = (listTiles[seat], listTiles[tile]);
        var way = Vector2.Normalize(from.Place - to.Place);
        figure.UpdateDirection(way.X > 0.1f ? Direction.LEFT : Direction.RIGHT);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashJumpState, true);
        from.TileAnimation(sBase[seat]);
        Schedule(() => Effects.Show(collisionTemplate, to.Place + new Vector2(0, 1)), kHeadsMeet);
        yield return figure.Node.JumpTo(to.Place + way * 0.45f, 1, 1, kCrashHop).With(Ease.InSine);
        if (figure.mainPlayer) QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Bump");
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashState);
        yield return figure.Node.JumpTo(from.Place, 1, 1, kCrashBack).With(Ease.InSine);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashEndState);
        if (figure.mainPlayer) CoinWords.ConsoleFeedback(By(to, Collide, Collide, CollideMax));
        yield return Wait.Seconds(0.967f);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldSulkState);
    }

    public void PointFeedbackStage()
    {
        SetPlayerAnimationState(DPGPlayerState.GoForGoldIdleState);
        PartyMessages.UpdateSquadScore(GetCurrentWave(), Rounds, player => CoinFrenzySpawnPosition.IsIn(mBlock.Room, player) ? Last(player) : 0);
        GetMySquadScoreInfo();
        DPGGameManager.Instance?.RemoveLeftPlayers();
    }

    /// <summary>Beside the faces of my squad: what each has won in this round, and with it in this game.</summary>
    static void GetMySquadScoreInfo()
    {
        foreach (var (id, widget) in SquadPlayerStatusManager.Instance?.listSquads ?? [])
            if (PartyRoom.State.GetActorPlayer(id) is { } mate)
                widget.ShowAndUpdateRoundScore(Last(mate), mate.ScoreCurrentMiniGame(Ids.GFG_STATUS)?.Score ?? 0);
    }

    static int Last(Actor player) =>
        int.TryParse(player.GetGFGPosition()?.roundScoreList.LastOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int points) ? points : 0;

    /// <summary>Goes for the richest tile that nobody else wants yet.</summary>
    public void PlayForMe(DPGPlayerController me)
    {
        if (!isInputEnable || iMyJumpTileIndex >= 0 || mSinceOpen < kBotThinks) return;
        var taken = Sitting.Where(player => !player.IsMe()).Select(WishOf).ToHashSet();
        Take(listPlayerPosIndex[MySeat].OrderBy(taken.Contains).ThenByDescending(tile => listTiles[tile].CoinCount).First());
    }
}
