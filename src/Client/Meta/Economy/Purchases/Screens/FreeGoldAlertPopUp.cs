/*
 * Shows an alert with up to two action buttons, an image and an optional gold reward, all
 * described by one AlertInfo. Open queues the screen with that AlertInfo, and OnPush hands it to
 * ShowAlert, which keeps it in a field and fills in the view. The button handlers read this field
 * when a tap is processed, so they act on the alert shown last. A choice closes the alert before
 * its callback runs.
 */
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Tells players which currency they lack, and offers ways to get it.</summary>
public sealed class FreeGoldAlertPopUp : PopUp
{
    const float kTiltAngle = 6, kTiltTime = 0.3f, kTiltPause = 0.5f, kHalfTurnTime = 6;

    [Field] Label m_hdrText = null!;
    [Field] Label m_descText = null!;
    [Field] Node m_verticalBtnHolder = null!;
    [Field] Node m_horizontalBtnHolder = null!;
    [Field] Button m_btn1Ver = null!;
    [Field] Button m_btn2Ver = null!;
    [Field] Button m_btn1Hor = null!;
    [Field] Button m_btn2Hor = null!;
    [Field] Button m_IconCloseBtn = null!;
    [Field] Image m_img = null!;
    [Field] Label m_goldRewardQuantity = null!;
    [Field] Node m_coinGlow = null!;
    [Sound] string m_buttonClickClip = AudioClipHandler.ClickDefault;

    AlertInfo mInfo = new();
    /// <summary>
    /// Set by the first close, after which further closes and delayed button choices are ignored.
    /// </summary>
    bool mIsClosing;

    public static void Open(AlertInfo info) => UIManager.Instance.QueuePush(ScreenId.FreeGoldAlertPopUpId, new() { ["info"] = info });

    public override void OnSetup() => AddListeners();

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowAlert(data.Get<AlertInfo>("info")!);
    }

    public override void OnPop() => PopFinished();

    public void ShowAlert(AlertInfo info)
    {
        mInfo = info;
        m_hdrText.Text = info.HdrText;
        m_descText.Text = info.DescText;
        m_verticalBtnHolder.Active = info.IsVerticalLayout;
        m_horizontalBtnHolder.Active = !info.IsVerticalLayout;
        // Only the pair in the visible layout is filled in. A button without a callback is hidden,
        // even if it has a text.
        var (first, second) = info.IsVerticalLayout ? (m_btn1Ver, m_btn2Ver) : (m_btn1Hor, m_btn2Hor);
        first.Text = info.Btn1Text;
        first.Node.Active = info.OnBtn1Clicked != null;
        second.Text = info.Btn2Text;
        second.Node.Active = info.OnBtn2Clicked != null;
        second.Icon = info.showWatchAdIcon ? Content.Get<Sprite>("ad") : null;
        // An icon found by its address wins over ImgSprite. The download starts only if the
        // address is empty, so an address without an icon leaves ImgSprite in place.
        m_img.Sprite = IconManager.Instance.GetIconSprite(info.SpriteObjectAddress) ?? info.ImgSprite;
        if (info.SpriteObjectAddress.Length == 0) IconManager.Instance.DownloadAndSetIconSprite(info.ImgSpriteUrl, m_img);
        m_IconCloseBtn.Node.Active = info.ShowCloseIconButton;
        // Shows the reward only if the alert offers a video ad. Beside an exchange of gems, it would look like the gold that the gems buy.
        m_goldRewardQuantity.Text = info is { showWatchAdIcon: true, OnBtn2Clicked: not null, GoldRewardQuantity: > 0 }
            ? string.Create(CultureInfo.InvariantCulture, $"{info.GoldRewardQuantity} {QZ_UI_Screen_Strings.GOLD}")
            : "";
        if (info.OnBtn2Clicked != null) ShowWatchAdAnim();
        LogInteractionEvent(UIInteractionAction.View);
    }

    public void CloseAlertDialog()
    {
        if (mIsClosing) return;
        mIsClosing = true;
        UIManager.Instance.CloseScreen(id);
        // The screen about a hero may be open behind the alert, and updates itself.
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
    }

    void AddListeners()
    {
        foreach (var button in (Button[])[m_btn1Ver, m_btn1Hor]) button.Tapped += () => Choose(button, mInfo.OnBtn1Clicked);
        foreach (var button in (Button[])[m_btn2Ver, m_btn2Hor]) button.Tapped += () => Choose(button, mInfo.OnBtn2Clicked);
        m_IconCloseBtn.Tapped += OnCloseBtnClicked;
    }

    /// <summary>
    /// The choice takes effect in the callback of the tap animation. If both buttons are tapped in
    /// quick succession, the first callback closes the alert and the second finds mIsClosing set,
    /// so only one action runs.
    /// </summary>
    void Choose(Button button, Action<int>? action) => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, m_buttonClickClip, () =>
    {
        if (mIsClosing) return;
        LogInteractionEvent(UIInteractionAction.Click);
        CloseAlertDialog();
        action?.Invoke(mInfo.Id);
    });

    void OnCloseBtnClicked()
    {
        // Every alert that shows this button has a callback.
        if (mInfo.OnCloseBtnClicked is not { } closed) return;
        CloseAlertDialog();
        closed();
    }

    /// <summary>Tilts the image and turns the glow. Despite its name, also called if the alert offers an exchange of gems.</summary>
    void ShowWatchAdAnim()
    {
        m_img.Node.Angle = kTiltAngle;
        // One round takes 0.3 + 0.5 + 0.3 + 0.5 = 1.6 and ends at the starting angle of 6, so the
        // loop repeats without a jump.
        Tween.Row(
            m_img.Node.TurnTo(-kTiltAngle, kTiltTime),
            Tween.Wait(kTiltPause),
            m_img.Node.TurnTo(kTiltAngle, kTiltTime),
            Tween.Wait(kTiltPause)).Loop(times: -1);
        m_coinGlow.TurnTo(180, kHalfTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1, LoopKind.Add);
    }

    /// <summary>
    /// Logs nothing if the alert has no uiLocation. Views and the two action buttons are logged,
    /// but not the close button.
    /// </summary>
    void LogInteractionEvent(UIInteractionAction action)
    {
        if (mInfo.uiLocation.Length > 0) ShopCounter.LogInteractionEvent(action, mInfo.uiLocation, mInfo.uiName, "Add_Gold");
    }
}
