namespace Client;

/// <summary>Remembers on which day something last opened by itself, such as an offer, so that it can be limited to once a day.</summary>
static class OnceADay
{
    const string kSuffix = "_day";
    const int kSecondsPerDay = 86400;

    static long Today => VLSDKManager.ServerTimestamp / kSecondsPerDay;

    public static bool IsDue(string what) => LastDayOf(what) < Today;

    /// <summary>The last day on which <paramref name="what"/> was shown, in days since 1970; 0 if it never was.</summary>
    public static long LastDayOf(string what) => LocalStorage.Instance.GetLong(what + kSuffix, 0);

    /// <summary>Marks <paramref name="what"/> as shown today. Returns false if it already was.</summary>
    public static bool TryMarkShown(string what)
    {
        if (!IsDue(what)) return false;
        MarkShown(what);
        return true;
    }

    public static void MarkShown(string what) => LocalStorage.Instance.SetLong(what + kSuffix, Today);
}
