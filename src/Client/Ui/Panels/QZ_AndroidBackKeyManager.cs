namespace Client;

/// <summary>Makes the back key (Escape) tap the close button of the open popup, or ask whether to quit if nothing is open.</summary>
public sealed class QZ_AndroidBackKeyManager : Component
{
    const string kBackKey = "Escape";

    static readonly List<BackKeyStackItem> BackKeyStack = [];
    static Func<bool>? canNavigateBackFunc;
    static long sHandledFrame = -1;
    static bool sAsksToQuit;

    [Field] Button? mCloseButton;

    /// <summary>True if the key works only while the button is visible and enabled, for buttons that appear late.</summary>
    [Field] bool mMustShow;

    /// <summary>True for a button outside of screens that is always there. Any screen lies above it.</summary>
    [Field] bool mIsPermanent;

    /// <summary>
    /// Questions that the key asks before the player leaves a lobby: the first if others are in it, the second if the player is alone in a private room.
    /// The key is easily pressed once too often.
    /// </summary>
    [Field, Term] string mFriendsQuestion = "", mRoomQuestion = "";

    protected override void OnEnabled()
    {
        if (mCloseButton == null) return;
        Action? goBack = mFriendsQuestion.Length > 0 ? LeaveRoom : null;
        AddState(new BackKeyStackItem(mCloseButton, Node, mMustShow, goBack, mIsPermanent));
        // A new screen closes the question whether to quit. That question is itself shown in a QZ_DefaultAlertDialog, which mustn't close it.
        if (sAsksToQuit && Node.GetAbove<PopUp>() is not QZ_DefaultAlertDialog) CloseQuitQuestion();
    }

    /// <summary>
    /// Closes the question whether to quit. Called when another screen appears: the player probably wanted to close that screen, not the game.
    /// </summary>
    internal static void CloseQuitQuestion()
    {
        sAsksToQuit = false;
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
    }

    void LeaveRoom()
    {
        if (mCloseButton is not { Interactable: true, Node.IsActive: true } leave) return;
        var game = GameManager.GetInstance();
        bool isAlone = game.NumberPlayersJoined() <= 1;
        if (isAlone && game.IsPublic())
        {
            leave.Tap();
            return;
        }
        string question = isAlone ? mRoomQuestion : mFriendsQuestion;
        EventCards.Ask(ScriptLocalization.Get(question), leave.Tap);
    }

    protected override void OnFrame()
    {
        // Every instance sees the same key press, but only the first one handles it.
        if (!Keys.WentDown(kBackKey) || sHandledFrame == Clock.Frame) return;
        sHandledFrame = Clock.Frame;
        BackKeyPressed();
    }

    /// <summary>Marks the key press of this frame as handled, so that it closes nothing else.</summary>
    public static void MarkPressHandled() => sHandledFrame = Clock.Frame;

    public static void AddState(BackKeyStackItem item)
    {
        BackKeyStack.RemoveAll(known => known == item || !known.IsShown);
        BackKeyStack.Add(item);
    }

    /// <summary>Sets a check that can disable the key: it does nothing while the check returns false.</summary>
    public static void SetNavigateBackFunc(Func<bool>? predicate) => canNavigateBackFunc = predicate;

    public static void BackKeyPressed()
    {
        if (canNavigateBackFunc?.Invoke() == false || CrateTutorial.Instance?.IsBlocking == true) return;
        if (Fader.IsClosed) return;
        BackKeyStack.RemoveAll(item => !item.IsShown);
        var open = FindTopItem();
        if (IsBelowLoadingScreen(open)) return;
        if (open == null)
        {
            if (!IsNextScreenComing()) ShowQuit();
        }
        else if (open.mGoBack != null) open.mGoBack();
        else if (open.CanTap) open.mButton?.Tap();
    }

    public static void ShowQuit()
    {
        sAsksToQuit = true;
        QZ_DefaultAlertDialog.Open(new DefaultAlertInfo
        {
            message = QZ_UI_Screen_Strings.QUIT_CONFIRMATION,
            onCloseBtnClicked = CancelQuit,
            onClickOfPosBtn = CancelQuit,
            posBtnText = QZ_UI_Screen_Strings.NO,
            onClickOfNegBtn = App.Quit,
            negBtnText = QZ_UI_Screen_Strings.YES,
            uniqueIdForScreen = MatchQuitting.kQuestion,
        });
    }

    static void CancelQuit() => sAsksToQuit = false;

    /// <summary>Whether a screen is opening or closing, or the next one follows by itself, as after a match.</summary>
    static bool IsNextScreenComing()
    {
        if (UIManager.Instance is not { } screens) return false;
        return screens.IsBusy || screens.GetTopScreen() is { ContinuesByItself: true };
    }

    /// <summary>Whether a loading screen covers the popup, which then can't be clicked either. Without a popup, whether a loading screen is open.</summary>
    static bool IsBelowLoadingScreen(BackKeyStackItem? open)
    {
        if (UIManager.Instance is not { IsLoading: true } screens) return false;
        if (open is null) return true;
        var loadingScreen = screens.GetTopScreen()!;
        // False for an item without an order, which therefore counts as covered.
        bool liesAbove = open.Order > loadingScreen.Node.Get<Canvas>()!.Order;
        return !liesAbove;
    }

    /// <summary>
    /// The item that was opened last, unless an earlier one lies above it, such as an alert. Items without an order never lie above or below others.
    /// </summary>
    static BackKeyStackItem? FindTopItem()
    {
        var top = BackKeyStack.LastOrDefault();
        for (int i = BackKeyStack.Count - 2; i >= 0; i--)
            if (BackKeyStack[i].Order > top!.Order) top = BackKeyStack[i];
        return top;
    }
}
