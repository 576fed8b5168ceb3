/*
 * Keeps play statistics as counters and timestamps in local storage, and works out ages, totals
 * and player segments from them on each read. All the state lives in that store and nothing is
 * cached here. StartSession opens a session and clears its win counter, the Count methods raise
 * the match counters, and SaveTime moves the time played so far into the stored total. Timestamps
 * are in seconds, and last_sess_date marks the moment from which time is not yet in that total.
 */
using Client;

namespace Tarsel.Analytics;

/// <summary>Counts on this machine how somebody plays: days, sessions, time, matches, purchases. Hints and tutorials go by it.</summary>
public static class AnalyticsParameterTracking
{
    /// <summary>Whoever is back sooner goes on with his session.</summary>
    public const int numSecondsForNewSess = 120;

    /// <summary>
    /// Limits in days. The first two are compared with PlayerAge, the third with the gap between
    /// two sessions.
    /// </summary>
    const int kElderAge = 30, kMidAge = 7, kReturnedAfter = 14;

    static ILocalStorage Store => LocalStorage.Instance;
    static long Now => Util.CurrentUTCTimestamp;

    public static long FirstLaunchTimeStamp { get => Store.GetLong("first_launch"); set => Store.SetLong("first_launch", value); }
    public static long InstallTimeStamp { get => Store.GetLong("player_install_date"); set => Store.SetLong("player_install_date", value); }
    public static long GameStartTimeStamp { get => Store.GetLong("game_start_dt"); set => Store.SetLong("game_start_dt", value); }
    public static long BackgroundTimeStamp { get => Store.GetLong("timestamp_app_in_bg"); set => Store.SetLong("timestamp_app_in_bg", value); }
    public static long PrevSessTimeStamp { get => Store.GetLong("prev_sess_date"); set => Store.SetLong("prev_sess_date", value); }

    public static long LastSessTimeStamp
    {
        // Without a stored session the start is taken to be now, so TimeInSession is 0.
        get => Store.HasKey("last_sess_date") ? Store.GetLong("last_sess_date") : Now;
        set
        {
            // The old value has to be read before the next line replaces it.
            PrevSessTimeStamp = LastSessTimeStamp;
            Store.SetLong("last_sess_date", value);
        }
    }

    public static int TimeInSession => (int)(Now - LastSessTimeStamp);
    public static long TotalTime => Store.GetLong("total_time") + TimeInSession;
    public static int TotalSessions => Count("total_sessions_played");
    public static int DaysPlayed => Count("days_played");
    public static int TotalMatchesInSess => Count("matches_in_session");
    public static int TotalMatchesStarted => Count("total_matches_started");
    /// <summary>
    /// Abandoned matches are left out here; TotalMatchesCompletedOrAbandoned adds them.
    /// </summary>
    public static int TotalMatchesEnded => Matches(MatchStatus.Won) + Matches(MatchStatus.Lost) + Matches(MatchStatus.Draw);
    public static int TotalMatchesCompletedOrAbandoned => TotalMatchesEnded + Matches(MatchStatus.Abandoned);
    public static int TotalEventsStarted => Count("total_events_started");
    public static int TotalEventsEnded => Count("total_events_ended");
    public static int InterAdViews { get => Count("inter_ad_views"); set => Store.SetInt("inter_ad_views", value); }

    /// <summary>Whole days, the first one being 1.</summary>
    public static int PlayerAge => DaysSince(FirstLaunchTimeStamp) + 1;
    public static int DaysSinceInstall => DaysSince(InstallTimeStamp);

    /// <summary>
    /// The arms are tested in order: 31 gives elder_player, 8 to 30 mid_age_player, 7 or less
    /// new_player.
    /// </summary>
    public static string SegAge => PlayerAge switch { > kElderAge => "elder_player", > kMidAge => "mid_age_player", _ => "new_player" };

    /// <summary>
    /// Up to age 7 the gap is not looked at. After that, integer division drops part days: 14 days
    /// and 23 hours count as 14 and give "cu", 15 full days give "ru".
    /// </summary>
    public static string SegBeh => PlayerAge <= kMidAge ? "nu" : (LastSessTimeStamp - PrevSessTimeStamp) / 86400 <= kReturnedAfter ? "cu" : "ru";

    public static int Matches(MatchStatus status) => Count(GetKeyForMatchStatus(status));

    /// <summary>
    /// A status without an arm of its own shares the key of won matches.
    /// </summary>
    public static string GetKeyForMatchStatus(MatchStatus status) => status switch
    {
        MatchStatus.Lost => "total_matches_lost",
        MatchStatus.Abandoned => "total_matches_abandoned",
        MatchStatus.Draw => "total_matches_draw",
        _ => "total_matches_won",
    };

    public static void CountMatchStart() => Store.Increment("total_matches_started");

    public static void CountMatchEnd(MatchStatus status)
    {
        Store.Increment(GetKeyForMatchStatus(status));
        // This counter rises for wins only, and StartSession sets it back to 0.
        if (status == MatchStatus.Won) Store.Increment("matches_in_session");
    }

    public static void IncrementTotalEventsStarted() => Store.Increment("total_events_started");
    public static void IncrementTotalEventsEnded() => Store.Increment("total_events_ended");

    /// <summary>A player who comes from another machine brings his matches along.</summary>
    public static void RestoreMatches(ProfileStats stats)
    {
        // Counts already kept on this machine win over those of the profile, so a repeated call
        // changes nothing.
        if (HasSetMatchesCompletedData()) return;
        Store.SetInt(GetKeyForMatchStatus(MatchStatus.Won), stats.GetTotalWins());
        Store.SetInt(GetKeyForMatchStatus(MatchStatus.Lost), stats.GetTotalLosses());
        Store.SetInt("total_matches_started", stats.GetTotalMatchesPlayed());
    }

    public static bool HasSetMatchesCompletedData() =>
        Store.HasKey(GetKeyForMatchStatus(MatchStatus.Won)) || Store.HasKey(GetKeyForMatchStatus(MatchStatus.Lost));

    /// <summary>A new session; a new day too, if the last one began on another.</summary>
    public static void StartSession()
    {
        // Has to come before the session start is replaced, since it compares the old date with
        // today. The very first session adds no day.
        if (Store.HasKey("last_sess_date") && Util.FromUnixTimestamp(LastSessTimeStamp).Date < Clock.Utc.Date) Store.Increment("days_played");
        LastSessTimeStamp = Now;
        Store.Increment("total_sessions_played");
        Store.SetInt("matches_in_session", 0);
    }

    /// <summary>What was played until now is safe.</summary>
    public static void SaveTime()
    {
        // The total must be stored before last_sess_date moves. With 100 stored and 60 seconds
        // run, it becomes 160 and TimeInSession starts again from 0; in the other order the 60
        // seconds would be lost.
        Store.SetLong("total_time", TotalTime);
        // Written directly, because the LastSessTimeStamp setter would also shift
        // PrevSessTimeStamp, as if a new session had begun.
        Store.SetLong("last_sess_date", Now);
        BackgroundTimeStamp = Now;
        Store.Save();
    }

    static int Count(string key) => Store.GetIntOrDefault(key);
    /// <summary>
    /// Rounds to the nearest day instead of cutting off: 11 hours give 0 and 13 hours give 1, so
    /// PlayerAge is already 2 after 13 hours.
    /// </summary>
    static int DaysSince(long time) => (int)Math.Round((Now - time) / 86400.0);
}
