using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Shows who has won a match, in front of a panel that depends on the mode. The results screen follows.</summary>
public sealed class GameEndScreen : PopUp
{
    const float kShowTime = 9, kTitleTime = 0.3f, kRibbonDelay = 0.15f, kRibbonCloseTime = 0.15f, kReasonTime = 3.5f;

    [Field] Label mHdrText = null!;
    [Field] Label mWinStatementTxt = null!;
    [Field] Node mRibbon = null!, mValance = null!;
    [Field] FadeGroup mHeaderCanvas = null!;

    public override bool ContinuesByItself => true;

    static GameManager Game => GameManager.GetInstance();

    public override void OnPush(Data data)
    {
        PushFinished();
        if (MatchFamilies.Current?.GameEnd is not { } info) return;
        InitialiseUI(info);
        SetTotalWinsStats(info);
    }

    /// <summary>Counts a win of the local player for the profile, which lists wins by role.</summary>
    static void SetTotalWinsStats(GameEndInfo info)
    {
        if (info.DidIWin) QZPlayerProfileInfoManager.CountWin(isDevil: Game.GameData.GetMyPlayer() is { IsDevil: true });
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameEnd);
        QZGameAnalyticsDataHandler.LogUIScreenEventForNewPlayer(SubState.GameEnd);
    }

    void InitialiseUI(GameEndInfo info)
    {
        Game.StopAllMapRelatedSounds();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        mHeaderCanvas.Alpha = 0;
        InstantiateGameEndScreenWithAddressables(info);
        // A panel that fills the whole screen has a frame of its own, and opens the results itself.
        mValance.Active = !info.IsWholeScreen;
        if (!info.IsWholeScreen) Run(ShowGameStatsScreen(info));
    }

    void InstantiateGameEndScreenWithAddressables(GameEndInfo info) => AssetDLCManager.InstantiateObject(info.Address, Node, (status, made) =>
    {
        if (status != AssetDownloadStatus.SUCCESS || made is not Node panel) return;
        if (!this.IsAlive())
        {
            panel.Destroy();
            return;
        }
        panel.Index = 0; // behind the title
        QZ_SoundManager.Instance.PlayTune(info.audioClip);
        info.Show(panel, info, () => SetHeaderText(info));
    });

    /// <summary>
    /// Shows the title, then a ribbon with a sentence about the result, such as why the match has ended, and after that how close the result was. Either text
    /// can be missing.
    /// </summary>
    void SetHeaderText(GameEndInfo info)
    {
        mHdrText.Text = info.Title;
        mHdrText.Color = info.TitleColor;
        string statement = StatementOf(info.highlightType);
        mWinStatementTxt.Text = info.Reason.Length > 0 ? info.Reason : statement;
        mHeaderCanvas.Alpha = 1;
        mHdrText.Node.Scale = new(1.5f);
        mHdrText.Node.ScaleTo(1, 1, kTitleTime).With(Ease.OutBack);
        mRibbon.Scale = Vector2.Zero;
        if (mWinStatementTxt.Text.Length > 0) mRibbon.ScaleTo(1, 1, kTitleTime).After(kRibbonDelay).With(Ease.OutBack);
        if (info.Reason.Length > 0 && statement.Length > 0) Schedule(() => ChangeRibbonText(statement), kReasonTime);
    }

    void ChangeRibbonText(string words) => mRibbon.ScaleTo(1, 0, kRibbonCloseTime).OnEnd(() =>
    {
        mWinStatementTxt.Text = words;
        mRibbon.ScaleTo(1, 1, kTitleTime).With(Ease.OutBack);
    });

    static string StatementOf(GameHighlight highlight) => ScriptLocalization.Get(highlight switch
    {
        GameHighlight.PUMBLE_FLAWLESS => "FLAWLESS_VICTORY",
        GameHighlight.PUMBLE_EASY or GameHighlight.DEVIL_EASY => "EASY_VICTORY",
        GameHighlight.PUMBLE_CHALLENGING or GameHighlight.DEVIL_CHALLENGING => "CHALLENGING_VICTORY",
        GameHighlight.PUMBLE_CLOSECALL => "CLUTCH_VICTORY",
        GameHighlight.DEVIL_BRUTUAL => "BRUTUAL_VICTORY",
        GameHighlight.DEVIL_TOUGH => "TOUGH_VICTORY",
        _ => "",
    });

    IEnumerator ShowGameStatsScreen(GameEndInfo info)
    {
        yield return Wait.Seconds(kShowTime);
        QZGameEndStatsScreen.Open(info.DidIWin, info.Role, opened: () => UIManager.Instance.CloseScreen(ScreenId.GameEndScreenId));
    }
}
