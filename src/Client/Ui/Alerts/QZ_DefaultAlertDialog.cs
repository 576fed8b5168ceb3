using QZ_MiniTasks;

namespace Client;

/// <summary>Shows one message with up to three buttons.</summary>
public class QZ_DefaultAlertDialog : PopUp
{
    public const string kForceUpdate = "FORCE_UPDATE";
    const float kRejoinAgainAfter = 3;

    [Field] protected Label mAlertMessageTxt = null!;
    [Field] protected Button mPosBtn = null!;
    [Field] protected Label? mPosBtnText;
    [Field] protected Button? mNegBtn;
    [Field] protected Label? mNegBtnText;
    [Field] protected Button mCloseBtn = null!;
    [Field] protected Node? mIconParent;
    [Field] protected Image? mIcon;
    [Field] Node? mHands;
    [Field] Node? mWaiting;
    [Sprite] string mQuestion = "alert_question";
    [Sprite] string mTrouble = "alert_trouble";
    [Sprite] string mUpdate = "alert_update";

    bool mCanCloseViaBackButton = true;
    bool mAllowCloseOnButtonTap = true;
    Action? OnPosBtnCliked, OnNegBtnClicked, OnCloseBtnClicked;
    Id mScreenId = ScreenId.DefaultAlertDialogId;

    string? mUniqueIdForScreen;
    bool mIsAnswered;
    DefaultAlertInfo mShown = new();

    /// <summary>What else the player is to read when he has answered.</summary>
    readonly List<DefaultAlertInfo> mLater = [];

    public string? UniqueIdOfScreen => mUniqueIdForScreen;
    public override bool WantsQuiet => true;

    /// <summary>Home may open while it says why the way elsewhere failed. Whether to quit is no question any more there.</summary>
    public override bool MakesRoom => mIsAnswered || mUniqueIdForScreen == MatchQuitting.kQuestion;

    public static void Open(DefaultAlertInfo info) => UIManager.Instance.QueuePush(info.screenId, new() { ["data"] = info });

    public override void OnPush(Data data)
    {
        // first, since the next alert may come as soon as this one has opened
        ShowDefaultAlertDialog(data.Get<DefaultAlertInfo>("data")!);
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    /// <summary>An open question is not lost: the next alert waits for its answer, or it comes again after a marked one, which can't wait.</summary>
    public override void OnRefresh(Data data)
    {
        var next = data.Get<DefaultAlertInfo>("data")!;
        mLater.RemoveAll(other => other.GivesWayTo(next));
        // Answered, it only stays until another screen takes its place, and would take along whatever waits.
        bool isSettled = mIsAnswered && mUniqueIdForScreen == null;
        if (!isSettled && !mShown.GivesWayTo(next))
        {
            if (next.uniqueIdForScreen == null)
            {
                mLater.Add(next);
                return;
            }
            mLater.Insert(0, mShown);
        }
        if (next.message != mShown.message) MakeHeard();
        ShowDefaultAlertDialog(next);
    }

    protected override void OnFrame()
    {
        if (mIsAnswered || mShown.LiveMessage is not { } live) return;
        if (live() is not { } message) Act(AudioClipHandler.ClickDefault, OnCloseBtnClicked);
        else if (mAlertMessageTxt.Text != message) mAlertMessageTxt.Text = message;
    }

    protected virtual void AddListeners()
    {
        mAlertMessageTxt.Text = "";
        mPosBtn.Tapped += OnPosBtnClick;
        if (mNegBtn != null) mNegBtn.Tapped += OnNegBtnClick;
        mCloseBtn.Tapped += OnCloseBtnClick;
    }

    protected virtual void Reset()
    {
        OnPosBtnCliked = OnNegBtnClicked = OnCloseBtnClicked = null;
        mPosBtn.Tapped = null;
        if (mNegBtn != null) mNegBtn.Tapped = null;
        mCloseBtn.Tapped = null;
    }

    public virtual void ShowDefaultAlertDialog(DefaultAlertInfo info)
    {
        Reset();
        AddListeners();
        mAlertMessageTxt.Text = info.message ?? "";
        mAllowCloseOnButtonTap = info.allowCloseOnBtnTap;
        mPosBtn.Node.Active = info.onClickOfPosBtn != null;
        if (mNegBtn != null) mNegBtn.Node.Active = info.onClickOfNegBtn != null;
        mCloseBtn.Node.Active = info.showCloseBtn;
        if (mWaiting != null) mWaiting.Active = info is { onClickOfPosBtn: null, onClickOfNegBtn: null, showCloseBtn: false, canCloseViaBackButton: false };
        SetText(mPosBtn, mPosBtnText, info.posBtnText ?? "");
        if (!string.IsNullOrEmpty(info.negBtnText)) SetText(mNegBtn, mNegBtnText, info.negBtnText);
        DressButtons(info);
        SetIcon(FigureFor(info));
        (OnPosBtnCliked, OnNegBtnClicked, OnCloseBtnClicked) = (info.onClickOfPosBtn, info.onClickOfNegBtn, info.onCloseBtnClicked);
        (mUniqueIdForScreen, mScreenId, mCanCloseViaBackButton) = (info.uniqueIdForScreen, info.screenId, info.canCloseViaBackButton);
        (mShown, mIsAnswered) = (info, false);
    }

    public void OnPosBtnClick()
    {
        var action = OnPosBtnCliked;
        Act(AudioClipHandler.ClickPositive, () =>
        {
            // The lesson of the crates may have been waiting behind this alert.
            if (GameManager.GetInstance().CanCrateFTUEPlay(true)) CrateTutorial.Instance?.Reset(true);
            action?.Invoke();
        });
    }

    public void OnNegBtnClick() => Act(AudioClipHandler.ClickNegative, OnNegBtnClicked);

    /// <summary>Also what the back key does, when the button itself does not show.</summary>
    public void OnCloseBtnClick()
    {
        bool isBackKey = !mCloseBtn.Node.Active;
        if (!mAllowCloseOnButtonTap || (isBackKey && !mCanCloseViaBackButton)) return;
        // With one way out, the back key takes it too: nobody may be left in a match that is over.
        if (isBackKey && OnPosBtnCliked != null && OnNegBtnClicked == null) OnPosBtnClick();
        else Act(AudioClipHandler.ClickDefault, OnCloseBtnClicked);
    }

    public static bool IsOpen(string uniqueId) =>
        UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId)?.UniqueIdOfScreen == uniqueId;

    /// <summary>An alert with another mark is left alone.</summary>
    public static void Close(string uniqueId)
    {
        if (UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is not { } alert) return;
        alert.mLater.RemoveAll(other => other.uniqueIdForScreen == uniqueId);
        if (alert.UniqueIdOfScreen != uniqueId) return;
        alert.HideCurrentPopUp();
        alert.ShowLater();
    }

    /// <summary>Tries until the network is back or the room has ended.</summary>
    public void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        if (!GameManager.GetInstance().TryRejoin()) Schedule(TryRejoinGameWhenNoInternetConnecation, kRejoinAgainAfter);
    }

    public void HideCurrentPopUp() => UIManager.Instance.CloseScreenById(mScreenId.name);

    public void SetIcon(Sprite? iconSprite, bool allowDefault = true)
    {
        if (mIcon == null) return;
        if (iconSprite != null) mIcon.Sprite = iconSprite;
        if (mIconParent != null) mIconParent.Active = iconSprite != null || allowDefault;
    }

    public static void EnableButton(Button? button, bool value)
    {
        if (button != null) button.Interactable = value;
    }

    public void EnablePositiveButton(bool value) => EnableButton(mPosBtn, value);
    public void EnableNegativeButton(bool value) => EnableButton(mNegBtn, value);

    // The action runs when the alert is gone: it may open the next one.
    void Act(string sound, Action? action)
    {
        QZ_SoundManager.Instance.PlayAudioClip(sound);
        mIsAnswered = true;
        if (!mAllowCloseOnButtonTap)
        {
            action?.Invoke();
            return;
        }
        HideCurrentPopUp();
        Safely.Call(action);
        ShowLater();
    }

    void ShowLater()
    {
        foreach (var info in mLater) Open(info);
    }

    /// <summary>The deed shines on the right, never a mere NO or CANCEL; alone it takes the whole width.</summary>
    protected virtual void DressButtons(DefaultAlertInfo info)
    {
        bool isPositiveTheDeed = info.onClickOfNegBtn == null
            || Array.IndexOf([QZ_UI_Screen_Strings.NO, QZ_UI_Screen_Strings.CANCEL, QZ_UI_Screen_Strings.NOT_NOW], info.negBtnText) >= 0;
        mPosBtn.Style = isPositiveTheDeed ? "primary" : "secondary";
        if (mNegBtn == null) return;
        mNegBtn.Style = isPositiveTheDeed ? "secondary" : "primary";
        if (mPosBtn.Node.Index > mNegBtn.Node.Index != isPositiveTheDeed) mPosBtn.Node.Index = mNegBtn.Node.Index;
    }

    /// <summary>Whoever looks over the edge of the alert tells what kind it is.</summary>
    Sprite? FigureFor(DefaultAlertInfo info)
    {
        bool isUpdate = info.uniqueIdForScreen == kForceUpdate, isQuestion = !isUpdate && (info.message ?? "").Contains('?');
        var worried = Content.Get<Sprite>(mQuestion);
        var figure = info.iconSprite ?? (isQuestion ? worried : Content.Get<Sprite>(isUpdate ? mUpdate : mTrouble));
        if (mHands != null) mHands.Active = figure == worried;
        return figure;
    }

    static void SetText(Button? button, Label? label, string text)
    {
        if (label != null) label.Text = text.ToUpperInvariant();
        else if (button != null) button.Text = text.ToUpperInvariant();
    }
}
