using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.GFG_CONSOLE_MSG_TYPE;

namespace Client;

/// <summary>Runs Coin Frenzy on the client: up to four players sit on a block of tiles, choose other tiles, and all jump at the same time.</summary>
public sealed class CoinFrenzyGridManager : Component
{
    const int kSortOrder = 30, kVoiceHintRound = 2, kMiddleTile = 4, kJawSortOrder = 20, kCommentedSelections = 2;
    const float kRefreshInterval = 0.25f, kJumpTime = 0.733f, kCrashJumpTime = 0.567f, kCollisionDelay = 0.45f, kCrashReturnTime = 0.333f, kAutopilotDelay = 2;
    const float kCheerDelay = 0.35f, kStayTime = 1.35f, kHintTime = 3.5f, kJumpHeight = 1, kCrashEndTime = 0.967f, kCrashDistance = 0.45f;

    /// <summary>Jumps that lead less than this to the side count as straight up or down.</summary>
    const float kMinSideways = 0.1f;

    /// <summary>Tiles that can be reached from each seat. Seats and tiles are indices in the block.</summary>
    static readonly Dictionary<int, int[]> listPlayerPosIndex = new() { [1] = [0, 2, 4], [3] = [0, 4, 6], [5] = [2, 4, 8], [7] = [4, 6, 8] };

    /// <summary>Names of the animations that the tiles play, by tile index. A tile gives way when a player chooses it, jumps from it or lands on it.</summary>
    static readonly string[] sTileClips =
    [
        "YellowBaseRight", "GreenBase", "YellowBaseLeft", "OrangeBase", "YellowBaseFront", "PinkBase",
        "YellowBaseRight", "BlueBase", "YellowBaseLeft",
    ];
    static readonly Color sClashColor = Color.Parse("#FF2A2A")!.Value;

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
    int iMyJumpTileIndex = -1, selectionCount, mChoiceRound;

    /// <summary>Seconds since the arrows were last updated. Set to <see cref="kRefreshInterval"/> to update them without delay.</summary>
    float mSinceRefresh;

    /// <summary>Seconds since this round's choice of tiles began, or since the client joined it.</summary>
    float mSinceOpen;
    bool isInputEnable, mIsAskedIfSure;

    IReadOnlyList<CoinFrenzyTile> listTiles => mBlock.listTiles;
    static int Rounds => MatchRules.Of<PartyRules>().Gfg.Rounds;
    GoForGold? Coins => PartyRoom.State.FindOne(Types.TEAM, mBlock.TeamId).FindOne<GoForGold>(Types.GO_FOR_GOLD);
    static Color MyColor => GameManager.GetSquardColor(PartyRoom.MySquadId);
    int MySeat => SeatOf(PartyRoom.Me);

    public int GetCurrentWave() => Coins?.roundNo ?? 1;

    static int SeatOf(Actor? player) => CoinFrenzySpawnPosition.GetMyGridInfo(player).MyTileIndex;

    protected override void OnCreated()
    {
        spectatorUI.Active = PartyRoom.IsWatching;
        preSpectatorBtn.Tapped += () => SpectateTeam(by: -1);
        nextSpectatorBtn.Tapped += () => SpectateTeam(by: 1);
        ShowBlock(mBlock.iBlockPos);
        SpectateButtonEnable(true);
        if (PartyRoom.IsWatching) ShowMyFriendsRoom();
    }

    void ShowMyFriendsRoom()
    {
        var friend = PartyRoom.State.Players()
            .FirstOrDefault(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.PlayerIds()?.SEId ?? ""));
        if (friend is null) return;
        // The first block is on screen until now, so the friend's index is also the number of blocks to move on.
        int blocksToMove = CoinFrenzySpawnPosition.GetMyGridInfo(friend).MyBlockIndex;
        if (blocksToMove > 0) SpectateTeam(blocksToMove);
    }

    /// <summary>Index of the tile that a player has chosen; -1 for none. The room counts the tiles from 1.</summary>
    static int ChoiceOf(Actor? player) => (player.GetGFGPosition()?.nPosition ?? 0) - 1;

    /// <summary>The players at the block on screen, without those who have left.</summary>
    IEnumerable<Actor> BlockPlayers => PartyRoom.State.Players().Where(player => CoinFrenzySpawnPosition.IsIn(mBlock.TeamId, player));

    /// <summary>Shows another block to a spectator.</summary>
    /// <param name="by">Number of blocks to move on, or back if below 0.</param>
    void SpectateTeam(int by)
    {
        ShowBlock(mBlock.iBlockPos + by);
        SpectateButtonEnable(true);
        PlayerPlasedOnTile();
        InitBlockCoin();
    }

    /// <summary>Shows the colours and the label of a block. Only spectators can see another block than their own.</summary>
    void ShowBlock(int index)
    {
        mBlock.ShowTeamBlock(index);
        teamTxt.Text = ScriptLocalization.Format("ROOM {0}", mBlock.iBlockPos + 1);
    }

    /// <summary>Enables or disables the buttons with which spectators change the block. They are disabled while players are jumping.</summary>
    public void SpectateButtonEnable(bool isEnabled)
    {
        preSpectatorBtn.Interactable = isEnabled && mBlock.iBlockPos > 0;
        nextSpectatorBtn.Interactable = isEnabled && mBlock.iBlockPos < Ids.TEAM_IDS.Count - 1;
    }

    public void CoinSpinStage()
    {
        InitBlockCoin();
        foreach (var (i, tile) in listTiles.Index()) tile.ShowIndicator(i);
        QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Coins");
        PartyRoom.MyFigure?.RippleAnimation(animate: true);
        if (GetCurrentWave() <= 1) RoundPopUpScreen.Announce(QZ_UI_Screen_Strings.START, after: 0, stays: 0.6f);
    }

    public void ReturnToBaseStage()
    {
        PlayerPlasedOnTile();
        mBlock.ResetVariables();
    }

    /// <summary>Puts all players on their seats at once, and ends their jumps.</summary>
    public void PlayerPlasedOnTile()
    {
        // On a slow machine, players may still be jumping.
        StopRoutines();
        foreach (var figure in PartyRoom.Figures)
            if (figure.Player is { } player)
            {
                Tween.StopAll(figure.Node);
                figure.SpawnAt(mSeats.GetSpawnPos(player), withAnimation: false);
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
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(isLarge: false);
        int round = GetCurrentWave();
        // Players who don't see the choices of the others have to talk to them.
        bool suggestsVoiceChat = round == kVoiceHintRound && !CanShowAssist(round) && !PartyRoom.IsWatching;
        string hint = suggestsVoiceChat ? QZ_UI_Screen_Strings.USE_VOICE_CHAT : "";
        RoundPopUpScreen.AnnounceRound(round, Rounds, after: 0, stays: 1, hint);
        selectionCount = 0;
    }

    /// <summary>Shows the coins of the block, in all stages that have them.</summary>
    public void InitBlockCoin()
    {
        bool hasCoins = PartyRoom.StatusOf(Ids.GFG_STATUS) is not (Statuses.GG_TEAM_REVEAL or Statuses.GG_ROUND_OVERLAY
            or Statuses.GG_RETURN_TO_BASE_STAGE or Statuses.GG_POINT_FEEDBACK_STAGE);
        if (hasCoins && Coins?.playGround is { Count: > 0 } coins) mBlock.InitBlockCoin(coins);
    }

    public void MainPlatformSelectionStage()
    {
        isInputEnable = !PartyRoom.IsWatching;
        // A player who has just reconnected may already have chosen a tile in this round.
        iMyJumpTileIndex = ChoiceOf(PartyRoom.Me);
        mChoiceRound = GetCurrentWave();
        mSinceRefresh = kRefreshInterval;
        mSinceOpen = 0;
        SetPlayerAnimationState(DPGPlayerState.GoForGoldThinkState);
        PartyRoom.MyFigure?.RippleAnimation(animate: true);
        bool isFirstRound = Coins is { roundNo: <= 1 };
        if (!isFirstRound || !isInputEnable) return;
        string lesson = ScriptLocalization.Get("Drag to make your selection");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(lesson, showDelay: 0, kHintTime, shouldFlashText: false);
        mLesson.Show(listTiles[MySeat].Place, listTiles[kMiddleTile].Place);
    }

    public void PlatformEditStage()
    {
        isInputEnable = false;
        coinFrenzyTimer.ResetTimer();
        mInput.Stop();
        mLesson.Hide();
        ShowTilesOverlay(false);
        PartyRoom.MyFigure?.RippleAnimation(animate: false);
        foreach (var tile in listTiles)
        {
            tile.ShowShine(show: false, color: default);
            tile.HideArrow();
        }
        foreach (var player in BlockPlayers)
            PartyRoom.FigureOf(player.Id)?.UpdatePlayerState(ChoiceOf(player) < 0 ? DPGPlayerState.GoForGoldIdleState : DPGPlayerState.GoForGoldReadyState);
    }

    protected override void OnFrame()
    {
        string stage = PartyRoom.StatusOf(Ids.GFG_STATUS);
        bool isSelection = stage == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE;
        // Players can still choose in some of the stages after the selection.
        if (!isSelection && !isInputEnable) return;
        mSinceOpen += Clock.Delta;
        float secondsLeft = 0;
        if (isSelection && !PartyRoom.IsWatching) secondsLeft = PartyRoom.TimeLeft(Ids.GFG_STATUS) ?? 0;
        coinFrenzyTimer.SetTimer((int)MathF.Ceiling(secondsLeft));
        if (isInputEnable) Choose();
        mSinceRefresh += Clock.Delta;
        if (mSinceRefresh < kRefreshInterval) return;
        mSinceRefresh = 0;
        SetPlayerInReadyState();
    }

    void Choose()
    {
        var seat = listTiles[MySeat];
        var reach = listPlayerPosIndex[MySeat].ToDictionary(tile => tile, tile => listTiles[tile].Place);
        foreach (int tile in reach.Keys) listTiles[tile].ShowShine(show: tile != iMyJumpTileIndex, MyColor);
        if (mInput.DragAndDrop(seat.Place, reach) is { } chosen) SelectTile(chosen);
        ShowTilesOverlay(mInput.Dragged is not null);
        if (mInput.Dragged is { } to)
        {
            mLesson.Hide();
            seat.ShowArrow(to, MyColor);
        }
        else if (iMyJumpTileIndex < 0) seat.HideArrow();
    }

    /// <summary>While the player is dragging, darkens everything but their seat and the tiles in reach.</summary>
    void ShowTilesOverlay(bool shows)
    {
        if (overlayBg.Active == shows) return;
        overlayBg.Active = shows;
        if (shows) PartyRoom.MyFigure?.RippleAnimation(animate: false);
        foreach (int tile in listPlayerPosIndex[MySeat].Append(MySeat)) listTiles[tile].ChangeOverlayUI(shows);
        // The lower jaw of the chest must stay in front of the raised tiles.
        foreach (var jaw in mMap.All("platformFrontAnime")) jaw.GetBelow<Skeleton>(includeInactive: true)?.SortOrder = shows ? kJawSortOrder : 0;
    }

    void SelectTile(int tile)
    {
        mLesson.Hide();
        // The player has chosen a direction in which there is no tile.
        if (tile < 0)
        {
            CoinComments.ConsoleFeedback(OutOfRange);
            return;
        }
        if (tile == iMyJumpTileIndex || PartyRoom.Me is not { } me) return;
        bool isChange = iMyJumpTileIndex >= 0;
        if (isChange) listTiles[iMyJumpTileIndex].ShowTarget(show: false, color: default);
        iMyJumpTileIndex = tile;
        CommentOn(tile, isChange);
        selectionCount++;
        QZ_SoundManager.Instance.PlayBeside("Frenzy_Select");
        listTiles[tile].TileAnimation(sTileClips[tile]);
        UpdateJumpPosition(me);
        mSinceRefresh = kRefreshInterval;
    }

    /// <summary>
    /// Comments on the player's new choice: warns of a collision, or approves if the previous choice was the one with a warning. Any other choice gets a
    /// comment only if it is one of the first in this round.
    /// </summary>
    void CommentOn(int tile, bool isChange)
    {
        bool wasAsked = mIsAskedIfSure;
        mIsAskedIfSure = false;
        if (IsWantedByOthers(tile)) AskIfSure();
        else if (wasAsked) CoinComments.Approve();
        else if (selectionCount < kCommentedSelections)
        {
            var firstChoice = MessageFor(listTiles[tile], LowSelection, AvgSelection, MaxSelection);
            CoinComments.ConsoleFeedback(isChange ? DragEdit : firstChoice);
        }
    }

    bool IsWantedByOthers(int tile) => CanShowAssist(GetCurrentWave()) && BlockPlayers.Any(player => !player.IsMe() && ChoiceOf(player) == tile);

    /// <summary>Warns the player, once for each choice, that somebody else has chosen the same tile.</summary>
    void AskIfSure()
    {
        if (!mIsAskedIfSure) CoinComments.AskIfSure();
        mIsAskedIfSure = true;
    }

    /// <summary>Sends the player's choice to the room.</summary>
    void UpdateJumpPosition(Actor me) =>
        me.SetGFGPosition(new GoForGoldPlayerPosition { nPosition = iMyJumpTileIndex + 1, roundScoreList = me.GetGFGPosition()?.roundScoreList ?? [] });

    /// <summary>Sends the player's choice again if it got lost with the connection, unless a new round has begun since.</summary>
    public void ResendChoice()
    {
        if (!isInputEnable || mChoiceRound != GetCurrentWave() || iMyJumpTileIndex < 0) return;
        if (PartyRoom.Me is { } me && ChoiceOf(me) != iMyJumpTileIndex) UpdateJumpPosition(me);
    }

    static GFG_CONSOLE_MSG_TYPE MessageFor(CoinFrenzyTile tile, GFG_CONSOLE_MSG_TYPE low, GFG_CONSOLE_MSG_TYPE average, GFG_CONSOLE_MSG_TYPE most) =>
        tile.tileCoinType switch { TileCoinType.LOW => low, TileCoinType.MAX => most, _ => average };

    static bool CanShowAssist(int round) => PartyRoom.State.GeneralSettings()?.tutorialRounds >= round;

    /// <summary>Seconds for which the choices of the others can be seen. In the first round they can be seen until the end.</summary>
    static double GetAssistDelay(int waveNo)
    {
        if (waveNo <= 1) return double.MaxValue;
        double delay = PartyRoom.State.GeneralSettings()?.tutorialDelay ?? 0;
        return delay / waveNo;
    }

    /// <summary>Shows arrows to the chosen tiles, in red where players would collide. After the first round, the arrows of others soon disappear.</summary>
    void SetPlayerInReadyState()
    {
        var choices = BlockPlayers.Select(player => (Player: player, Tile: LatestChoiceOf(player))).Where(choice => choice.Tile >= 0).ToList();
        int round = GetCurrentWave();
        bool showsOthers = CanShowAssist(round);
        bool isAssistOver = mSinceOpen >= GetAssistDelay(round);
        foreach (var (player, tile) in choices)
        {
            PartyRoom.FigureOf(player.Id)?.UpdatePlayerState(DPGPlayerState.GoForGoldReadyState);
            bool clashes = showsOthers && choices.Exists(other => other.Player != player && other.Tile == tile);
            var color = clashes ? sClashColor : GameManager.GetSquardColor(player.PlayerIds()?.SquadId);
            var seat = listTiles[SeatOf(player)];
            if (player.IsMe()) ShowMyChoice(seat, listTiles[tile], color, clashes);
            // Once the help is over, the arrow blinks and disappears. ShowArrowDirForOtherPlayer then does nothing until the next round.
            else if (showsOthers) seat.ShowArrowDirForOtherPlayer(listTiles[tile].Place, color, isLast: isAssistOver);
        }

        // The room may not know the local player's last choice yet.
        int LatestChoiceOf(Actor player) => player.IsMe() ? iMyJumpTileIndex : ChoiceOf(player);
    }

    void ShowMyChoice(CoinFrenzyTile seat, CoinFrenzyTile chosen, Color color, bool clashes)
    {
        chosen.ShowTarget(show: true, color);
        if (clashes) AskIfSure();
        // During a drag, the arrow follows the pointer.
        if (mInput.Dragged is null) seat.ShowArrow(chosen.Place, color);
    }

    public void JumpStage()
    {
        coinFrenzyTimer.ResetTimer();
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(isLarge: true);
        JumpByPlayer();
    }

    void JumpByPlayer()
    {
        if (!PartyRoom.IsWatching && ChoiceOf(PartyRoom.Me) < 0) CoinComments.ConsoleFeedback(NoSelection);
        QZ_SoundManager.Instance.PlayAudioClip("Pane_Jump");
        if (BlockPlayers.Any(player => ChoiceOf(player) >= 0)) AnimatePlatform();
        foreach (var player in BlockPlayers.ToList())
        {
            int tile = ChoiceOf(player);
            bool hasChosen = listPlayerPosIndex[SeatOf(player)].Contains(tile);
            if (!hasChosen || PartyRoom.FigureOf(player.Id) is not { } figure) continue;
            listTiles[tile].ShowTarget(show: false, color: default);
            bool collides = player.GetGFGPosition()!.isCollide;
            Run(collides ? Crash(figure, SeatOf(player), tile) : PlayerJumpTo(figure, SeatOf(player), tile));
        }
    }

    /// <summary>Moves the lid and the lower jaw of the treasure chest in which the tiles lie. Called when players jump or land.</summary>
    void AnimatePlatform()
    {
        foreach (string jaw in new[] { "platformBackAnime", "platformFrontAnime" })
            foreach (var part in mMap.All(jaw)) part.GetBelow<Skeleton>(includeInactive: true)?.Play(track: 0, "ArenaFeedback", loop: false);
    }

    IEnumerator PlayerJumpTo(DPGPlayerController figure, int seat, int tile)
    {
        var from = listTiles[seat];
        var to = listTiles[tile];
        // Runs beside the jump: the coins disappear only after the player has landed.
        to.Run(to.CollecteCoinsBy());
        yield return Hop(figure, from, to.Place, sTileClips[seat], kJumpTime);
        to.TileAnimation(sTileClips[tile]);
        if (figure.mainPlayer)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Collect");
            CoinComments.ConsoleFeedback(MessageFor(to, GetLowCoin, GetAvgCoin, GetMaxCoin));
        }
        yield return Wait.Seconds(kCheerDelay);
        // CoinCount is still the number of coins before the player took them.
        figure.UpdatePlayerState(to.CoinCount == 0 ? DPGPlayerState.GoForGoldSulkState : DPGPlayerState.GoForGoldVictoryState);
        yield return Wait.Seconds(kStayTime - kCheerDelay);
        yield return BackToLastTile(figure, tile, seat);
    }

    IEnumerator BackToLastTile(DPGPlayerController figure, int tile, int seat)
    {
        yield return Hop(figure, listTiles[tile], listTiles[seat].Place, sTileClips[tile], kJumpTime);
        listTiles[seat].TileAnimation(sTileClips[seat]);
        AnimatePlatform();
    }

    static Tween Hop(DPGPlayerController figure, CoinFrenzyTile from, Vector2 to, string clip, float time)
    {
        bool jumpsRight = to.X > figure.Node.WorldPosition.X + kMinSideways;
        figure.UpdateDirection(jumpsRight ? Direction.RIGHT : Direction.LEFT);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldJumpState, force: true);
        from.TileAnimation(clip);
        return figure.Node.JumpTo(to, kJumpHeight, jumps: 1, time).With(Ease.OutCubic);
    }

    /// <summary>Animates a jump that ends in a collision, after which the player flies back to the seat.</summary>
    IEnumerator Crash(DPGPlayerController figure, int seat, int tile)
    {
        var from = listTiles[seat];
        var to = listTiles[tile];
        var backToSeat = Vector2.Normalize(from.Place - to.Place);
        bool jumpsLeft = backToSeat.X > kMinSideways;
        figure.UpdateDirection(jumpsLeft ? Direction.LEFT : Direction.RIGHT);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashJumpState, force: true);
        from.TileAnimation(sTileClips[seat]);
        Schedule(() => Effects.Show(collisionTemplate, to.Place + new Vector2(0, 1)), kCollisionDelay);
        yield return figure.Node.JumpTo(to.Place + backToSeat * kCrashDistance, kJumpHeight, jumps: 1, kCrashJumpTime).With(Ease.InSine);
        if (figure.mainPlayer) QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Bump");
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashState);
        yield return figure.Node.JumpTo(from.Place, kJumpHeight, jumps: 1, kCrashReturnTime).With(Ease.InSine);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldCrashEndState);
        if (figure.mainPlayer) CoinComments.ConsoleFeedback(MessageFor(to, Collide, Collide, CollideMax));
        yield return Wait.Seconds(kCrashEndTime);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldSulkState);
    }

    public void PointFeedbackStage()
    {
        SetPlayerAnimationState(DPGPlayerState.GoForGoldIdleState);
        PartyMessages.UpdateSquadScore(GetCurrentWave(), Rounds, PointsInBlock);
        GetMySquadScoreInfo();
        DPGGameManager.Instance?.RemoveLeftPlayers();

        // Players at other blocks aren't on screen, so no points fly from them.
        int PointsInBlock(Actor player) => CoinFrenzySpawnPosition.IsIn(mBlock.TeamId, player) ? LastRoundPoints(player) : 0;
    }

    /// <summary>Despite its name, shows next to the portraits of the squad what each member has won in this round, and in this game so far.</summary>
    static void GetMySquadScoreInfo()
    {
        foreach (var (id, widget) in SquadPlayerStatusManager.Instance?.listSquads ?? [])
            if (PartyRoom.State.GetActorPlayer(id) is { } mate)
                widget.ShowAndUpdateRoundScore(LastRoundPoints(mate), mate.ScoreCurrentMiniGame(Ids.GFG_STATUS)?.Score ?? 0);
    }

    static int LastRoundPoints(Actor player) =>
        int.TryParse(player.GetGFGPosition()?.roundScoreList.LastOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int points) ? points : 0;

    /// <summary>Chooses a tile for the autopilot: the one with the most coins, if possible among those that nobody else has chosen.</summary>
    public void PlayForMe(DPGPlayerController me)
    {
        if (!isInputEnable || iMyJumpTileIndex >= 0 || mSinceOpen < kAutopilotDelay) return;
        var taken = BlockPlayers.Where(player => !player.IsMe()).Select(ChoiceOf).ToHashSet();
        var bestFirst = listPlayerPosIndex[MySeat].OrderBy(taken.Contains).ThenByDescending(tile => listTiles[tile].CoinCount);
        SelectTile(bestFirst.First());
    }
}
