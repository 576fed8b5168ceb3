/*
 * Asks the player to confirm a purchase in an alert with two buttons. Open queues the screen with
 * its arguments under "data"; OnPush takes them out and passes them to Show, which fills the
 * inherited alert and then the two extra labels. While the alert is filled, the button overrides
 * run and add the currency icons from mArgs. A tap goes through Choose, which may close the alert
 * before it runs the chosen action.
 */
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Asks for confirmation before a purchase.</summary>
public sealed class GenericPurchaseView : PictureAlertView
{
    [Field] Label m_alertSubHeaderTxt = null!;
    [Field] Label m_alertSubMessageTxt = null!;
    [Field] Button m_leftBtn = null!;
    [Field] Button m_rightBtn = null!;

    PurchaseAlertViewArgs mArgs = new();

    public static void Open(PurchaseAlertViewArgs args) => UIManager.Instance.QueuePush(ScreenId.PurchaseInfoAlertId, new() { ["data"] = args });

    public override void OnSetup()
    {
        // Both handlers read alertViewArgs at the moment of the tap, so subscribing once is enough
        // even when Show later brings other arguments.
        m_leftBtn.Tapped += () => Choose(m_leftBtn, alertViewArgs.leftBtnClicked);
        m_rightBtn.Tapped += () => Choose(m_rightBtn, alertViewArgs.rightBtnClicked);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("data", out PurchaseAlertViewArgs? args);
        // Missing arguments are replaced by default ones, so Show never gets null from here.
        Show(args ?? new());
    }

    public void Show(PurchaseAlertViewArgs args)
    {
        // Fill also sets up the buttons, for which it needs these arguments.
        mArgs = args;
        Fill(args.alertViewArgs);
        SetAlertSubHeaderMessage(args.alertViewArgs.subHeader);
        SetAlertSubMessage(args.subMessage);
    }

    public void SetAlertSubHeaderMessage(string? message) => m_alertSubHeaderTxt.Text = message ?? "";
    public void SetAlertSubMessage(string? message) => m_alertSubMessageTxt.Text = message ?? "";

    public override void Hide()
    {
        base.Hide();
        UIManager.Instance.CloseScreen(id);
    }

    protected override void SetLeftButton(AlertViewArgs alertViewArgs) => SetButton(m_leftBtn, alertViewArgs.leftBtnTxt, mArgs.leftBtnIcon);
    protected override void SetRightButton(AlertViewArgs alertViewArgs) => SetButton(m_rightBtn, alertViewArgs.rightBtnTxt, mArgs.rightBtnIcon);

    void Choose(Button button, Action? act) => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickBuy, () =>
    {
        // Closes without the animation, so that the alert can't cover what the action opens.
        if (alertViewArgs.allowCloseOnButtonTap) UIManager.Instance.CloseScreenById(id.name);
        act?.Invoke();
    });

    /// <summary>
    /// The text decides whether a button is visible: with null or empty text it is hidden, even if
    /// it has an action.
    /// </summary>
    static void SetButton(Button button, string? text, string currency)
    {
        button.Node.Active = !string.IsNullOrEmpty(text);
        button.Text = text ?? "";
        button.Icon = currency == "" ? null : AssetBundleManager.Instance.GetCurrencySprite(currency);
    }
}
