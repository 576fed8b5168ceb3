using static Tarsel.Analytics.AnalyticsParameterTracking;

namespace Tarsel.Analytics;

/// <summary>Keeps the books of launches, sessions and time played.</summary>
static class PlaySessions
{
    const int kMinutesForMark = 30;

    /// <summary>True at the first launch of all.</summary>
    public static bool TriggerGameLaunch()
    {
        long now = Util.CurrentUTCTimestamp;
        if (FirstLaunchTimeStamp == 0) FirstLaunchTimeStamp = now;
        if (getGameStartTimeStamp() > 0) BackgroundTimeStamp = 0;
        setGameStartTimeStamp(now);
        StartSession();
        if (InstallTimeStamp != 0) return false;
        InstallTimeStamp = PrevSessTimeStamp = now;
        return true;
    }

    public static void SaveAnalyticsParams()
    {
        BackgroundTimeStamp = Util.CurrentUTCTimestamp;
        setTotalTime();
        LastSessTimeStamp = Util.CurrentUTCTimestamp;
        LocalStorage.Instance.Save();
    }

    /// <summary>At most one mark a day.</summary>
    public static void CheckAndLogTimeSpent()
    {
        var span = Clock.Utc.ToLocalTime() - Util.FromUnixTimestamp(getLastTrackedTimeStamp()).Date;
        if (isTimeTrackingDone())
        {
            if (span.Days < 1) return;
            setLastTrackedTimeStamp(Util.CurrentUTCTimestamp);
            setTimeTrackingDone(false);
        }
        else if (span is { Days: >= 0, Minutes: >= kMinutesForMark })
        {
            GameAnalyticsEventTracker.Instance.LogPlayerDailySession();
            setTimeTrackingDone(true);
        }
    }

    static void StartSession()
    {
        UpdateLastSessionTimeStamp();
        IncrementSessionCount();
    }

    static void UpdateLastSessionTimeStamp()
    {
        if (LastSessDate.Date < Clock.Utc.Date) updateDaysPlayed(1);
        LastSessTimeStamp = Util.CurrentUTCTimestamp;
    }
}
