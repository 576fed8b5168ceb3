using Protocol.Rooms.Classic;
using Quorrels.UI;
using QZ_UIScreens;

namespace Client;

/// <summary>Texts, images and actions of an alert.</summary>
public struct AlertViewArgs
{
    public string? header, subHeader, message;
    public string? posBtnTxt, leftBtnTxt, rightBtnTxt;
    public Action? onCloseBtnClicked, onPosBtnClicked, leftBtnClicked, rightBtnClicked;
    public bool allowCloseOnButtonTap;

    /// <summary>The figure on the alert, whose animation is <see cref="animState"/>.</summary>
    public Avatar? avatar;
    public string? animState;
    public bool shouldLoopAnim;

    public string? bgUrl, fgUrl, titleUrl;

    public bool showTime;
    /// <summary>Seconds that are left when the alert opens.</summary>
    public long expiryTime;

    /// <summary>Caption in front of the countdown; "TIME LEFT" if empty.</summary>
    public string? timeString;

    public static AlertViewArgs GetDefaultAlertViewArgs() => new() { animState = "idle_store", allowCloseOnButtonTap = true };

    /// <summary>Creates an alert with the content of a banner. Its buttons open web pages.</summary>
    public static AlertViewArgs GetAlertViewArgs(BannerDisplayArgs bannerDisplayArgs) => new()
    {
        header = bannerDisplayArgs.header,
        message = bannerDisplayArgs.message,
        bgUrl = bannerDisplayArgs.bgUrl,
        rightBtnTxt = bannerDisplayArgs.rightBtnTxt,
        rightBtnClicked = OpenPageAction(bannerDisplayArgs.rightBtnUrl),
        leftBtnTxt = bannerDisplayArgs.leftBtnTxt,
        leftBtnClicked = OpenPageAction(bannerDisplayArgs.leftBtnUrl),
        allowCloseOnButtonTap = true,
    };

    static Action? OpenPageAction(string? page) => SystemMessagePopup.IsWebAddress(page) ? () => TarselNativeAlertUtils.ShowWebView(page!) : null;
}
