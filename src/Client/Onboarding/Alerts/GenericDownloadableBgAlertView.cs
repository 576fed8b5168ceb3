using QZ_MiniTasks;

namespace Client;

/// <summary>News with pictures that may have to be fetched; without them its words do.</summary>
public sealed class GenericDownloadableBgAlertView : PopUp
{
    [Field] Label m_alertTxt = null!;
    [Field] Label m_alertHeaderTxt = null!;
    [Field] Node m_defaultState = null!;
    [Field] CustomButtonView m_leftBtn = null!;
    [Field] CustomButtonView m_rightBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] DownloablePicView m_downloadableBg = null!;
    [Field] DownloablePicView m_downloadableFg = null!;
    [Field] DownloablePicView m_tileIcon = null!;
    [Field] EventCountDownTimer m_countDownTimer = null!;

    AlertViewArgs alertViewArgs;

    protected override void OnCreated() => m_closeBtn.Tapped += OnCloseBtnClick;

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet<AlertViewArgs>("data", out var args);
        Show(args);
    }

    public override void OnPop() => PopFinished();

    public void Show(AlertViewArgs args)
    {
        alertViewArgs = args;
        Node.Active = true;
        (m_alertHeaderTxt.Text, m_alertTxt.Text) = (args.header ?? "", args.message ?? "");
        m_defaultState.Active = string.IsNullOrEmpty(args.bgUrl);
        SetButton(m_leftBtn, args.leftBtnTxt, args.leftBtnClicked);
        SetButton(m_rightBtn, args.rightBtnTxt, args.rightBtnClicked);
        m_downloadableBg.InitOrReset(args.bgUrl, OnBGDownloadFail);
        m_downloadableFg.InitOrReset(args.fgUrl);
        m_tileIcon.InitOrReset(args.titleUrl);
        m_countDownTimer.Node.Active = args is { showTime: true, expiryTime: > 0 };
        if (m_countDownTimer.Node.Active) SetCountDownTimer();
    }

    public void Hide()
    {
        m_downloadableBg.Reset();
        if (UIManager.Instance.GetScreen(ScreenId.DownloadableImageAlertId) == this) UIManager.Instance.CloseScreen(id);
        else Node.Active = false;
    }

    public void OnCloseBtnClick()
    {
        alertViewArgs.onCloseBtnClicked?.Invoke();
        Hide();
    }

    /// <summary>The two buttons belong to the picture; the words have one of their own.</summary>
    void OnBGDownloadFail()
    {
        m_defaultState.Active = true;
        SetButton(m_leftBtn, null, null);
        SetButton(m_rightBtn, alertViewArgs.posBtnTxt, alertViewArgs.onPosBtnClicked);
    }

    void SetCountDownTimer() => m_countDownTimer.SetOfferCounterTime(alertViewArgs.expiryTime, alertViewArgs.timeString);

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
