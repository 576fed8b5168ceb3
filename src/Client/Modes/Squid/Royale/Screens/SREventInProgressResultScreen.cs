/*
 * Shows who got through a round and who didn't. Open queues the screen with the ids of the winners
 * and the players who entered; OnPush splits the players between the wall and the separate
 * television, and notes the cell of each shown player who isn't a winner. A coroutine then fades
 * the screen in, crosses out those cells in random order while the counts change, and ends with a
 * verdict and the countdown. The screen closes itself when the room's status becomes MATCH_INIT.
 */
using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The result of a round: a wall of televisions that show the players. Those who are eliminated are crossed out one after the other.</summary>
public sealed class SREventInProgressResultScreen : PopUp
{
    const float kScreenFadeTime = 0.4f, kContentFadeTime = 0.6f, kPressTime = 0.7f, kEliminationsTime = 2, kVerdictDelay = 0.6f, kFadeOutTime = 0.5f;
    const string kDeadAliveKey = "ALIVE_DEAD_COUNT", kRoundClearedText = "ROUND CLEARED", kRoundFailedText = "ROUND FAILED";
    /// <summary>
    /// Both grids have three rows: 24 cells in 8 columns and 15 in 5, so the wall holds 39 players
    /// besides the separate television.
    /// </summary>
    const int kTopCells = 24, kBottomCells = 15, kTopColumns = 8, kBottomColumns = 5, kNameLength = 14;
    static readonly Vector2 sSpacing = new(158, 112);

    [Field] Node m_topGridHolder = null!, m_bottomGridHolder = null!;
    [Field] Template mCell = null!;
    [Field] PlayerEventEndStatusCellView m_myPlayerView = null!;
    [Field] Label m_roundClearText = null!, m_deadAliveCountTxt = null!, m_nextRoundStartTimerText = null!;
    [Field] Skeleton m_frontmanSkeletonGraphic = null!;
    [Field] FadeGroup m_mainUICG = null!, m_contentHolderCG = null!;
    [Field] Sound m_remotePressClip = null!, m_tvOnClip = null!;

    /// <summary>
    /// Filled once in OnSetup, top grid first. The index of a cell is also the index of its player
    /// in mAllPlayersWhoPlayedInThisRound.
    /// </summary>
    readonly List<PlayerEventEndStatusCellView> mAllPlayerCells = [];

    /// <summary>Televisions of the players who were eliminated in this round. <see cref="mDeadPlayerCount"/> counts those of earlier rounds.</summary>
    readonly List<PlayerEventEndStatusCellView> mDeadPlayerCells = [];

    /// <summary>The players on the wall: all who were in the round, except the one on the separate television.</summary>
    List<Player> mAllPlayersWhoPlayedInThisRound = [];
    List<string> mWinners = [];

    /// <summary>The player on the separate television, which is meant for the local player. Null if it stays off.</summary>
    Player? myPlayer;

    /// <summary>Number of players who were in the round, and of those who were out before it.</summary>
    int alivePlayersCount, mDeadPlayerCount;
    /// <summary>
    /// isMyPlayerAlive requires that the local player entered the round and is among the winners,
    /// so it is false for someone who only watches.
    /// </summary>
    bool isMyPlayerAlive, mShowsCountdown;

    static Game? Room => GameManager.GetInstance().GameData.Game;

    public static void Open(List<string>? winners, List<Player> playersWhoEnteredIntoRound) =>
        UIManager.Instance.QueuePush(ScreenId.EventInProgressResultScreenId,
        new() { ["wnrs"] = winners, ["plyrs"] = playersWhoEnteredIntoRound });

    public override void OnSetup()
    {
        MakeCells(m_topGridHolder, kTopCells, kTopColumns);
        MakeCells(m_bottomGridHolder, kBottomCells, kBottomColumns);
    }

    void MakeCells(Node grid, int count, int columns)
    {
        for (int place = 0; place < count; place++)
        {
            int column = place % columns;
            int row = place / columns;
            var cell = mCell.Make(grid);
            // Rows grow downwards, hence the minus. In the top grid, place 10 is column 2 of row
            // 1, at (316, -112).
            cell.Position = new(column * sSpacing.X, -row * sSpacing.Y);
            cell.Active = true;
            mAllPlayerCells.Add(cell.Get<PlayerEventEndStatusCellView>()!);
        }
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("wnrs", out List<string>? winners);
        // A missing list of winners counts as an empty one, so that every player shown is crossed
        // out.
        InitializeEventEndStatusScreen(winners ?? [], data.Get<List<Player>>("plyrs") ?? []);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => GameManager.GetInstance().RaiseEvent += ListenToEvents;
    protected override void OnDisabled() => GameManager.GetInstance().RaiseEvent -= ListenToEvents;

    protected override void OnFrame() => UpdateNextRoundStartTimer();

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is GameStatusUpdatedEvent && Room is { GameStatus: GameStatus.MATCH_INIT }) HideInProgressResultUI();
    }

    /// <summary>Shows the seconds until the next round or the end of the game.</summary>
    void UpdateNextRoundStartTimer()
    {
        if (!mShowsCountdown || Room is not { GameStatus: GameStatus.IN_PROGRESS_RESULT } room) return;
        // Cuts off the fraction, so the text disappears during the last second: 0.9 becomes 0. An
        // unknown time also gives 0.
        int secondsLeft = (int)(room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0);
        string words = room.NextStatus == GameStatus.MATCH_INIT ? NEXT_ROUND_STARTS : GAME_ENDS_IN;
        m_nextRoundStartTimerText.Text = secondsLeft < 1 ? "" : string.Format(CultureInfo.InvariantCulture, words, secondsLeft);
    }

    void InitializeEventEndStatusScreen(List<string> winners, List<Player> playersWhoEnteredIntoRound)
    {
        mWinners = winners;
        // Must be emptied before the cells are filled, because Fill adds to it.
        mDeadPlayerCells.Clear();
        mShowsCountdown = false;
        m_nextRoundStartTimerText.Text = "";
        // Comes before the filling, which reads the lists and myPlayer that are set here.
        SetAliveAndDeadPlayerData(playersWhoEnteredIntoRound);
        for (int i = 0; i < mAllPlayerCells.Count; i++) FillPlayerDetailsIntoCellView(mAllPlayerCells[i], i);
        FillMyPlayerDetails();
        SetTransitioningText(alivePlayersCount, mDeadPlayerCount);
        m_mainUICG.Alpha = m_contentHolderCG.Alpha = 0;
        Run(ShowScreenOnAnimWithDeathsAppearing());
    }

    void SetAliveAndDeadPlayerData(List<Player> entered)
    {
        alivePlayersCount = entered.Count;
        // With 20 players in the match and 12 who entered, 8 were out before. Without a room the
        // difference would be negative, so it is limited to 0.
        mDeadPlayerCount = Math.Max(0, (Room?.MatchPlayers().Count ?? 0) - entered.Count);
        var me = entered.Find(player => player.IsMe);
        isMyPlayerAlive = me != null && mWinners.Contains(me.Id);
        // The separate television is for the local player. If they weren't in the round and the wall is too small for all, it shows another player.
        bool showsOther = me == null && entered.Count > mAllPlayerCells.Count;
        myPlayer = showsOther ? entered[App.Random.Next(entered.Count)] : me;
        // If myPlayer is null, nobody is left out and all go to the wall.
        mAllPlayersWhoPlayedInThisRound = entered.FindAll(player => player != myPlayer);
    }

    void FillPlayerDetailsIntoCellView(PlayerEventEndStatusCellView child, int index) =>
        Fill(child, mAllPlayersWhoPlayedInThisRound.ElementAtOrDefault(index), name: "");

    void FillMyPlayerDetails() => Fill(m_myPlayerView, myPlayer, ClassicLooks.NameOf(myPlayer, kNameLength));

    void Fill(PlayerEventEndStatusCellView cell, Player? player, string name)
    {
        cell.InitializePlayerStatusView(player, name);
        // Only notes the cell; it still shows the player as alive until the coroutine reaches it.
        if (player != null && !mWinners.Contains(player.Id)) mDeadPlayerCells.Add(cell);
    }

    void SetTransitioningText(int aliveCount, int deadPlayerCount)
    {
        m_roundClearText.Text = PLAYERS.ToUpperInvariant();
        m_deadAliveCountTxt.Text = ScriptLocalization.Format(kDeadAliveKey, aliveCount, deadPlayerCount);
    }

    /// <summary>Fades the screen out when the next round begins.</summary>
    void HideInProgressResultUI() => m_contentHolderCG.FadeTo(0, kFadeOutTime).OnEnd(FadeOutBackground);

    /// <summary>
    /// Runs after the content has faded, so the screen is closed only once both fades are over, and
    /// without a further animation.
    /// </summary>
    void FadeOutBackground() => m_mainUICG.FadeTo(0, kFadeOutTime).OnEnd(() => UIManager.Instance.CloseScreen(id, playAnimation: false));

    IEnumerator ShowScreenOnAnimWithDeathsAppearing()
    {
        yield return m_mainUICG.FadeTo(1, kScreenFadeTime);
        yield return m_contentHolderCG.FadeTo(1, kContentFadeTime);
        QZ_SoundManager.Instance.PlayAudioClip(m_remotePressClip);
        m_frontmanSkeletonGraphic.Play(track: 0, "button _press", loop: false);
        m_frontmanSkeletonGraphic.Queue(track: 0, "button _press_loop", loop: true);
        yield return Wait.Seconds(kPressTime);
        QZ_SoundManager.Instance.PlayAudioClip(m_tvOnClip);
        int eliminated = 0;
        // The random order keeps the place on the wall from telling who is next.
        foreach (var cell in mDeadPlayerCells.OrderBy(_ => App.Random.Next()).ToList())
        {
            cell.ShowDeadAnimation();
            eliminated++;
            SetTransitioningText(alivePlayersCount - eliminated, mDeadPlayerCount + eliminated);
            // Spreads the eliminations over 2 seconds however many there are: 8 players take 0.25
            // seconds each. Without any, the loop is skipped and nothing is divided by zero.
            yield return Wait.Seconds(kEliminationsTime / mDeadPlayerCells.Count);
        }
        yield return Wait.Seconds(kVerdictDelay);
        // Compares with all who entered: 12 of 12 crossed out is a wipeout, 11 of 12 isn't.
        m_roundClearText.Text = Verdict(isWipedOut: eliminated == alivePlayersCount);
        m_roundClearText.Node.Scale = new(1.3f);
        m_roundClearText.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        if (isMyPlayerAlive) QZ_SoundManager.Instance.PlayBeside("Crown_Lands");
        // Set only now, so that the countdown stays blank until the verdict is shown.
        mShowsCountdown = true;
    }

    string Verdict(bool isWipedOut)
    {
        // The order matters: a local winner sees the round cleared, and a wipeout goes before the
        // local player's own failure. Someone who wasn't in the round sees the plain heading
        // again, even if myPlayer is another player.
        if (isMyPlayerAlive) return ScriptLocalization.Get(kRoundClearedText);
        if (isWipedOut) return WIPEOUT;
        return myPlayer is { IsMe: true } ? ScriptLocalization.Get(kRoundFailedText) : PLAYERS.ToUpperInvariant();
    }
}
