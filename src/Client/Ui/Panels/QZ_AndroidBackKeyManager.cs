namespace Client;

/// <summary>Lets the Escape key tap the close button of the popup that it lies on; with none open it asks whether to quit.</summary>
public sealed class QZ_AndroidBackKeyManager : Component
{
    const string kBackKey = "Escape";

    static readonly Stack<BackKeyStackItem> BackKeyStack = new();
    static Func<bool>? canNavigateBackFunc;
    static double handledAt = -1;

    [Field] Button? mCloseButton;

    /// <summary>The button comes late, and nobody leaves before.</summary>
    [Field] bool mMustShow;

    protected override void OnEnabled()
    {
        if (mCloseButton != null) AddState(new BackKeyStackItem(mCloseButton, Node, mMustShow));
    }

    protected override void OnFrame()
    {
        // Every open popup sees the same press; one of them answers it.
        if (!Keys.WentDown(kBackKey) || handledAt == Clock.AppNow) return;
        handledAt = Clock.AppNow;
        BackKeyPressed();
    }

    public static void AddState(BackKeyStackItem item)
    {
        if (!BackKeyStack.Contains(item)) BackKeyStack.Push(item);
    }

    /// <summary>The predicate may forbid going back for now.</summary>
    public static void SetNavigateBackFunc(Func<bool>? predicate) => canNavigateBackFunc = predicate;

    public static void BackKeyPressed()
    {
        if (canNavigateBackFunc?.Invoke() == false) return;
        while (BackKeyStack.TryPeek(out var item) && !(item.mParent.IsAlive() && item.mParent.IsActive)) BackKeyStack.Pop();
        if (!BackKeyStack.TryPeek(out var open)) ShowQuit();
        else if (open.CanTap) open.mButton?.Tap();
    }

    public static void ShowQuit() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        QZ_UI_Screen_Strings.QUIT_CONFIRMATION,
        onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.NO,
        onClickOfNegBtn: App.Quit, negBtnText: QZ_UI_Screen_Strings.YES);
}
