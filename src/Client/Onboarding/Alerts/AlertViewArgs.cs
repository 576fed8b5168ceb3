using Protocol.Rooms.Classic;
using Quorrels.UI;
using QZ_UIScreens;

namespace Client;

/// <summary>What an alert with a figure or with pictures shows and does.</summary>
public struct AlertViewArgs
{
    public string? header, subHeader, message;
    public string? posBtnTxt, leftBtnTxt, rightBtnTxt;
    public Action? onCloseBtnClicked, onPosBtnClicked, leftBtnClicked, rightBtnClicked;
    public bool allowCloseOnButtonTap;

    /// <summary>Who stands on the alert, and what he does there.</summary>
    public Avatar? avatar;
    public string? animState;
    public bool shouldLoopAnim;

    public string? bgUrl, fgUrl, titleUrl;

    public bool showTime;
    /// <summary>Seconds from the moment in which the alert shows.</summary>
    public long expiryTime;
    public string? timeString;

    public static AlertViewArgs GetDefaultAlertViewArgs() => new() { animState = "idle_store", allowCloseOnButtonTap = true };

    /// <summary>Says what a banner says; its buttons lead to pages outside of the game.</summary>
    public static AlertViewArgs GetAlertViewArgs(BannerDisplayArgs bannerDisplayArgs) => new()
    {
        header = bannerDisplayArgs.header,
        message = bannerDisplayArgs.message,
        bgUrl = bannerDisplayArgs.bgUrl,
        rightBtnTxt = bannerDisplayArgs.rightBtnTxt,
        rightBtnClicked = WayTo(bannerDisplayArgs.rightBtnUrl),
        leftBtnTxt = bannerDisplayArgs.leftBtnTxt,
        leftBtnClicked = WayTo(bannerDisplayArgs.leftBtnUrl),
        allowCloseOnButtonTap = true,
    };

    static Action? WayTo(string? page) => SystemMessagePopup.IsWebAddress(page) ? () => TarselNativeAlertUtils.ShowWebView(page!) : null;
}
