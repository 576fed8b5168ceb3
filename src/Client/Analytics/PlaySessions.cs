using static Tarsel.Analytics.AnalyticsParameterTracking;

namespace Tarsel.Analytics;

/// <summary>Counts sessions, days and playing time, and logs their events.</summary>
static class PlaySessions
{
    const int kMinMinutesPastHour = 30;

    /// <summary>Seconds in the background after which a session has ended.</summary>
    const int numSecondsForNewSess = 120;

    /// <summary>True to log the start and the end of each session. Only tests switch this on.</summary>
    internal static bool _shouldLogCustomSessEvents;

    /// <summary>True to log that the player still plays some days after the installation. Only tests switch this on.</summary>
    internal static bool _shouldLogDayRetainedEvents;

    /// <summary>True to start a new session after a long time in the background. Nothing switches this on.</summary>
    internal static bool _shouldIncrSessOnBGEvents;

    static readonly (int Days, string Event)[] sRetained =
        [(30, "d30_retained"), (14, "d14_retained"), (7, "d7_retained"), (3, "d3_retained"), (1, "d1_retained")];

    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    /// <summary>Called at each launch. Ends the session of the last launch and starts a new one.</summary>
    /// <returns>True for the very first launch, and for the first one after a change of accounts.</returns>
    public static bool TriggerGameLaunch()
    {
        long now = Util.CurrentUTCTimestamp;
        // InstallTimeStamp and FirstLaunchTimeStamp are both set at the first launch.
        bool isFirstLaunch = InstallTimeStamp == 0;
        if (FirstLaunchTimeStamp == 0) FirstLaunchTimeStamp = now;
        if (getGameStartTimeStamp() > 0) LogApplicationQuit();
        if (!isFirstLaunch) TriggerDaysSinceInstallUpdate(DaysSinceInstall);
        setGameStartTimeStamp(now);
        StartSession();
        if (!isFirstLaunch) return false;
        PrevSessTimeStamp = now;
        InstallTimeStamp = now;
        return true;
    }

    public static void SaveAnalyticsParams()
    {
        BackgroundTimeStamp = Util.CurrentUTCTimestamp;
        setTotalTime();
        // The total now contains the time up to here. The next call must only add the time after it.
        LastSessTimeStamp = Util.CurrentUTCTimestamp;
        LocalStorage.Instance.Save();
    }

    /// <summary>
    /// Called when the game is back in the foreground. If it was away for long, ends the session, and starts a new one if
    /// <see cref="_shouldIncrSessOnBGEvents"/> is true.
    /// </summary>
    public static void TriggerAppInForeground()
    {
        bool wasInBackground = BackgroundTimeStamp > 0;
        if (!wasInBackground || Util.CurrentUTCTimestamp - BackgroundTimeStamp < numSecondsForNewSess) return;
        LogSessionEnded();
        if (_shouldIncrSessOnBGEvents) StartSession();
    }

    /// <summary>
    /// Logs at most once a day that the player has played. This only happens in the second half of an hour, since the check looks at the minutes past the
    /// hour and not at the whole time span.
    /// </summary>
    public static void CheckAndLogTimeSpent()
    {
        // The current time is local, but the last day is one in UTC. So the next day may begin some hours too early or too late.
        var span = Clock.Utc.ToLocalTime() - Util.FromUnixTimestamp(getLastTrackedTimeStamp()).Date;
        if (isTimeTrackingDone())
        {
            if (span.Days < 1) return;
            setLastTrackedTimeStamp(Util.CurrentUTCTimestamp);
            setTimeTrackingDone(false);
        }
        else if (span.Minutes >= kMinMinutesPastHour)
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

    /// <summary>Logs the end of the previous session at the next launch, since the game doesn't log it when it quits.</summary>
    static void LogApplicationQuit()
    {
        // The time in the background belongs to the session that ends here, and must not end the next one.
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
        if (!_shouldLogDayRetainedEvents) return;
        string? name = sRetained.Where(entry => daySinceInstall >= entry.Days).Select(entry => entry.Event).FirstOrDefault();
        if (name is not null) Tracker.LogEvent(name, []);
    }

    /// <summary>Stores when the session begins. Also counts another day of play if the last session was on an earlier day.</summary>
    static void UpdateLastSessionTimeStamp()
    {
        if (LastSessDate.Date < Clock.Utc.Date) updateDaysPlayed(amt: 1);
        LastSessTimeStamp = Util.CurrentUTCTimestamp;
    }
}
