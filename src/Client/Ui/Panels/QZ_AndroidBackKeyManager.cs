namespace Client;

/// <summary>Lets the Escape key tap the close button of the popup that it lies on; with none open it asks whether to quit.</summary>
public sealed class QZ_AndroidBackKeyManager : Component
{
    const string kBackKey = "Escape";

    static readonly List<BackKeyStackItem> BackKeyStack = [];
    static Func<bool>? canNavigateBackFunc;
    static long handledIn = -1;
    static bool sAsksToQuit;

    [Field] Button? mCloseButton;

    /// <summary>The button comes late, and nobody leaves before.</summary>
    [Field] bool mMustShow;

    /// <summary>
    /// The key is soon pressed once too often: it asks this before it takes somebody away from the others in his room, or from one that he has to himself.
    /// At home PLAY lies where he was about to start with his friends.
    /// </summary>
    [Field, Term] string mFriendsQuestion = "", mRoomQuestion = "";

    protected override void OnEnabled()
    {
        if (mCloseButton == null) return;
        AddState(new BackKeyStackItem(mCloseButton, Node, mMustShow, mFriendsQuestion.Length > 0 ? LeaveRoom : null));
        if (sAsksToQuit && Node.GetAbove<PopUp>() is not QZ_DefaultAlertDialog) Withdraw();
    }

    /// <summary>What was already on its way when the key was pressed has come: the press was meant for it.</summary>
    internal static void Withdraw()
    {
        sAsksToQuit = false;
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
    }

    void LeaveRoom()
    {
        if (mCloseButton is not { Interactable: true, Node.IsActive: true } leave) return;
        var game = GameManager.GetInstance();
        bool isAlone = game.NumberPlayersJoined() <= 1;
        if (isAlone && game.IsPublic()) leave.Tap();
        else EventCards.Ask(ScriptLocalization.Get(isAlone ? mRoomQuestion : mFriendsQuestion), leave.Tap);
    }

    protected override void OnFrame()
    {
        // Every open popup sees the same press; one of them answers it.
        if (!Keys.WentDown(kBackKey) || handledIn == Clock.Frame) return;
        handledIn = Clock.Frame;
        BackKeyPressed();
    }

    /// <summary>Somebody else has answered this press.</summary>
    public static void TakePress() => handledIn = Clock.Frame;

    public static void AddState(BackKeyStackItem item)
    {
        BackKeyStack.RemoveAll(known => known == item || !known.IsShown);
        BackKeyStack.Add(item);
    }

    /// <summary>The predicate may forbid going back for now.</summary>
    public static void SetNavigateBackFunc(Func<bool>? predicate) => canNavigateBackFunc = predicate;

    public static void BackKeyPressed()
    {
        if (canNavigateBackFunc?.Invoke() == false || CrateTutorial.Instance?.IsShown == true) return;
        if (Fader.IsShut) return;
        BackKeyStack.RemoveAll(item => !item.IsShown);
        var open = Uppermost();
        if (IsUnderLoading(open)) return;
        if (open == null)
        {
            if (UIManager.Instance is { } screens && (screens.IsBusy || screens.GetTopScreen() is { PlaysOn: true })) return;
            ShowQuit();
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
            onCloseBtnClicked = Stay,
            onClickOfPosBtn = Stay,
            posBtnText = QZ_UI_Screen_Strings.NO,
            onClickOfNegBtn = App.Quit,
            negBtnText = QZ_UI_Screen_Strings.YES,
            uniqueIdForScreen = MatchQuitting.kQuestion,
        });
    }

    static void Stay() => sAsksToQuit = false;

    /// <summary>What lies under a loading picture waits for an answer, and no finger could close it either.</summary>
    static bool IsUnderLoading(BackKeyStackItem? open)
    {
        if (UIManager.Instance is not { IsLoading: true } screens) return false;
        bool liesAbove = open?.Order > screens.GetTopScreen()!.Node.Get<Canvas>()!.Order;
        return !liesAbove;
    }

    /// <summary>What opened last, unless it opened behind an earlier screen, such as an alert.</summary>
    static BackKeyStackItem? Uppermost()
    {
        var top = BackKeyStack.LastOrDefault();
        for (int i = BackKeyStack.Count - 2; i >= 0; i--)
            if (BackKeyStack[i].Order > top!.Order) top = BackKeyStack[i];
        return top;
    }
}
