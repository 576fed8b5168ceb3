using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Asks once more before something is bought.</summary>
public sealed class GenericPurchaseView : PopUp
{
    [Field] Label m_alertHeaderTxt = null!;
    [Field] Label m_alertSubHeaderTxt = null!;
    [Field] Label m_alertTxt = null!;
    [Field] Label m_alertSubMessageTxt = null!;
    [Field] Button m_leftBtn = null!;
    [Field] Button m_rightBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] EventCountDownTimer m_countDownTimer = null!;

    /// <summary>Behind the thing that is sold, unless it brings scenery of its own.</summary>
    [Field] Node m_defaultState = null!;
    [Field] DownloablePicView m_downloadableBg = null!;
    [Field] DownloablePicView m_downloadableFg = null!;

    PurchaseAlertViewArgs mArgs = new();

    public static void Open(PurchaseAlertViewArgs args) => UIManager.Instance.QueuePush(ScreenId.PurchaseInfoAlertId, new() { ["data"] = args });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += OnCloseBtnClick;
        m_leftBtn.Tapped += () => Choose(m_leftBtn, mArgs.alertViewArgs.leftBtnClicked);
        m_rightBtn.Tapped += () => Choose(m_rightBtn, mArgs.alertViewArgs.rightBtnClicked);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Show(data.TryGet("data", out PurchaseAlertViewArgs? args) && args is not null ? args : new());
    }

    public override void OnPop() => PopFinished();

    public void Show(PurchaseAlertViewArgs args)
    {
        mArgs = args;
        var alert = args.alertViewArgs;
        m_alertHeaderTxt.Text = alert.header ?? "";
        m_alertSubHeaderTxt.Text = alert.subHeader ?? "";
        m_alertTxt.Text = alert.message ?? "";
        m_alertSubMessageTxt.Text = args.subMessage;
        m_defaultState.Active = string.IsNullOrEmpty(alert.bgUrl);
        m_downloadableBg.InitOrReset(alert.bgUrl, () => m_defaultState.Active = true);
        m_downloadableFg.InitOrReset(alert.fgUrl);
        m_countDownTimer.Node.Active = alert is { showTime: true, expiryTime: > 0 };
        if (m_countDownTimer.Node.Active) m_countDownTimer.SetOfferCounterTime(alert.expiryTime, alert.timeString);
        Fill(m_leftBtn, alert.leftBtnTxt, args.leftBtnIcon);
        Fill(m_rightBtn, alert.rightBtnTxt, args.rightBtnIcon);
    }

    public void Hide() => UIManager.Instance.CloseScreen(id);

    void OnCloseBtnClick()
    {
        mArgs.alertViewArgs.onCloseBtnClicked?.Invoke();
        Hide();
    }

    void Choose(Button button, Action? act) => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickBuy, () =>
    {
        if (mArgs.alertViewArgs.allowCloseOnButtonTap) UIManager.Instance.CloseScreenById(id.name);
        act?.Invoke();
    });

    static void Fill(Button button, string? text, string currency)
    {
        button.Node.Active = !string.IsNullOrEmpty(text);
        button.Text = text ?? "";
        button.Icon = currency == "" ? null : AssetBundleManager.Instance.GetCurrencySprite(currency);
    }
}
