using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.GFG_CONSOLE_MSG_TYPE;

namespace Client;

/// <summary>Coin frenzy: four sit round a block of tiles, choose, and jump at the same time.</summary>
public sealed class CoinFrenzyGridManager : PartyStage
{
    const int kRooms = 4, kSortOrder = 30, kRounds = 5, kFirstAlone = 2, kMiddle = 4, kJawOrder = 20;
    const float kRefresh = 0.25f, kHop = 0.733f, kCrashHop = 0.567f, kHeadsMeet = 0.45f, kCrashBack = 0.333f, kStays = 3.5f, kAway = 40, kBotThinks = 2;

    /// <summary>The tiles next to each seat.</summary>
    static readonly Dictionary<int, int[]> sReach = new() { [1] = [0, 2, 4], [3] = [0, 4, 6], [5] = [2, 4, 8], [7] = [4, 6, 8] };
    static readonly string[] sBase =
    [
        "YellowBaseRight", "GreenBase", "YellowBaseLeft", "OrangeBase", "YellowBaseFront", "PinkBase",
        "YellowBaseRight", "BlueBase", "YellowBaseLeft",
    ];
    static readonly Color sClash = Color.Parse("#FF2A2A")!.Value;

    [Field] MapView mMap = null!;
    [Field] Template mTile = null!, collisionTemplate = null!;
    [Field] CoinFrenzyTimer coinFrenzyTimer = null!;
    [Field] Node spectatorUI = null!, overlayBg = null!;
    [Field] DragLesson mLesson = null!;
    [Field] Label teamTxt = null!;
    [Field] Button preSpectatorBtn = null!, nextSpectatorBtn = null!;

    readonly List<CoinFrenzyTile> listTiles = [];
    readonly CoinFrenzyDragNDrop mInput = new();
    int mWish = -1, mChanges, mWatched;
    float mSinceRefresh, mSinceOpen;
    bool isInputEnable;

    protected override string StatusId => Ids.GFG_STATUS;
    public override bool KeepsFigures => PartyRoom.PartyStatus == Statuses.DPG_IN_MINIGAME;

    string Room => PartyRoom.IsWatching ? Ids.TEAM_IDS[mWatched] : PartyRoom.Me.PlayerIds()?.TeamId ?? Ids.TEAM_IDS[0];
    GoForGold? Coins => PartyRoom.State.FindOne(Types.TEAM, Room).FindOne<GoForGold>(Types.GO_FOR_GOLD);
    static Color MyColor => GameManager.GetSquardColor(PartyRoom.MySquadId);
    int MySeat => SeatOf(PartyRoom.Me);

    protected override void OnCreated()
    {
        foreach (var look in mMap.All("listTiles"))
        {
            var tile = mTile.Make(Node).Get<CoinFrenzyTile>()!;
            tile.Node.Active = true;
            tile.Node.WorldPosition = look.WorldPosition;
            tile.Look = look;
            listTiles.Add(tile);
        }
        spectatorUI.Active = PartyRoom.IsWatching;
        preSpectatorBtn.Tapped += () => SpectateTeam(-1);
        nextSpectatorBtn.Tapped += () => SpectateTeam(1);
        SpectateTeam(0);
        SpectateButtonEnable(true);
        if (PartyRoom.IsWatching) ShowMyFriendsRoom();
    }

    /// <summary>The room knows who sits where.</summary>
    static int SeatOf(Actor? player) => player.GetGFGPosition() is { cPosition: > 0 } sits ? sits.cPosition - 1 : 1;

    static int IndexOf(string room) => Ids.TEAM_IDS.Index().FirstOrDefault(known => known.Item == room).Index;

    void ShowMyFriendsRoom()
    {
        var friend = PartyRoom.State.Players()
            .FirstOrDefault(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.PlayerIds()?.SEId ?? ""));
        if (friend is not null) SpectateTeam(IndexOf(friend.PlayerIds()!.TeamId));
    }

    /// <summary>Where each squad sits round a chest of its own, all tiles have its colour.</summary>
    void SetTileColor()
    {
        if (PartyRoom.State.Game().FindOne<GoForGoldMode>(Types.GO_FOR_GOLD_SQUAD) is not { GFGSquadMode: true }) return;
        if (DPGUIColorInfoHandler.Instance.m_teamColorInfo.ElementAtOrDefault(IndexOf(Room)) is not { } squad) return;
        listTiles.ForEach(tile => tile.SetPlaformColor(squad.TeamId));
    }

    /// <summary>Who sits in another room is out of the picture.</summary>
    public override Vector2 StartOf(Actor player) => player.PlayerIds()?.TeamId == Room ? listTiles[SeatOf(player)].Place : new(0, kAway);

    static int WishOf(Actor player) => (player.GetGFGPosition()?.nPosition ?? 0) - 1;

    IEnumerable<Actor> Sitting =>
        PartyRoom.State.Players().Concat(PartyRoom.State.leftPlayers() ?? []).Where(player => player.PlayerIds()?.TeamId == Room);

    void SpectateTeam(int by)
    {
        mWatched = Math.Clamp(mWatched + by, 0, kRooms - 1);
        teamTxt.Text = ScriptLocalization.Format("ROOM {0}", mWatched + 1);
        SetTileColor();
        if (by == 0) return;
        SpectateButtonEnable(true);
        PlayerPlasedOnTile();
        InitBlockCoin();
    }

    /// <summary>Who watches stays where he looks while people are in the air.</summary>
    void SpectateButtonEnable(bool isEnabled) =>
        (preSpectatorBtn.Interactable, nextSpectatorBtn.Interactable) = (isEnabled && mWatched > 0, isEnabled && mWatched < kRooms - 1);

    protected override void Show(string stage, bool isLive)
    {
        SpectateButtonEnable(stage is not (Statuses.GG_JUMP_STAGE or Statuses.GG_COIN_INVISIBLE_STAGE or Statuses.GG_RETURN_TO_BASE_STAGE));
        if (!isLive) PlayerPlasedOnTile();
        if (!isLive && stage is not (Statuses.GG_TEAM_REVEAL or Statuses.GG_ROUND_OVERLAY or Statuses.GG_POINT_FEEDBACK_STAGE)) InitBlockCoin();
        switch (stage)
        {
            case Statuses.GG_TEAM_REVEAL: PlayerPlasedOnTile(); break;
            case Statuses.GG_ROUND_OVERLAY: RoundOverlay(); break;
            case Statuses.GG_COIN_SPIN_STAGE:
                InitBlockCoin();
                foreach (var (i, tile) in listTiles.Index()) tile.ShowIndicator(i);
                QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Coins");
                break;
            case Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE: MainPlatformSelectionStage(); break;
            case Statuses.GG_PLATFORM_PRESELECTION_STAGE or Statuses.GG_PLATFORM_SELECTION_STAGE or Statuses.GG_PLATFORM_READY_STAGE when !isLive:
                MainPlatformSelectionStage();
                break;
            case Statuses.GG_PLATFORM_EDIT_STAGE: PlatformEditStage(); break;
            case Statuses.GG_JUMP_STAGE: JumpByPlayer(); break;
            case Statuses.GG_RETURN_TO_BASE_STAGE:
                PlayerPlasedOnTile();
                listTiles.ForEach(tile => tile.ResetVariables());
                break;
            case Statuses.GG_POINT_FEEDBACK_STAGE: PointFeedbackStage(); break;
        }
    }

    void PlayerPlasedOnTile()
    {
        foreach (var figure in PartyRoom.Figures)
            if (figure.Player is { } player)
            {
                Tween.StopAll(figure.Node);
                figure.SpawnAt(StartOf(player), false);
                figure.SetSortOrder(kSortOrder);
                figure.UpdatePlayerState(DPGPlayerState.GoForGoldIdleState);
            }
    }

    void RoundOverlay()
    {
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(false);
        int round = Coins?.roundNo ?? 1;
        string hint = round == kFirstAlone && !PartyRoom.IsWatching && !CanShowAssist(round) ? QZ_UI_Screen_Strings.USE_VOICE_CHAT : "";
        RoundPopUpScreen.Announce(round == kRounds ? QZ_UI_Screen_Strings.FINAL_ROUND : $"{QZ_UI_Screen_Strings.ROUND} {round}", 0, 1, hint);
        (mWish, mChanges) = (-1, 0);
    }

    void InitBlockCoin()
    {
        if (Coins?.playGround is not { Count: > 0 } coins) return;
        foreach (var (i, count) in coins.Take(listTiles.Count).Index()) listTiles[i].InitTileWithCoins(count, coins.Max(), coins.Min());
    }

    void MainPlatformSelectionStage()
    {
        isInputEnable = !PartyRoom.IsWatching;
        (mSinceRefresh, mSinceOpen) = (kRefresh, 0);
        foreach (var figure in PartyRoom.Figures) figure.UpdatePlayerState(DPGPlayerState.GoForGoldThinkState);
        PartyRoom.MyFigure?.RippleAnimation(true);
        if (Coins is not { roundNo: <= 1 } || !isInputEnable) return;
        string lesson = ScriptLocalization.Get("Drag to make your selection");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(lesson, 0, kStays, false);
        mLesson.Show(listTiles[MySeat].Place, listTiles[kMiddle].Place);
    }

    void PlatformEditStage()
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
        string stage = PartyRoom.StatusOf(StatusId);
        if (stage != Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && !isInputEnable) return;
        mSinceOpen += Clock.Delta;
        float left = stage == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && !PartyRoom.IsWatching ? PartyRoom.TimeLeft(StatusId) ?? 0 : 0;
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
        var reach = sReach[MySeat].ToDictionary(tile => tile, tile => listTiles[tile].Place);
        foreach (int tile in reach.Keys) listTiles[tile].ShowShine(tile != mWish, MyColor);
        if (mInput.Choose(seat.Place, reach) is { } chosen) Take(chosen);
        ShowTilesOverlay(mInput.Dragged is not null);
        if (mInput.Dragged is { } to)
        {
            mLesson.Hide();
            seat.ShowArrow(to, MyColor);
        }
        else if (mWish < 0) seat.HideArrow();
    }

    /// <summary>While I drag, all but my seat and what I can reach lies in the dark.</summary>
    void ShowTilesOverlay(bool shows)
    {
        if (overlayBg.Active == shows) return;
        overlayBg.Active = shows;
        foreach (int tile in sReach[MySeat].Append(MySeat)) listTiles[tile].ChangeOverlayUI(shows);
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
        if (tile == mWish || PartyRoom.Me is not { } me) return;
        if (mWish >= 0) listTiles[mWish].ShowTarget(false, default);
        bool isChange = mWish >= 0;
        mWish = tile;
        if (mChanges++ < 2) CoinWords.ConsoleFeedback(isChange ? DragEdit : By(listTiles[tile], LowSelection, AvgSelection, MaxSelection));
        QZ_SoundManager.Instance.PlayAudioClip("Frenzy_Select");
        listTiles[tile].TileAnimation(sBase[tile]);
        me.SetGFGPosition(new GoForGoldPlayerPosition { nPosition = tile + 1, roundScoreList = me.GetGFGPosition()?.roundScoreList ?? [] });
        mSinceRefresh = kRefresh;
    }

    static GFG_CONSOLE_MSG_TYPE By(CoinFrenzyTile tile, GFG_CONSOLE_MSG_TYPE low, GFG_CONSOLE_MSG_TYPE average, GFG_CONSOLE_MSG_TYPE most) =>
        tile.tileCoinType switch { TileCoinType.LOW => low, TileCoinType.MAX => most, _ => average };

    static bool CanShowAssist(int round) => PartyRoom.State.GeneralSettings()?.tutorialRounds >= round;

    /// <summary>What the others want can be seen for a while, each round more shortly; in the first one to the end.</summary>
    static bool IsAssistOver(int round, float since) => round > 1 && since >= (PartyRoom.State.GeneralSettings()?.tutorialDelay ?? 0) / round;

    /// <summary>Everybody shows what he goes for, red where two would bump: time to bluff.</summary>
    void SetPlayerInReadyState()
    {
        var wishes = Sitting.Select(player => (Player: player, Tile: player.IsMe() ? mWish : WishOf(player)))
            .Where(wish => wish.Tile >= 0).ToList();
        int round = Coins?.roundNo ?? 1;
        bool showsOthers = CanShowAssist(round), isOver = IsAssistOver(round, mSinceOpen);
        foreach (var (player, tile) in wishes)
        {
            PartyRoom.FigureOf(player.Id)?.UpdatePlayerState(DPGPlayerState.GoForGoldReadyState);
            bool clashes = showsOthers && wishes.Exists(other => other.Player != player && other.Tile == tile);
            var color = clashes ? sClash : GameManager.GetSquardColor(player.PlayerIds()?.SquadId);
            if (player.IsMe()) listTiles[tile].ShowTarget(true, color);
            if (!player.IsMe() && showsOthers) listTiles[SeatOf(player)].ShowArrowDirForOtherPlayer(listTiles[tile].Place, color, isOver);
            else if (player.IsMe() && mInput.Dragged is null) listTiles[SeatOf(player)].ShowArrow(listTiles[tile].Place, color);
        }
    }

    void JumpByPlayer()
    {
        coinFrenzyTimer.ResetTimer();
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(true);
        if (!PartyRoom.IsWatching && WishOf(PartyRoom.Me!) < 0) CoinWords.ConsoleFeedback(NoSelection);
        QZ_SoundManager.Instance.PlayAudioClip("Pane_Jump");
        if (Sitting.Any(player => WishOf(player) >= 0)) AnimatePlatform();
        foreach (var player in Sitting.ToList())
        {
            int tile = WishOf(player);
            if (!sReach[SeatOf(player)].Contains(tile) || PartyRoom.FigureOf(player.Id) is not { } figure) continue;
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
        yield return Wait.Seconds(kHop);
        figure.UpdatePlayerState(to.CoinCount == 0 ? DPGPlayerState.GoForGoldSulkState : DPGPlayerState.GoForGoldVictoryState);
        yield return Wait.Seconds(kStays - kHop);
        yield return Hop(figure, to, from.Place, sBase[tile], kHop);
        from.TileAnimation(sBase[seat]);
        AnimatePlatform();
    }

    static Tween Hop(DPGPlayerController figure, CoinFrenzyTile from, Vector2 to, string clip, float time)
    {
        figure.Face(to.X > figure.Node.WorldPosition.X + 0.1f ? Direction.RIGHT : Direction.LEFT);
        figure.UpdatePlayerState(DPGPlayerState.GoForGoldJumpState, true);
        from.TileAnimation(clip);
        return figure.Node.JumpTo(to, 1, 1, time).With(Ease.OutCubic);
    }

    /// <summary>Two heads meet in the air, and both fly back.</summary>
    IEnumerator Crash(DPGPlayerController figure, int seat, int tile)
    {
        var (from, to) = (listTiles[seat], listTiles[tile]);
        var way = Vector2.Normalize(from.Place - to.Place);
        figure.Face(way.X > 0.1f ? Direction.LEFT : Direction.RIGHT);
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

    void PointFeedbackStage()
    {
        foreach (var figure in PartyRoom.Figures) figure.UpdatePlayerState(DPGPlayerState.GoForGoldIdleState);
        PartyMessages.UpdateSquadScore(Coins?.roundNo ?? 1, kRounds, player => player.PlayerIds()?.TeamId == Room ? Last(player) : 0);
        foreach (var (id, widget) in SquadPlayerStatusManager.Instance?.listSquads ?? [])
            if (PartyRoom.State.GetActorPlayer(id) is { } mate)
                widget.ShowAndUpdateRoundScore(Last(mate), mate.ScoreCurrentMiniGame(StatusId)?.Score ?? 0);
        DPGGameManager.Instance?.RemoveLeftPlayers();
    }

    static int Last(Actor player) =>
        int.TryParse(player.GetGFGPosition()?.roundScoreList.LastOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int points) ? points : 0;

    /// <summary>Goes for the richest tile that nobody else wants yet.</summary>
    public override void PlayForMe(DPGPlayerController me)
    {
        if (!isInputEnable || mWish >= 0 || mSinceOpen < kBotThinks) return;
        var taken = Sitting.Where(player => !player.IsMe()).Select(WishOf).ToHashSet();
        Take(sReach[MySeat].OrderBy(taken.Contains).ThenByDescending(tile => listTiles[tile].CoinCount).First());
    }
}
