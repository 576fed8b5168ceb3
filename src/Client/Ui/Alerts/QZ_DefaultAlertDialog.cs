using QZ_MiniTasks;

namespace Client;

/// <summary>Shows one message with up to three buttons.</summary>
public class QZ_DefaultAlertDialog : PopUp
{
    [Field] protected Label mAlertMessageTxt = null!;
    [Field] protected Button mPosBtn = null!;
    [Field] protected Label? mPosBtnText;
    [Field] protected Button? mNegBtn;
    [Field] protected Label? mNegBtnText;
    [Field] protected Button mCloseBtn = null!;
    [Field] protected Node? mIconParent;
    [Field] protected Image? mIcon;

    bool mAllowCloseOnButtonTap = true;
    Action? OnPosBtnCliked, OnNegBtnClicked, OnCloseBtnClicked;
    Id mScreenId = ScreenId.DefaultAlertDialogId;

    public string? UniqueIdOfScreen { get; private set; }

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowDefaultAlertDialog(data.Get<DefaultAlertInfo>("data")!);
    }

    public override void OnPop() => PopFinished();

    public override void OnRefresh(Data data) => ShowDefaultAlertDialog(data.Get<DefaultAlertInfo>("data")!);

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
        SetText(mPosBtn, mPosBtnText, info.posBtnText ?? "");
        if (!string.IsNullOrEmpty(info.negBtnText)) SetText(mNegBtn, mNegBtnText, info.negBtnText);
        SetIcon(info.iconSprite);
        (OnPosBtnCliked, OnNegBtnClicked, OnCloseBtnClicked) = (info.onClickOfPosBtn, info.onClickOfNegBtn, info.onCloseBtnClicked);
        (UniqueIdOfScreen, mScreenId) = (info.uniqueIdForScreen, info.screenId);
    }

    public void OnPosBtnClick() => Act(AudioClipHandler.ClickPositive, OnPosBtnCliked);

    public void OnNegBtnClick() => Act(AudioClipHandler.ClickNegative, OnNegBtnClicked);

    public void OnCloseBtnClick()
    {
        if (mAllowCloseOnButtonTap) Act(AudioClipHandler.ClickDefault, OnCloseBtnClicked);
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
        if (mAllowCloseOnButtonTap) HideCurrentPopUp();
        action?.Invoke();
    }

    static void SetText(Button? button, Label? label, string text)
    {
        if (label != null) label.Text = text.ToUpperInvariant();
        else if (button != null) button.Text = text.ToUpperInvariant();
    }
}
