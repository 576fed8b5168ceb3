namespace Tarsel.Utils;

/// <summary>Questions and pages that don't depend on the game's screens: a plain dialog above everything, the player's browser.</summary>
public static class TarselNativeAlertUtils
{
    public static bool m_IsShowingNativePopup { get; private set; }

    /// <summary>The callback gets the text of the button.</summary>
    public static void ShowAlert(string title, string message, string positiveButton, Action<string>? callback = null) =>
        Ask(title, message, [positiveButton], callback).Forget();

    public static void ShowAlert(string title, string message, string positiveButton, string negativeButton, Action<string>? callback) =>
        Ask(title, message, [positiveButton, negativeButton], callback).Forget();

    public static void ShowWebView(string url) => Web.Open(url);

    static async Task Ask(string title, string message, string[] buttons, Action<string>? callback)
    {
        m_IsShowingNativePopup = true;
        var answer = await Device.Ask(title, message, buttons);
        m_IsShowingNativePopup = false;
        callback?.Invoke(answer);
    }
}
