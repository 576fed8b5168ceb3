using Client;

namespace Tarsel.Utils;

/// <summary>Questions and pages that don't depend on the game's screens: a plain dialog above everything, the player's browser.</summary>
public static class TarselNativeAlertUtils
{
    const float kToldFor = 3;

    public static bool m_IsShowingNativePopup { get; private set; }

    /// <summary>The callback gets the text of the button.</summary>
    public static void ShowAlert(string title, string message, string positiveButton, Action<string>? callback = null) =>
        Ask(title, message, [positiveButton], callback).Forget();

    public static void ShowAlert(string title, string message, string positiveButton, string negativeButton, Action<string>? callback) =>
        Ask(title, message, [positiveButton, negativeButton], callback).Forget();

    /// <summary>Opens a page in the player's browser. Without one he has its address at least.</summary>
    public static void ShowWebView(string url)
    {
        if (!Web.Open(url, HandOver) && IconManager.IsOnTheWeb(url)) HandOver();

        void HandOver()
        {
            Device.Clipboard = url;
            QZPopUpManager.Instance?.ShowFadingPopup(ScriptLocalization.Get("NO_BROWSER"), kToldFor);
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
