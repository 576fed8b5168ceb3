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
    [Field] GenricCountDownTimer m_countDownTimer = null!;

    AlertViewArgs alertViewArgs;
    GameTimer? timeLeft;

    protected override void OnCreated() => m_closeBtn.Tapped += OnCloseBtnClick;

    protected override void OnDisabled() => StopCountDown();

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
        SetPicture(m_downloadableBg, args.bgUrl, OnBGDownloadFail);
        SetPicture(m_downloadableFg, args.fgUrl);
        SetPicture(m_tileIcon, args.titleUrl);
        StopCountDown();
        m_countDownTimer.Node.Active = args is { showTime: true, expiryTime: > 0 };
        if (m_countDownTimer.Node.Active) SetCountDownTimer(args.expiryTime);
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

    void SetCountDownTimer(long expiryTime)
    {
        timeLeft = GameTimerManager.Instance.AddTimer(new TimerArgs { endTimeStamp = expiryTime, type = TimerTypes.Single, destroyOnComplete = true });
        m_countDownTimer.SetTimer(timeLeft);
    }

    void StopCountDown()
    {
        if (timeLeft != null) GameTimerManager.Instance.RemoveTimer(timeLeft);
        timeLeft = null;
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

    static void SetPicture(DownloablePicView view, string? imgUrl, Action? onLoadFail = null)
    {
        view.Reset();
        if (!string.IsNullOrEmpty(imgUrl)) view.Init(imgUrl, $"img_{imgUrl}", null, onLoadFail);
    }
}
