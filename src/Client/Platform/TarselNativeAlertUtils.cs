using Client;

namespace Tarsel.Utils;

/// <summary>Shows plain dialogs above all screens, and opens web pages in the player's browser.</summary>
public static class TarselNativeAlertUtils
{
    const float kMessageTime = 3;

    public static bool m_IsShowingNativePopup { get; private set; }

    /// <summary>Shows a dialog. The callback gets the text of the button that the player has chosen.</summary>
    public static void ShowAlert(string title, string message, string positiveButton, Action<string>? callback = null) =>
        Ask(title, message, [positiveButton], callback).Forget();

    public static void ShowAlert(string title, string message, string positiveButton, string negativeButton, Action<string>? callback) =>
        Ask(title, message, [positiveButton, negativeButton], callback).Forget();

    /// <summary>Opens a page in the player's browser. If there is no browser, copies the address of the page to the clipboard.</summary>
    public static void ShowWebView(string url)
    {
        // Some desktops report only a moment later that they have no browser.
        bool isOpening = Web.Open(url, refused: CopyAddress);
        // Web.Open also refuses unknown kinds of addresses, which would be of no use in the clipboard.
        if (!isOpening && IconManager.IsOnTheWeb(url)) CopyAddress();

        void CopyAddress()
        {
            Device.Clipboard = url;
            QZPopUpManager.Instance?.ShowFadingPopup(ScriptLocalization.Get("NO_BROWSER"), kMessageTime);
        }
    }

    static async Task Ask(string title, string message, string[] buttons, Action<string>? callback)
    {
        m_IsShowingNativePopup = true;
        var answer = await Device.Ask(title, message, buttons);
        m_IsShowingNativePopup = false;
        callback?.Invoke(answer);
    }
}
