using Api;
using Client;
using QZ.UI.Requests;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Quorrels.UI;

/// <summary>Shows a message of the inbox in full: text with an image, or only an image.</summary>
public sealed class SystemMessagePopup : PopUp
{
    const float kPollInterval = 0.1f;

    [Field] Node layout_1 = null!;
    [Field] Node layout_2 = null!;
    [Field] Image m_bg = null!;
    [Field] Image m_bg_layout2 = null!;
    [Field] Node m_emptyState = null!;
    [Field] CustomButtonView m_btn = null!;
    [Field] CustomButtonView m_deleteBtn = null!;
    [Field] CustomButtonView m_closeBtn = null!;
    [Field] Label m_headerTxt = null!;
    [Field] Label m_subHeaderTxt = null!;
    [Field] Label m_msgTxt = null!;
    [Field] Label m_expTimeTxt = null!;
    [Field] Label m_sendTimeTxt = null!;

    [Field] Node mWallet = null!;
    [Field] PurseFlight mFlight = null!;

    SystemMessageData systemMsgData = new();

    /// <summary>Called when the player closes the message: with false for the close button, otherwise with true. <see cref="Open"/> doesn't set it.</summary>
    Action<bool>? actionCallback;
    Action? onRowDelete;

    /// <summary>True if the message contains a reward, which is what the type Popup stands for.</summary>
    bool IsGift => systemMsgData.Type == InboxMessageType.Popup;

    /// <param name="onRowDelete">Called when the player deletes the message.</param>
    public static void Open(SystemMessageData message, Action onRowDelete) =>
        UIManager.Instance.QueuePush(ScreenId.SystemMessagePopupId, new() { ["data"] = message, ["delete"] = onRowDelete });

    /// <summary>Animates a reward on its way from the open message to the currency display. Returns false if no message with a reward is open.</summary>
    public static async Task<bool> AnimateReward(IEnumerable<Reward> won)
    {
        while (UIManager.Instance.IsBusy) await Clock.Delay(kPollInterval);
        if (UIManager.Instance.GetScreen(ScreenId.SystemMessagePopupId) is not SystemMessagePopup { IsGift: true } popup) return false;
        popup.mFlight.Fly(won);
        return true;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("cllbck", out actionCallback);
        data.TryGet("delete", out onRowDelete);
        InitPopup(data.Get<SystemMessageData>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void InitPopup(SystemMessageData data)
    {
        systemMsgData = data;
        mWallet.Active = IsGift;
        var look = data.customData ?? new();
        if (!string.IsNullOrEmpty(look.TitleTextColor)) m_headerTxt.Color = Util.GetColor(look.TitleTextColor);
        m_headerTxt.Text = ScriptLocalization.Get(data.Data?.Title);
        m_headerTxt.Node.Parent!.Active = look.ShowTitle;
        m_subHeaderTxt.Text = ScriptLocalization.Get(look.SubTitle);
        m_subHeaderTxt.Node.Active = look.ShowSubTitle;
        bool isLetter = look.LayoutIndex == 0;
        layout_1.Active = isLetter;
        layout_2.Active = !isLetter;
        Image picture = isLetter ? m_bg : m_bg_layout2;
        ShowImage(picture, look.BackgroundElement?.Url);
        ShowButtons(look);
        if (isLetter) ShowText(data.Data ?? new());
    }

    public void OnCloseTap() => Hide(didClickYes: false);

    public void OnButtonTap()
    {
        Hide(didClickYes: true);
        if (systemMsgData.deeplinkData is not { } link) return;
        if (IsWebAddress(link.Url)) TarselNativeAlertUtils.ShowWebView(link.Url!);
        else DeeplinkManager.ProcessDeeplinkData(link);
    }

    public void OnDeleteButtonTap()
    {
        Hide(didClickYes: true);
        onRowDelete?.Invoke();
    }

    public void Hide(bool didClickYes)
    {
        actionCallback?.Invoke(didClickYes);
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>Whether this is the address of a web page. Messages come from outside, and other kinds of addresses could start a program.</summary>
    public static bool IsWebAddress(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    /// <summary>Downloads and shows an image. Until it has arrived, a placeholder takes its place.</summary>
    void ShowImage(Image picture, string? url)
    {
        var frame = picture.Node.Parent!;
        m_emptyState.Active = true;
        frame.Active = false;
        IconManager.Instance.DownloadAndSetIconSprite(url, picture, isThere =>
        {
            if (this.IsAlive())
            {
                m_emptyState.Active = !isThere;
                frame.Active = isThere;
            }
        });
    }

    void ShowButtons(SystemMessageCustomData look)
    {
        m_btn.SetBtnBgColor(look.ButtonColor ?? "");
        m_btn.SetBtnTextColor(look.ButtonTextColor ?? "");
        m_btn.Init(ScriptLocalization.Get(look.ButtonText ?? "OK"), AudioClipHandler.ClickDefault, OnButtonTap);
        m_deleteBtn.Node.Active = systemMsgData.IsRead;
        m_deleteBtn.Init(look.DeleteButtonText, AudioClipHandler.ClickDefault, OnDeleteButtonTap);
        m_closeBtn.Init(text: "", AudioClipHandler.ClickBack, OnCloseTap);
    }

    void ShowText(Api.PlayerMessage message)
    {
        m_msgTxt.Text = ScriptLocalization.Get(message.Body);
        m_sendTimeTxt.Text = Util.GetRelativeTimeString(VLSDKManager.ToLocalClock(message.SentTimestamp), isShort: true);
        // A reward is claimed when its message is opened, so it can't expire any more.
        m_expTimeTxt.Node.Active = message.ShowTimer && !systemMsgData.IsRead && !IsGift;
        // An absurd end time in a message would be too long for a TimeSpan.
        var left = TimeSpan.FromSeconds(Math.Clamp(message.TimerEndtime - VLSDKManager.ServerTimestamp, 0, int.MaxValue));
        m_expTimeTxt.Text = ScriptLocalization.Format("EXPIRIES IN {0}", Util.GetTimeDurationString(left, requiredSectionCount: 1));
    }
}
