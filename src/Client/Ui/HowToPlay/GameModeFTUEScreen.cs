using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Core;
using VelMora;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the short rules of a mode, card by card, before a match.</summary>
public sealed class GameModeFTUEScreen : PopUp
{
    const int kColumns = 4, kFewCards = 2;
    const float kFadeTime = 0.5f, kFarewellTime = 4, kPopTime = 0.25f, kFewCardsScale = 1.25f, kManyCardsScale = 1.15f;

    [Field] GameModeFTUEData m_ModeTutorialDetail = null!;
    [Field] Label m_screenHdrTxt = null!;
    [Field] Label m_gameModeNameTxt = null!;
    [Field] Label m_roleInfoTxt = null!;
    [Field] Node m_ftuePageHolder = null!;
    [Field] Template mPage = null!;
    [Field] Button m_nextBtn = null!;
    [Field] FadeGroup m_completedStateUI = null!;
    [Field] Label m_completedStateTxt = null!;
    [Field] Label m_transferringTxt = null!;
    [Field] PaginationController m_paginationHandler = null!;
    [Field] Color m_selectedColor;
    [Field] Color m_deselectedColor;

    readonly List<ModeTutorialPanel> mTutorialPanels = [];
    List<TutorialPage> mPages = [];
    string mCurrentGameId = "";
    int mCurrentTutorialIndex;
    Action<string>? OnFTUECompleted;

    string ModeName => QZ_UtilityClass.GetModeName(QZ_UtilityClass.GetGameModeForId(mCurrentGameId));

    /// <summary>
    /// Shows the rules, and calls back when the player has read them. A player who has read them before doesn't see them again, and the call comes at once.
    /// Doesn't call back if the player closes the rules.
    /// </summary>
    public static void ShowOnceThen(string gameId, Action<string> goOn)
    {
        if (!GameModeFTUEManager.GetInstance().CanShowFTUEForMode(gameId))
        {
            goOn(gameId);
            return;
        }
        Open(gameId, () => goOn(gameId));
    }

    public static void Open(string gameId, Action goOn) => UIManager.Instance.QueuePush(
        ScreenId.GameModeFTUEScreenId, new() { ["data"] = new GameModeFTUEActionData { GameId = gameId, OnFTUEComplete = _ => goOn() } });

    public override void OnSetup() => m_nextBtn.Tapped += OnNextButtonClciked;

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_AndroidBackKeyManager.AddState(new(mButton: null, Node, mGoBack: GoBack));
        InitializeFTUEScreen(data.Get<GameModeFTUEActionData>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void InitializeFTUEScreen(GameModeFTUEActionData data)
    {
        mCurrentGameId = data.GameId;
        OnFTUECompleted = data.OnFTUEComplete;
        mPages = m_ModeTutorialDetail.PagesOf(mCurrentGameId, isFirstTime: true);
        m_screenHdrTxt.Text = ScriptLocalization.Get("HOW TO PLAY");
        m_gameModeNameTxt.Text = ModeName;
        FillInTutorialCards();
        CheckForNextButtonState();
    }

    public void FillInTutorialCards()
    {
        foreach (var page in mPages)
        {
            var panel = mPage.Make(m_ftuePageHolder).Get<ModeTutorialPanel>()!;
            panel.InitializeTutorialPanel(isFTUEFlow: true, page, tutorialCardPrefab: null, kColumns);
            mTutorialPanels.Add(panel);
        }
        // The last dot stands for the message after all pages.
        m_paginationHandler.GeneratePageControl(mPages.Count + 1, m_selectedColor, m_deselectedColor, hidesForSinglePage: true);
    }

    /// <summary>Shows the current page and, when all its cards have appeared, the button for the next page. After the last page, leads to the lobby.</summary>
    public void CheckForNextButtonState()
    {
        m_nextBtn.Node.Active = false;
        for (var i = 0; i < mTutorialPanels.Count; i++) mTutorialPanels[i].Node.Active = i == mCurrentTutorialIndex;
        var page = mPages.ElementAtOrDefault(mCurrentTutorialIndex);
        m_roleInfoTxt.Text = ScriptLocalization.Get(page?.PageHdrText);
        float scale = page?.PageDetails.Count > kFewCards ? kManyCardsScale : kFewCardsScale;
        m_ftuePageHolder.Scale = new(scale);
        if (mCurrentTutorialIndex < mTutorialPanels.Count)
        {
            Run(mTutorialPanels[mCurrentTutorialIndex].ShowCardsSequentially(ShowNextButton));
            return;
        }
        m_completedStateTxt.Text = string.Format(CultureInfo.InvariantCulture, FTUE_COMPLETE_MESSAGE, ModeName);
        m_transferringTxt.Text = TRANSFERRING_TO_LOBBY + "...";
        m_completedStateUI.FadeTo(1, kFadeTime);
        Schedule(TakePlayerToLobby, kFarewellTime);
    }

    public void OnNextButtonClciked()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mCurrentTutorialIndex++;
        CheckForNextButtonState();
        m_paginationHandler.ChangeControlIndex(mCurrentTutorialIndex);
    }

    public void TakePlayerToLobby()
    {
        if (Device.Network == Network.None)
        {
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(CHECK_CONNECTION_MSG, onCloseBtnClicked: Close, onClickOfPosBtn: Close, posBtnText: OK);
            return;
        }
        // A guided tour may lead to another screen first. Otherwise it is up to the callback to mark the rules as read.
        string? tourLink = TutorialManager.Instance?.GetCurrentTutorial()?.steps[0].clickItemDeeplink;
        if (!string.IsNullOrEmpty(tourLink))
        {
            DeeplinkManager.ProcessDeeplinkData(VLDeeplinkData.FromJSONString(tourLink));
            GameModeFTUEManager.GetInstance().UpdateFTUEStatusAsCompleted(mCurrentGameId);
        }
        Close();
        OnFTUECompleted?.Invoke(mCurrentGameId);
    }

    /// <summary>Returns to the screen where the mode was chosen. Does nothing once all pages have been read.</summary>
    void GoBack()
    {
        if (mCurrentTutorialIndex == mTutorialPanels.Count || UIManager.IgnoresPresses(this)) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        Close();
    }

    void ShowNextButton()
    {
        m_nextBtn.Node.Scale = Vector2.Zero;
        m_nextBtn.Node.Active = true;
        m_nextBtn.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.GameModeFTUEScreenId);
}
