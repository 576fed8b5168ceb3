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
    [Field] Image mPicture = null!;
    [Field] Button m_leftBtn = null!;
    [Field] Button m_rightBtn = null!;
    [Field] Button m_closeBtn = null!;

    PurchaseAlertViewArgs alertViewArgs = new();

    public static void Open(PurchaseAlertViewArgs args) => UIManager.Instance.QueuePush(ScreenId.PurchaseInfoAlertId, new() { ["data"] = args });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += OnCloseBtnClick;
        m_leftBtn.Tapped += () => Choose(m_leftBtn, alertViewArgs.leftBtnClicked);
        m_rightBtn.Tapped += () => Choose(m_rightBtn, alertViewArgs.rightBtnClicked);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Show(data.TryGet("data", out PurchaseAlertViewArgs? args) && args is not null ? args : new());
    }

    public override void OnPop() => PopFinished();

    public void Show(PurchaseAlertViewArgs args)
    {
        alertViewArgs = args;
        m_alertHeaderTxt.Text = args.header;
        m_alertSubHeaderTxt.Text = args.subHeader;
        m_alertTxt.Text = args.message;
        m_alertSubMessageTxt.Text = args.subMessage;
        mPicture.Sprite = IconManager.Instance.GetIconSprite(args.fgUrl);
        mPicture.Node.Active = mPicture.Sprite is not null;
        Fill(m_leftBtn, args.leftBtnTxt, args.leftBtnIcon);
        Fill(m_rightBtn, args.rightBtnTxt, args.rightBtnIcon);
    }

    public void Hide() => UIManager.Instance.CloseScreen(id);

    void OnCloseBtnClick()
    {
        alertViewArgs.onCloseBtnClicked?.Invoke();
        Hide();
    }

    void Choose(Button button, Action? act) => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickBuy, () =>
    {
        if (alertViewArgs.allowCloseOnButtonTap) UIManager.Instance.CloseScreenById(id.name);
        act?.Invoke();
    });

    static void Fill(Button button, string text, string currency)
    {
        button.Node.Active = text != "";
        button.Text = text;
        button.Icon = currency == "" ? null : AssetBundleManager.Instance.GetCurrencySprite(currency);
    }
}
