/*
 * Shows a mode's full rules as a row of panels, of which one is active at a time. OnPush passes
 * the requested mode to IntializeTutorials, which clears the old panels, builds new ones and
 * refreshes the view. Both arrows go through Turn, which moves mCurrentTutorialIndex and refreshes
 * again. That index selects the panel, the page header and the state of the arrows; Turn doesn't
 * check its range but relies on the arrows being disabled at either end.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Shows the rules of a mode in pages that the player can turn.</summary>
public sealed class QZ_TutorialScreen : PopUp
{
    const string kLocation = "How To Play";
    const int kColumns = 4;
    const float kPopFrom = 0.94f, kPopTime = 0.18f;

    [Field] GameModeFTUEData m_ModeTutorialDetail = null!;
    [Field] Button mPreviousBtn = null!;
    [Field] Button mNextButton = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Template mOriginalTutorialPanelPrefab = null!;
    [Field] Template m_squadIslandTutorialPanelPrefab = null!;
    [Field] Node mPanelHolder = null!;
    [Field] Label mHeaderTxt = null!;
    [Field] Label mPageHdrText = null!;

    /// <summary>
    /// Kept in page order. Outside the island mode, each panel has the same index as its page in
    /// mTutorialPages.
    /// </summary>
    readonly List<Node> mTutorialPanels = [];
    List<TutorialPage> mTutorialPages = [];
    string mCurrentGameId = "";
    int mCurrentTutorialIndex;
    /// <summary>
    /// Makes further taps on the close button do nothing after the first; ResetUI clears it for the
    /// next opening.
    /// </summary>
    bool isBackButtonTapped;

    bool IsIsland => mCurrentGameId == QZ_UtilityClass.SquidIslandGameId;

    /// <param name="gameId">The short id of a mode, or the mode's name if there is no short id.</param>
    public static void Open(string gameId) => UIManager.Instance.QueuePush(ScreenId.GameModeTutorialScreenId, new() { ["mode"] = gameId });

    public override void OnSetup()
    {
        mPreviousBtn.Tapped += OnPreviousBtnClicked;
        mNextButton.Tapped += OnNextButtonClciked;
        mCloseBtn.Tapped += OnCloseBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("mode", out string? gameId);
        // Without a mode in the data, the id for hide and seek is used, so the later steps get an
        // id that isn't null.
        IntializeTutorials(gameId ?? QZ_UtilityClass.HideAndSeekGameId);
    }

    public override void OnPop() => PopFinished();

    public void IntializeTutorials(string gameId)
    {
        ResetUI();
        // Must be set before any page is added, because IsIsland reads it and so decides which
        // template GetPanelPrefab returns.
        mCurrentGameId = gameId;
        SetHeaderTxt();
        mTutorialPages = m_ModeTutorialDetail.PagesOf(gameId, isFirstTime: false);
        if (IsIsland)
        {
            // The island mode gets one panel per enum value, however many pages PagesOf found;
            // those pages then only supply header texts.
            foreach (var type in Enum.GetValues<QZTutorialPanelType>()) AddPage().Get<SquadTutorialPanel>()!.InitializeSquadTutorial(type);
        }
        else
        {
            foreach (var page in mTutorialPages)
                AddPage().Get<ModeTutorialPanel>()!.InitializeTutorialPanel(isFTUEFlow: false, page, tutorialCardPrefab: null, kColumns);
        }
        CheckForButtonStateAndUpdateTutorial();
    }

    public void ResetUI()
    {
        mCurrentTutorialIndex = 0;
        isBackButtonTapped = false;
        foreach (var old in mTutorialPanels) old.Destroy();
        mTutorialPanels.Clear();
    }

    /// <summary>Shows the name of the mode as the title. Modes without a name of their own, such as battle royale, get a general title.</summary>
    public void SetHeaderTxt()
    {
        // Open also accepts a mode's name, so the text is tried as a GameMode name first, with
        // matching case, and then as a short id.
        var mode = Enum.TryParse(mCurrentGameId, out GameMode named) ? named : QZ_UtilityClass.GetGameModeForId(mCurrentGameId);
        mHeaderTxt.Text = QZ_UtilityClass.GetModeName(mode) is { Length: > 0 } name ? name : QZ_UI_Screen_Strings.HOW_TO_PLAY;
    }

    public Template GetPanelPrefab() => IsIsland ? m_squadIslandTutorialPanelPrefab : mOriginalTutorialPanelPrefab;

    public void CheckForButtonStateAndUpdateTutorial()
    {
        mPreviousBtn.Interactable = mCurrentTutorialIndex > 0;
        // With 2 panels, index 0 enables only the next button and index 1 only the previous one.
        // With one panel or none, both are disabled.
        mNextButton.Interactable = mCurrentTutorialIndex < mTutorialPanels.Count - 1;
        // An index without a page, as in a mode that has no pages, gives null here and so the
        // general title.
        mPageHdrText.Text = ScriptLocalization.Get(mTutorialPages.ElementAtOrDefault(mCurrentTutorialIndex)?.PageHdrText ?? "HOW TO PLAY");
        for (var i = 0; i < mTutorialPanels.Count; i++) mTutorialPanels[i].Active = i == mCurrentTutorialIndex;
    }

    // Analytics use these page names in all modes.
    public void OnNextButtonClciked() => Turn(pages: 1, button: "scroll_right", from: "The Pumble");
    public void OnPreviousBtnClicked() => Turn(pages: -1, button: "scroll_left", from: "The Devil");

    public void OnCloseBtnClicked()
    {
        if (isBackButtonTapped) return;
        isBackButtonTapped = true;
        // When the screen is closed, analytics call the first page "The Humans". When the player turns that page, they call it "The Pumble".
        string page = mCurrentTutorialIndex == 0 ? "The Humans" : "The Devil";
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("close", kLocation, page);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(ScreenId.GameModeTutorialScreenId);
    }

    /// <summary>
    /// Adds the panel to the list before the caller fills it; its position there becomes its page
    /// index.
    /// </summary>
    Node AddPage()
    {
        mTutorialPanels.Add(GetPanelPrefab().Make(mPanelHolder));
        return mTutorialPanels[^1];
    }

    void Turn(int pages, string button, string from)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mCurrentTutorialIndex += pages;
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(button, kLocation, from);
        CheckForButtonStateAndUpdateTutorial();
        // The holder shrinks to 0.94 and springs back to 1, so the effect works for whichever
        // panel is now active.
        mPanelHolder.Scale = new(kPopFrom);
        mPanelHolder.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
