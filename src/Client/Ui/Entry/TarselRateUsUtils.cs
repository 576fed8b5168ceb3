using System.Collections;

namespace Client;

/// <summary>Lets the player send feedback on the game by mail.</summary>
public static class TarselRateUsUtils
{
    const float kDelay = 0.1f;

    /// <summary>Opens a mail for feedback. If that fails, copies the address to the clipboard, and calls back with false and a message that says so.</summary>
    public static IEnumerator RequestReviewFlow(Action<bool, string> callReviewStatus)
    {
        yield return Wait.Seconds(kDelay);
        if (!InAppReview()) callReviewStatus(false, TarselSupportUtils.CopyAddress(TarselSupportUtils.supportEmail));
    }

    /// <summary>Opens a mail for feedback. Returns false if that fails.</summary>
    public static bool InAppReview() => Mail.Write(QZ.QZConstants.AppName, "", to: TarselSupportUtils.supportEmail);
}
