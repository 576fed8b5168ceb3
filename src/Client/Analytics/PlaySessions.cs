using static Tarsel.Analytics.AnalyticsParameterTracking;

namespace Tarsel.Analytics;

/// <summary>Keeps the books of launches, sessions and time played.</summary>
static class PlaySessions
{
    const int kMinutesForMark = 30;

    /// <summary>After so many seconds away a session has ended.</summary>
    const int numSecondsForNewSess = 120;

    /// <summary>Whether both ends of sessions are told, who is still there after so many days, and whether a long absence begins another one.</summary>
    internal static bool _shouldLogCustomSessEvents, _shouldLogDayRetainedEvents, _shouldIncrSessOnBGEvents;

    static readonly (int Days, string Event)[] sRetained =
        [(30, "d30_retained"), (14, "d14_retained"), (7, "d7_retained"), (3, "d3_retained"), (1, "d1_retained")];

    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    /// <summary>True at the first launch of all.</summary>
    public static bool TriggerGameLaunch()
    {
        long now = Util.CurrentUTCTimestamp;
        if (FirstLaunchTimeStamp == 0) FirstLaunchTimeStamp = now;
        if (getGameStartTimeStamp() > 0) LogApplicationQuit();
        TriggerDaysSinceInstallUpdate(InstallTimeStamp == 0 ? 0 : DaysSinceInstall);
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

    /// <summary>Somebody is back after a while.</summary>
    public static void TriggerAppInForeground()
    {
        if (BackgroundTimeStamp < 1 || Util.CurrentUTCTimestamp - BackgroundTimeStamp < numSecondsForNewSess) return;
        LogSessionEnded();
        if (_shouldIncrSessOnBGEvents) StartSession();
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
        LogSessionStarted();
    }

    /// <summary>The last run ended without a word.</summary>
    static void LogApplicationQuit()
    {
        BackgroundTimeStamp = 0;
        LogSessionEnded();
    }

    static void LogSessionStarted() => LogSession("start");
    static void LogSessionEnded() => LogSession("end");

    static void LogSession(string step)
    {
        if (_shouldLogCustomSessEvents) Tracker.LogEvent($"{AnalyticsConstants.AppProductCode}_session_{step}", []);
    }

    static void TriggerDaysSinceInstallUpdate(int daySinceInstall)
    {
        if (_shouldLogDayRetainedEvents && Array.Find(sRetained, mark => daySinceInstall >= mark.Days).Event is { } told) Tracker.LogEvent(told, []);
    }

    static void UpdateLastSessionTimeStamp()
    {
        if (LastSessDate.Date < Clock.Utc.Date) updateDaysPlayed(1);
        LastSessTimeStamp = Util.CurrentUTCTimestamp;
    }
}
