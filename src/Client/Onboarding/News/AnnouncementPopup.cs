using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;
using Tarsel.Core;

namespace QZ.UI;

/// <summary>An announcement by the server, shown as a newspaper with an image and a button.</summary>
public sealed class AnnouncementPopup : PopUp
{
    const float kSpinTime = 0.4f;

    [Field] DownloablePicView m_bg = null!;
    [Field] DownloablePicView m_icon = null!;
    [Field] CustomButtonView m_btn = null!;
    [Field] Label m_headerTxt = null!;
    [Field] Label m_msgTxt = null!;
    [Field] Button m_closeBtn = null!;
    [Field] GenricCountDownTimer m_countDownTimer = null!;
    [Field] Node mPaper = null!;
    [Field] Node mCrier = null!;

    AnnouncementDetail announcementDetail = null!;
    Action<bool>? actionCallback;
    bool mDidClickYes;

    /// <summary>Data with which <see cref="GamePromotionsManager"/> opens the popup.</summary>
    /// <param name="read">Called when the popup has closed, with true if the player has tapped its button.</param>
    public static Data Promotion(AnnouncementDetail news, Action<bool> read) =>
        new() { ["id"] = ScreenId.AnnouncementPopUpId, ["data"] = news, ["cllbck"] = read };

    public override void OnSetup() => m_closeBtn.Tapped += OnCloseTap;

    public override void OnPush(Data data)
    {
        PushFinished();
        announcementDetail = data.Get<AnnouncementDetail>("data")!;
        data.TryGet("cllbck", out actionCallback);
        // The announcement counts as read however the popup closes, even if a link closes it.
        Closed += () => actionCallback?.Invoke(mDidClickYes);
        InitPopup(announcementDetail);
        // The player is opening a crate, and must not be interrupted.
        if (UIManager.Instance.IsOpen(ScreenId.CardOpeningScreenId)) Hide(didClickYes: false);
        else Run(SpinIn());
    }

    public override void OnPop() => PopFinished();

    public void InitPopup(AnnouncementDetail news)
    {
        m_headerTxt.Text = ScriptLocalization.Get(news.Title);
        m_msgTxt.Text = ScriptLocalization.Get(news.Message);
        m_icon.ShowThumbnail(false);
        m_icon.Init(url: news.IconUrl, fileName: news.IconUrl);
        SetBG(news.BgUrl);
        SetOKButton(news);
        SetCountDownTimer(news);
    }

    /// <summary>Loads the image. Until it is there, and if there is none, the newspaper shows an empty frame.</summary>
    void SetBG(string bgUrl)
    {
        m_bg.ShowThumbnail(false);
        m_bg.ShowEmptyState(true);
        m_bg.Init(url: bgUrl, fileName: bgUrl);
    }

    void SetOKButton(AnnouncementDetail news)
    {
        m_btn.SetBtnBgColor(news.ButtonBgColor);
        m_btn.SetBtnTextColor(news.ButtonTextColor);
        m_btn.Init(ScriptLocalization.Get(news.ButtonText), AudioClipHandler.ClickDefault, OnButtonTap);
    }

    void SetCountDownTimer(AnnouncementDetail news)
    {
        var left = news.ShowTimer ? GameTimerManager.Instance.GetTimerWithId(news.Id) : null;
        m_countDownTimer.Node.Active = left != null;
        m_countDownTimer.SetTimer(left);
    }

    public void OnCloseTap() => Hide(didClickYes: false);

    public void OnButtonTap()
    {
        Hide(didClickYes: true);
        OpenPage(announcementDetail.Url);
        if (announcementDetail.DeeplinkData.Length == 0) return;
        var link = VLDeeplinkData.FromJSONString(announcementDetail.DeeplinkData);
        if (!string.IsNullOrEmpty(link.Url))
        {
            OpenPage(link.Url);
            return;
        }
        // The lobby shop is of use only in a lobby, so the player is led to create a room instead.
        if (link.View == QZDeeplinkConstants.LobbyShopView) link.View = QZDeeplinkConstants.CreateRoomView;
        DeeplinkManager.ProcessDeeplinkData(link);
    }

    void Hide(bool didClickYes)
    {
        // A tap on the close button while the popup is already closing changes nothing.
        mDidClickYes |= didClickYes;
        UIManager.Instance.CloseScreen(id);
    }

    /// <summary>Lets the newspaper spin in. Once it lies there, the crier appears and calls.</summary>
    IEnumerator SpinIn()
    {
        mCrier.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        mPaper.Angle = -360;
        yield return mPaper.TurnTo(0, kSpinTime, wholeTurns: true);
        QZ_SoundManager.Instance.PlayAudioClip("Task_Place");
        mCrier.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip("Voice_High_Babble_2");
    }

    /// <summary>Opens an address if it leads to a web page. Anything else is ignored, since the address comes from outside.</summary>
    static void OpenPage(string address)
    {
        if (IconManager.IsOnTheWeb(address)) TarselNativeAlertUtils.ShowWebView(address);
    }
}
