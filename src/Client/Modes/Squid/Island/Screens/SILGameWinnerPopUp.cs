/*
 * Announces the squad that won a round. Open puts the winner and the game into the data of a
 * queued push, and OnPush reads them back and hands them to InitializeUI. That method sets the
 * text and the colours, has LoadPlayers build one dancing figure per squad member, and then starts
 * the fade and the sound.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows which squad has won a round, with its dancing members.</summary>
public sealed class SILGameWinnerPopUp : PopUp
{
    /// <summary>
    /// A row keeps the full spacing up to seven figures, as 7 × 224 = 1568 fits into 1760. With
    /// eight, SquadRow.Fill narrows the step to 1760 / 8 = 220 and scales the figures by 220 / 224.
    /// </summary>
    const float kSpacing = 224, kRowWidth = 1760, kFadeTime = 0.5f;

    [Field] Image m_gradientBg = null!, mRibbon = null!, mPlate = null!;
    [Field] List<Image> mTails = [];
    [Field] Color m_pumbleBgColor, m_guardBgColor, mPumbleRibbon, mGuardRibbon, mPumbleTail, mGuardTail;
    [Field] Label m_winnerInfoTxt = null!;
    [Field] FadeGroup m_playerLayoutHolderCG = null!;
    [Field] Template m_votingPlayerCardView = null!;
    [Field] Sound m_winSoundClip = null!;

    /// <summary>
    /// The keys and value types must match those that OnPush reads.
    /// </summary>
    public static void Open(PlayerRole winner, SquidGameType game) =>
        UIManager.Instance.QueuePush(ScreenId.SquidGameWinnerPopUpId, new() { ["wnr"] = winner, ["gam"] = game });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data.Get<PlayerRole>("wnr"), data.Get<SquidGameType>("gam"));
    }

    void InitializeUI(PlayerRole winner, SquidGameType gamePlayed)
    {
        bool isPumble = winner == PlayerRole.PUMBLE;
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        m_winnerInfoTxt.Text = ScriptLocalization.Format(
            "X_WINS_Y_GAME", IslandQueries.NameOf(winner), IslandQueries.GetGameNameFor(gamePlayed)).ToUpperInvariant();
        m_gradientBg.Color = isPumble ? m_pumbleBgColor : m_guardBgColor;
        var ribbonColor = isPumble ? mPumbleRibbon : mGuardRibbon;
        mRibbon.Color = ribbonColor;
        mPlate.Color = ribbonColor;
        foreach (var tail in mTails) tail.Color = isPumble ? mPumbleTail : mGuardTail;
        LoadPlayers(IslandQueries.GetSquadPlayerListFor(winner));
        ShowScreenTransition();
        QZ_SoundManager.Instance.PlayAudioClip(m_winSoundClip);
    }

    void LoadPlayers(List<Player> winners)
    {
        // Fill returns one cell per winner, in order from left to right, so the index of a figure
        // is also the index of its player.
        var figures = SquadRow.Fill<PlayerAvatarAndNameView>(m_playerLayoutHolderCG.Node, m_votingPlayerCardView, winners.Count, kSpacing, kRowWidth);
        foreach (var (index, figure) in figures.Index())
            figure.InitializePlayer(winners[index], "robber_win_loop", loop: true, flip: false, highlight: winners[index].IsMe, scale: 1);
    }

    void ShowScreenTransition()
    {
        // Without this the figures would show at full strength during the half second before the
        // fade starts. They are fully visible after one second.
        m_playerLayoutHolderCG.Alpha = 0;
        m_playerLayoutHolderCG.FadeTo(1, kFadeTime).After(kFadeTime);
    }

    public override void OnPop() => PopFinished();
}
