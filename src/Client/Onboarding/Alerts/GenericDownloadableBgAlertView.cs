using QZ_MiniTasks;

namespace Client;

/// <summary>An alert with downloaded images and up to two buttons. If the background image can't be loaded, a text with one button is shown instead.</summary>
public sealed class GenericDownloadableBgAlertView : PictureAlertView
{
    [Field] CustomButtonView m_leftBtn = null!;
    [Field] CustomButtonView m_rightBtn = null!;
    [Field] DownloablePicView m_tileIcon = null!;

    /// <summary>Opens the alert. The task ends when the alert has closed.</summary>
    public static Task Open(AlertViewArgs args) => UIManager.Instance.Show(ScreenId.DownloadableImageAlertId, new() { ["data"] = args });

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet<AlertViewArgs>("data", out var args);
        Show(args);
    }

    public void Show(AlertViewArgs args)
    {
        Node.Active = true;
        Fill(args);
        SetTitleIcon(args.titleUrl);
    }

    public override void Hide()
    {
        base.Hide();
        // The popup manager shows this view without opening it as a screen.
        bool isOpenAsScreen = UIManager.Instance.GetScreen(ScreenId.DownloadableImageAlertId) == this;
        if (isOpenAsScreen) UIManager.Instance.CloseScreen(id);
        else Node.Active = false;
    }

    public void SetTitleIcon(string? imgUrl) => m_tileIcon.InitOrReset(imgUrl);

    protected override void SetLeftButton(AlertViewArgs alertViewArgs) => SetButton(m_leftBtn, alertViewArgs.leftBtnTxt, alertViewArgs.leftBtnClicked);
    protected override void SetRightButton(AlertViewArgs alertViewArgs) => SetButton(m_rightBtn, alertViewArgs.rightBtnTxt, alertViewArgs.rightBtnClicked);

    protected override void OnBGDownloadFail()
    {
        base.OnBGDownloadFail();
        SetEmptyStateButtons();
    }

    /// <summary>Replaces both buttons with the single button of the text that is shown without a background image.</summary>
    void SetEmptyStateButtons()
    {
        SetButton(m_leftBtn, text: null, action: null);
        SetButton(m_rightBtn, alertViewArgs.posBtnTxt, alertViewArgs.onPosBtnClicked);
    }

    void SetButton(CustomButtonView button, string? text, Action? action)
    {
        button.Node.Active = !string.IsNullOrEmpty(text);
        button.Init(text?.ToUpperInvariant(), AudioClipHandler.ClickDefault, () =>
        {
            action?.Invoke();
            if (alertViewArgs.allowCloseOnButtonTap) Hide();
        });
    }
}
