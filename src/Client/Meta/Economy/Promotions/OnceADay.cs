namespace Client;

/// <summary>What comes unasked at most once a day, however often the game is started.</summary>
static class OnceADay
{
    const string kSuffix = "_day";
    const int kDay = 86400;

    static long Today => VLSDKManager.ServerTimestamp / kDay;

    public static bool IsDue(string what) => LastDayOf(what) < Today;

    /// <summary>0 before its first turn.</summary>
    public static long LastDayOf(string what) => LocalStorage.Instance.GetLong(what + kSuffix, 0);

    /// <summary>Asking takes its turn of today; false when that is taken.</summary>
    public static bool Take(string what)
    {
        if (!IsDue(what)) return false;
        Note(what);
        return true;
    }

    /// <summary>It has had its turn of today.</summary>
    public static void Note(string what) => LocalStorage.Instance.SetLong(what + kSuffix, Today);
}
