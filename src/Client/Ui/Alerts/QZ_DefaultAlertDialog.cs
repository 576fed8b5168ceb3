using QZ_MiniTasks;

namespace Client;

/// <summary>Shows one message with up to three buttons.</summary>
public class QZ_DefaultAlertDialog : PopUp
{
    public const string kForceUpdate = "FORCE_UPDATE";
    const float kRejoinInterval = 3;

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

    /// <summary>Alerts to show after this one.</summary>
    readonly List<DefaultAlertInfo> mPending = [];

    public string? UniqueIdOfScreen => mUniqueIdForScreen;
    public override bool HoldsNotifications => true;

    /// <summary>
    /// False for an unanswered alert, which may explain why the player is back at the home screen. Only the question whether to quit the match or the game can
    /// always be replaced, since the player can ask for it again.
    /// </summary>
    public override bool IsReplaceable => mIsAnswered || mUniqueIdForScreen == MatchQuitting.kQuestion;

    public static void Open(DefaultAlertInfo info) => UIManager.Instance.QueuePush(info.screenId, new() { ["data"] = info });

    public override void OnPush(Data data)
    {
        // Comes first, since PushFinished may already open the next alert.
        ShowDefaultAlertDialog(data.Get<DefaultAlertInfo>("data")!);
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Called when another alert is to be shown. The new alert waits until the open one has closed, unless the open one may be dropped. An alert with an id
    /// can't wait: it is shown at once, and the open one is shown again afterwards.
    /// </summary>
    public override void OnRefresh(Data data)
    {
        var next = data.Get<DefaultAlertInfo>("data")!;
        mPending.RemoveAll(other => other.GivesWayTo(next));
        // An answered alert only stays open until another screen replaces it. Alerts that waited for it would then be lost, so the next one is shown at once.
        // But an answered alert with an id, such as a forced update, may still matter.
        bool isSettled = mIsAnswered && mUniqueIdForScreen == null;
        bool mustKeepShown = !isSettled && !mShown.GivesWayTo(next);
        bool canNextWait = next.uniqueIdForScreen == null;
        if (mustKeepShown && canNextWait)
        {
            mPending.Add(next);
            return;
        }
        if (mustKeepShown) mPending.Insert(0, mShown);
        if (next.message != mShown.message) PlayAttentionSound();
        ShowDefaultAlertDialog(next);
    }

    protected override void OnFrame()
    {
        if (mIsAnswered || mShown.LiveMessage is not { } live) return;
        string? message = live();
        // Without a message, the alert closes as if by its close button.
        if (message is null) Answer(AudioClipHandler.ClickDefault, OnCloseBtnClicked);
        else if (mAlertMessageTxt.Text != message) mAlertMessageTxt.Text = message;
    }

    protected virtual void AddListeners()
    {
        mPosBtn.Tapped += OnPosBtnClick;
        if (mNegBtn != null) mNegBtn.Tapped += OnNegBtnClick;
        mCloseBtn.Tapped += OnCloseBtnClick;
    }

    /// <summary>Removes what the last alert has left behind.</summary>
    protected virtual void Reset()
    {
        mAlertMessageTxt.Text = "";
        OnPosBtnCliked = null;
        OnNegBtnClicked = null;
        OnCloseBtnClicked = null;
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
        bool mustPlayerWait = info is { onClickOfPosBtn: null, onClickOfNegBtn: null, showCloseBtn: false, canCloseViaBackButton: false };
        if (mWaiting != null) mWaiting.Active = mustPlayerWait;
        SetText(mPosBtn, mPosBtnText, info.posBtnText ?? "");
        // If the alert gives no text for the negative button, the button keeps its current one.
        if (!string.IsNullOrEmpty(info.negBtnText)) SetText(mNegBtn, mNegBtnText, info.negBtnText);
        DressButtons(info);
        ShowCharacter(info);
        OnPosBtnCliked = info.onClickOfPosBtn;
        OnNegBtnClicked = info.onClickOfNegBtn;
        OnCloseBtnClicked = info.onCloseBtnClicked;
        mUniqueIdForScreen = info.uniqueIdForScreen;
        mScreenId = info.screenId;
        mCanCloseViaBackButton = info.canCloseViaBackButton;
        mShown = info;
        mIsAnswered = false;
    }

    public void OnPosBtnClick()
    {
        var action = OnPosBtnCliked;
        Answer(AudioClipHandler.ClickPositive, () =>
        {
            // This alert may have delayed the crate tutorial.
            if (GameManager.GetInstance().CanCrateFTUEPlay(checkCrate: true)) CrateTutorial.Instance?.Reset(checkForNextStep: true);
            action?.Invoke();
        });
    }

    public void OnNegBtnClick() => Answer(AudioClipHandler.ClickNegative, OnNegBtnClicked);

    /// <summary>Closes the alert if that is allowed. The back key calls it too, even if there is no close button.</summary>
    public void OnCloseBtnClick()
    {
        bool hasCloseButton = mCloseBtn.Node.Active;
        if (!mAllowCloseOnButtonTap || (!hasCloseButton && !mCanCloseViaBackButton)) return;
        // If there is only one button, the back key presses it: the player must not be left in a match that is over.
        if (!hasCloseButton && OnPosBtnCliked != null && OnNegBtnClicked == null) OnPosBtnClick();
        else Answer(AudioClipHandler.ClickDefault, OnCloseBtnClicked);
    }

    public static bool IsOpen(string uniqueId) =>
        UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId)?.UniqueIdOfScreen == uniqueId;

    /// <summary>Closes the alert with this id, or removes it from the alerts that are still to be shown.</summary>
    public static void Close(string uniqueId)
    {
        if (UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is not { } alert) return;
        alert.mPending.RemoveAll(other => other.uniqueIdForScreen == uniqueId);
        if (alert.UniqueIdOfScreen != uniqueId) return;
        alert.HideCurrentPopUp();
        alert.ShowPending();
    }

    /// <summary>Rejoins the room as soon as the network is back. Until then, checks again every few seconds. Does nothing if the room has ended.</summary>
    public void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        var game = GameManager.GetInstance();
        if (game.MustWaitToRejoin) Schedule(TryRejoinGameWhenNoInternetConnecation, kRejoinInterval);
        else game.CheckAndRejoinGame();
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

    void Answer(string sound, Action? action)
    {
        QZ_SoundManager.Instance.PlayAudioClip(sound);
        mIsAnswered = true;
        if (!mAllowCloseOnButtonTap)
        {
            action?.Invoke();
            return;
        }
        // Comes first, since the action may open the next alert.
        HideCurrentPopUp();
        Safely.Call(action);
        ShowPending();
    }

    void ShowPending()
    {
        // Only one alert is open at a time. OnRefresh makes the others wait again, in the list of the new alert.
        foreach (var info in mPending) Open(info);
    }

    /// <summary>
    /// Highlights one button and puts it on the right: the positive one, unless the negative one is more than a refusal such as NO or CANCEL.
    /// </summary>
    protected virtual void DressButtons(DefaultAlertInfo info)
    {
        string?[] refusals = [QZ_UI_Screen_Strings.NO, QZ_UI_Screen_Strings.CANCEL, QZ_UI_Screen_Strings.NOT_NOW];
        bool isPositiveMain = info.onClickOfNegBtn == null || refusals.Contains(info.negBtnText);
        mPosBtn.Style = isPositiveMain ? "primary" : "secondary";
        if (mNegBtn == null) return;
        mNegBtn.Style = isPositiveMain ? "secondary" : "primary";
        var main = isPositiveMain ? mPosBtn.Node : mNegBtn.Node;
        var other = isPositiveMain ? mNegBtn.Node : mPosBtn.Node;
        // The button with the higher index is on the right. If the main one takes that index, the two change places.
        if (main.Index < other.Index) main.Index = other.Index;
    }

    /// <summary>
    /// Shows the alert's own image or, if it has none, the character for questions, problems or updates. The one for questions has hands that hold the edge
    /// of the alert.
    /// </summary>
    void ShowCharacter(DefaultAlertInfo info)
    {
        var questioner = Content.Get<Sprite>(mQuestion);
        Sprite? character;
        if (info.iconSprite != null) character = info.iconSprite;
        else if (info.uniqueIdForScreen == kForceUpdate) character = Content.Get<Sprite>(mUpdate);
        else if (info.message?.Contains('?') == true) character = questioner;
        else character = Content.Get<Sprite>(mTrouble);
        if (mHands != null) mHands.Active = character == questioner;
        SetIcon(character);
    }

    static void SetText(Button? button, Label? label, string text)
    {
        if (label != null) label.Text = text.ToUpperInvariant();
        else if (button != null) button.Text = text.ToUpperInvariant();
    }
}
