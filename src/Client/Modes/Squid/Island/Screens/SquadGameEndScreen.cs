/*
 * Runs the final screen of a match as a timed sequence. Open derives the loser from the winner and
 * queues the push; OnPush then colours the banner, fills both rows with player cells and starts
 * the transitions. The header fades in first, then the players, whose winners start to dance, and
 * after six seconds the buttons. After nine seconds ShowRewards replaces the screen with the
 * stats, unless a button has called Leave before. The flag mIsLeaving ties these exits together,
 * so that the first one wins.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client;

/// <summary>The result of a match on the island, with the winners above the losers. The rewards follow.</summary>
public sealed class SquadGameEndScreen : PopUp
{
    /// <summary>
    /// Six cells fit at full spacing (6 × 252 = 1512). With seven, the step becomes 1700 / 7, about
    /// 243, and the cells shrink to about 0.96. The rewards come three seconds after the buttons
    /// start to appear, which is the time left to choose another way out.
    /// </summary>
    const float kFadeTime = 0.5f, kWinDelay = 1, kLossDelay = 0.5f, kButtonsDelay = 6, kRewardsDelay = 9, kSpacing = 252, kRowWidth = 1700, kTurnSpeed = 90;
    const float kStarsTime = 3, kStarBeatTime = 0.4f, kMinStarScale = 0.8f;

    [Field]
    Image m_UpperGradientBgColor = null!, m_LowerGradientBgColor = null!, m_ribbonLeftSideImg = null!, m_ribbonRightSideImg = null!,
        m_middleRibbonImg = null!;
    [Field] Image m_winnerHdrBg = null!, m_loserHdrBg = null!;
    [Field] Color m_pumbleBgColor, m_guardBgColor, m_pumbleSideRibbonClr, m_guardSideRibbonClr, m_pumbleMiddleRibbonClr, m_guardMiddleRibbonClr;
    [Field] Label m_winnerTeamName = null!;
    [Field] HeaderCrownInfo m_winnerCrownInfo = null!;
    [Field] Node m_winnerGlow = null!, m_leftStarHolder = null!, m_rightStarHolder = null!, mWinnerRow = null!, mLoserRow = null!;
    [Field] Template m_playerCardView = null!;
    [Field] FadeGroup m_hdrInfoCG = null!, m_playerInfoCG = null!, m_homeBtnCG = null!, m_footerCG = null!;
    [Field] Button m_homeBtn = null!, m_exitBtn = null!, m_shareBtn = null!;
    [Field] Sound m_winSound = null!, mLoseSound = null!;

    /// <summary>
    /// Both are set anew by each push. The first outlives the setup because ShowRewards passes it
    /// on to the stats screen.
    /// </summary>
    bool mDidMyPlayerWin, mIsLeaving;

    static GameManager Game => GameManager.GetInstance();
    static SquidIslandData? Island => Game.GameData.Game?.SquidIslandData;
    Node[] Stars => [m_leftStarHolder, m_rightStarHolder];

    public static void Open(PlayerRole winner)
    {
        var loser = winner == PlayerRole.PUMBLE ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
        UIManager.Instance.QueuePush(ScreenId.SquadGameEndScreenId, new() { ["wintem"] = winner, ["lostem"] = loser });
    }

    /// <summary>
    /// The handlers are attached here and not in OnPush, where each further push would add them
    /// again and one tap would then run them several times.
    /// </summary>
    public override void OnSetup()
    {
        m_homeBtn.Tapped += OnHomeBtnClicked;
        m_exitBtn.Tapped += OnExitBtnClicked;
        m_shareBtn.Tapped += () => VLShareUtility.ShareInvite(Game.GameEventId);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        ShowSquadGameEndScreen(data.Get<PlayerRole>("wintem"), data.Get<PlayerRole>("lostem"));
    }

    public override void OnPop() => PopFinished();

    void ShowSquadGameEndScreen(PlayerRole winnerTeam, PlayerRole loserTeam)
    {
        bool isPumble = winnerTeam == PlayerRole.PUMBLE;
        // A spectator doesn't count as a winner, even if their squad matches, and neither does a
        // missing local player. The result selects the tune, the delay of the players, the share
        // button and the outcome passed to the stats.
        mDidMyPlayerWin = IslandQueries.MySquad == winnerTeam && Game.GameData.GetMyPlayer() is { IsSpectator: false };
        // Must be cleared before the buttons and the rewards are scheduled, since a value left
        // from an earlier showing would block them.
        mIsLeaving = false;
        SetBannerColor(isPumble);
        m_winnerTeamName.Text = isPumble ? QZ_UI_Screen_Strings.PUMBLES_WIN : QZ_UI_Screen_Strings.GUARDS_WIN;
        m_winnerCrownInfo.SetCrownInfo();
        QZ_SoundManager.Instance.PlayTune((mDidMyPlayerWin ? m_winSound : mLoseSound).Name);
        // The glow is for the winners' crowns. They may have none if they have won only because all opponents have left.
        m_winnerGlow.Active = Island.GetWinCountForTeam(winnerTeam) > 0;
        // Each winner gets a random animation.
        var winners = LoadPlayers(mWinnerRow, winnerTeam, () => SquadPlayerCellView.SomeWinAnim);
        // The returned cells aren't kept, because losers stay idle and don't take part in the
        // dance.
        LoadPlayers(mLoserRow, loserTeam, () => "idle");
        ShowTransitions(winners);
        Schedule(ShowRewards, kRewardsDelay);
    }

    /// <summary>
    /// With a win, the players fade in from 1 to 1.5 seconds, and the stars start to shrink at
    /// about 4.5. Otherwise both happen half a second earlier. Either way the banner is at rest
    /// before the buttons appear at 6 seconds.
    /// </summary>
    void ShowTransitions(List<SquadPlayerCellView> winners)
    {
        float playersDelay = mDidMyPlayerWin ? kWinDelay : kLossDelay;
        m_exitBtn.Node.Active = Game.IsGameEvent();
        // Sharing needs both an event and a win, while the exit button needs just the event.
        m_shareBtn.Node.Active = Game.IsGameEvent() && mDidMyPlayerWin;
        foreach (var part in new[] { m_hdrInfoCG, m_playerInfoCG, m_homeBtnCG, m_footerCG }) part.Alpha = 0;
        // The buttons can't be tapped before they are visible.
        SetButtonsTouchable(false);
        Schedule(() => SetButtonsTouchable(true), kButtonsDelay);
        m_hdrInfoCG.FadeTo(1, kFadeTime);
        // The dance starts from OnEnd, so none of it is lost while the cells are still
        // transparent. The time of the stars is counted from the same moment.
        m_playerInfoCG.FadeTo(1, kFadeTime).After(playersDelay).OnEnd(() =>
        {
            foreach (var figure in winners) figure.Run(figure.Dance());
            Schedule(StopBannerAnimation, kStarsTime);
        });
        m_homeBtnCG.FadeTo(1, kFadeTime).After(kButtonsDelay);
        m_footerCG.FadeTo(1, kFadeTime).After(kButtonsDelay);
        foreach (var star in Stars)
        {
            // StopBannerAnimation shrinks the stars to nothing, so the full scale has to be
            // restored before the pulse between 1 and 0.8 begins.
            star.Active = true;
            star.Scale = Vector2.One;
            star.ScaleTo(kMinStarScale, kMinStarScale, kStarBeatTime).Loop(times: -1, LoopKind.Back);
        }
    }

    void SetButtonsTouchable(bool areTouchable)
    {
        m_homeBtnCG.Touchable = areTouchable;
        m_footerCG.Touchable = areTouchable;
    }

    void StopBannerAnimation()
    {
        foreach (var star in Stars)
        {
            // The pulse repeats endlessly. If it weren't stopped first, it would go on changing
            // the scale while the star shrinks.
            Tween.StopAll(star);
            star.ScaleTo(0, 0, kFadeTime).With(Ease.InBack);
        }
    }

    /// <summary>
    /// The upper half takes the winner's colour and the lower half the loser's, in line with the
    /// order of the rows. The ribbons belong to the winner, apart from the loser's own header.
    /// </summary>
    void SetBannerColor(bool isPumble)
    {
        var sideColor = isPumble ? m_pumbleSideRibbonClr : m_guardSideRibbonClr;
        var winnerColor = isPumble ? m_pumbleMiddleRibbonClr : m_guardMiddleRibbonClr;
        m_UpperGradientBgColor.Color = isPumble ? m_pumbleBgColor : m_guardBgColor;
        m_LowerGradientBgColor.Color = isPumble ? m_guardBgColor : m_pumbleBgColor;
        m_ribbonLeftSideImg.Color = sideColor;
        m_ribbonRightSideImg.Color = sideColor;
        m_middleRibbonImg.Color = winnerColor;
        m_winnerHdrBg.Color = winnerColor;
        m_loserHdrBg.Color = isPumble ? m_guardMiddleRibbonClr : m_pumbleMiddleRibbonClr;
    }

    /// <summary>
    /// The animation is passed as a function and called once per player, so that each winner gets a
    /// separate random draw. A plain string would give the whole row the same one.
    /// </summary>
    List<SquadPlayerCellView> LoadPlayers(Node row, PlayerRole squad, Func<string> animation)
    {
        var players = IslandQueries.GetSquadPlayerListFor(squad);
        var figures = SquadRow.Fill<SquadPlayerCellView>(row, m_playerCardView, players.Count, kSpacing, kRowWidth);
        foreach (var (index, figure) in figures.Index()) figure.InitializePlayerCard(players[index], animation());
        return figures;
    }

    /// <summary>
    /// Multiplying by the frame time keeps the turn at 90 per second at any frame rate.
    /// </summary>
    protected override void OnFrame() => m_winnerGlow.Angle += kTurnSpeed * Clock.Delta;

    void ShowRewards()
    {
        // Leave doesn't cancel the scheduled call, so this check keeps the stats from opening over
        // the place the player has gone to.
        if (mIsLeaving) return;
        UIManager.Instance.CloseScreen(ScreenId.SquadGameEndScreenId, playAnimation: false);
        QZGameEndStatsScreen.Open(mDidMyPlayerWin, SquidResults.MyResultText(Game.GameData));
    }

    void OnHomeBtnClicked()
    {
        if (mIsLeaving) return;
        Leave();
        ReplayOffer.LogNextScreen(tap: "match_end_quit", action: "Home", target: "Home_Screen");
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }

    /// <summary>Opens the page of the event to which the match belonged.</summary>
    void OnExitBtnClicked()
    {
        if (mIsLeaving) return;
        // Read before Leave closes the screen and changes the canvas mode, so that the navigation
        // doesn't depend on the state after that.
        string id = Game.GameEventId;
        Leave();
        MenuNavigation.GoToEvent(id).Forget();
    }

    /// <summary>
    /// Shared by both buttons. The flag is set first, so a second tap on either button, or rewards
    /// that fall due now, find it set and do nothing.
    /// </summary>
    void Leave()
    {
        mIsLeaving = true;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.SquadGameEndScreenId, playAnimation: false);
    }
}
