namespace Client;

/// <summary>Base class for alerts with downloaded images. The text is shown if there is no background image, or if that can't be loaded.</summary>
public abstract class PictureAlertView : PopUp
{
    [Field] Label m_alertTxt = null!;
    [Field] Label m_alertHeaderTxt = null!;
    [Field] Button m_closeBtn = null!;
    /// <summary>The plain layout, shown while there is no background image.</summary>
    [Field] Node m_defaultState = null!;
    [Field] DownloablePicView m_downloadableBg = null!;
    [Field] DownloablePicView m_downloadableFg = null!;
    [Field] EventCountDownTimer m_countDownTimer = null!;

    protected AlertViewArgs alertViewArgs { get; private set; }

    protected override void OnCreated() => m_closeBtn.Tapped += OnCloseBtnClick;

    public override void OnPop() => PopFinished();

    protected void Fill(AlertViewArgs args)
    {
        alertViewArgs = args;
        SetAlertHeaderMessage(args.header);
        SetAlertMessage(args.message);
        SetBG(args.bgUrl);
        SetFG(args.fgUrl);
        SetLeftButton(args);
        SetRightButton(args);
        SetCountDownTimer(args.showTime ? args.expiryTime : 0);
    }

    public void SetAlertHeaderMessage(string? message) => m_alertHeaderTxt.Text = message ?? "";
    public void SetAlertMessage(string? message) => m_alertTxt.Text = message ?? "";
    public void ShowDefaultState(bool value) => m_defaultState.Active = value;

    public void SetBG(string? imgUrl)
    {
        ShowDefaultState(string.IsNullOrEmpty(imgUrl));
        m_downloadableBg.InitOrReset(imgUrl, OnBGDownloadFail);
    }

    public void SetFG(string? imgUrl) => m_downloadableFg.InitOrReset(imgUrl);

    /// <param name="expiryTime">Seconds that are left; 0 hides the countdown.</param>
    public void SetCountDownTimer(long expiryTime)
    {
        m_countDownTimer.Node.Active = expiryTime > 0;
        if (expiryTime > 0) m_countDownTimer.SetOfferCounterTime(expiryTime, alertViewArgs.timeString);
    }

    /// <summary>Resets the background image. Derived classes also hide the alert.</summary>
    public virtual void Hide() => m_downloadableBg.Reset();

    protected abstract void SetLeftButton(AlertViewArgs alertViewArgs);
    protected abstract void SetRightButton(AlertViewArgs alertViewArgs);
    protected virtual void OnBGDownloadFail() => ShowDefaultState(true);

    void OnCloseBtnClick()
    {
        alertViewArgs.onCloseBtnClicked?.Invoke();
        Hide();
    }
}
