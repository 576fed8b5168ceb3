using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client;

/// <summary>The last crown is won: a banner for the winners, the others below. Then everybody gets his pay.</summary>
public sealed class SquadGameEndScreen : PopUp
{
    const float kFade = 0.5f, kDanceAfter = 1, kHomeAfter = 4, kPayAfter = 9, kPitch = 208, kWide = 1700, kTurn = 90;
    const int kDances = 5;

    [Field]
    Image m_UpperGradientBgColor = null!, m_LowerGradientBgColor = null!, m_ribbonLeftSideImg = null!, m_ribbonRightSideImg = null!,
        m_middleRibbonImg = null!;
    [Field] Image m_winnerHdrBg = null!, m_loserHdrBg = null!;
    [Field] Color m_pumbleBgColor, m_guardBgColor, m_pumbleSideRibbonClr, m_guardSideRibbonClr, m_pumbleMiddleRibbonClr, m_guardMiddleRibbonClr;
    [Field] Label m_winnerTeamName = null!;
    [Field] HeaderCrownInfo m_winnerCrownInfo = null!;
    [Field] Node m_winnerGlow = null!, mWinnerRow = null!, mLoserRow = null!;
    [Field] Template m_playerCardView = null!;
    [Field] FadeGroup m_hdrInfoCG = null!, m_playerInfoCG = null!, m_homeBtnCG = null!;
    [Field] Button m_homeBtn = null!;
    [Field] Sound m_winSound = null!, mLoseSound = null!;

    bool mDidMyPlayerWin, mIsLeaving;

    static GameManager Game => GameManager.GetInstance();

    public static void Open(PlayerRole winner) => UIManager.Instance.QueuePush(ScreenId.SquadGameEndScreenId, new() { ["wintem"] = winner });

    public override void OnSetup() => m_homeBtn.Tapped += OnHomeBtnClicked;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        ShowSquadGameEndScreen(data.Get<PlayerRole>("wintem"));
    }

    public override void OnPop() => PopFinished();

    void ShowSquadGameEndScreen(PlayerRole winner)
    {
        bool isPumble = winner == PlayerRole.PUMBLE;
        var loser = isPumble ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
        mDidMyPlayerWin = IslandQuestions.MySquad == winner && Game.GameData.GetMyPlayer() is { IsSpectator: false };
        mIsLeaving = false;
        SetBannerColor(isPumble);
        m_winnerTeamName.Text = isPumble ? QZ_UI_Screen_Strings.PUMBLES_WIN : QZ_UI_Screen_Strings.GUARDS_WIN;
        m_winnerCrownInfo.SetCrownInfo();
        QZ_SoundManager.Instance.PlayAudioClip(mDidMyPlayerWin ? m_winSound : mLoseSound);
        var winners = Fill(mWinnerRow, winner);
        Fill(mLoserRow, loser);
        m_hdrInfoCG.Alpha = m_playerInfoCG.Alpha = m_homeBtnCG.Alpha = 0;
        m_hdrInfoCG.FadeTo(1, kFade);
        m_playerInfoCG.FadeTo(1, kFade).After(kFade);
        m_homeBtnCG.FadeTo(1, kFade).After(kHomeAfter);
        Schedule(() => winners.ForEach(figure => figure.SetAnimState($"robber_win{1 + App.Random.Next(kDances)}")), kDanceAfter);
        Schedule(ShowPay, kPayAfter);
    }

    void SetBannerColor(bool isPumble)
    {
        m_UpperGradientBgColor.Color = isPumble ? m_pumbleBgColor : m_guardBgColor;
        m_LowerGradientBgColor.Color = isPumble ? m_guardBgColor : m_pumbleBgColor;
        m_ribbonLeftSideImg.Color = m_ribbonRightSideImg.Color = isPumble ? m_pumbleSideRibbonClr : m_guardSideRibbonClr;
        m_middleRibbonImg.Color = m_winnerHdrBg.Color = isPumble ? m_pumbleMiddleRibbonClr : m_guardMiddleRibbonClr;
        m_loserHdrBg.Color = isPumble ? m_guardMiddleRibbonClr : m_pumbleMiddleRibbonClr;
    }

    List<SquadPlayerCellView> Fill(Node row, PlayerRole squad)
    {
        var players = IslandQuestions.GetSquadPlayerListFor(squad);
        var figures = SquadRow.Fill<SquadPlayerCellView>(row, m_playerCardView, players.Count, kPitch, kWide);
        foreach (var (index, figure) in figures.Index()) figure.InitializePlayerCard(players[index], "idle");
        return figures;
    }

    protected override void OnFrame() => m_winnerGlow.Angle += kTurn * Clock.Delta;

    void ShowPay()
    {
        if (mIsLeaving) return;
        UIManager.Instance.CloseScreen(ScreenId.SquadGameEndScreenId, false);
        UIManager.Instance.QueuePush(
            ScreenId.GameEndStatsScreenId, new() { ["impWin"] = mDidMyPlayerWin, ["winnrs"] = null, ["subhdr"] = m_winnerTeamName.Text });
    }

    void OnHomeBtnClicked()
    {
        if (mIsLeaving) return;
        mIsLeaving = true;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("match_end_quit", "Game End Screen",
            QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.SquadGameEndScreenId, false);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
