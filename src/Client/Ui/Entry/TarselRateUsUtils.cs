using System.Collections;

namespace Client;

/// <summary>Lets the player write what he thinks of the game: on a desktop, by mail.</summary>
public static class TarselRateUsUtils
{
    const float kDelay = 0.1f;

    /// <summary>The callback gets false and a reason when nothing could be opened.</summary>
    public static IEnumerator RequestReviewFlow(Action<bool, string> callReviewStatus)
    {
        yield return Wait.Seconds(kDelay);
        if (!InAppReview()) callReviewStatus(false, TarselSupportUtils.HandOver(TarselSupportUtils.supportEmail));
    }

    /// <summary>False when nothing could be opened.</summary>
    public static bool InAppReview() => Mail.Write(QZ.QZConstants.AppName, "", to: TarselSupportUtils.supportEmail);
}
