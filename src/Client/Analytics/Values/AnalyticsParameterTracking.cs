using Client;

namespace Tarsel.Analytics;

/// <summary>Counts days, sessions, playing time, matches and purchases in the local store. Hints and tutorials depend on these counters too.</summary>
public static class AnalyticsParameterTracking
{
    const string kLastSession = "last_sess_date", kTotalTime = "total_time", kLastTracked = "last_track_date", kTrackingDone = "track_dne";
    const string kGameStart = "game_start_dt", kAdViews = "inter_ad_views", kRegisterSource = "reg_src", kCohort = "cohort";
    const int kElderPlayerDays = 30, kNewPlayerDays = 7, kReturningPlayerDays = 14, kSecondsPerDay = 86_400;

    static ILocalStorage Store => LocalStorage.Instance;
    static long Now => Util.CurrentUTCTimestamp;

    public static long FirstLaunchTimeStamp { get => Store.GetLong("first_launch"); set => Store.SetLong("first_launch", value); }
    public static long InstallTimeStamp { get => Store.GetLong("player_install_date"); set => Store.SetLong("player_install_date", value); }
    public static long BackgroundTimeStamp { get => Store.GetLong("timestamp_app_in_bg"); set => Store.SetLong("timestamp_app_in_bg", value); }
    public static long PrevSessTimeStamp { get => Store.GetLong("prev_sess_date"); set => Store.SetLong("prev_sess_date", value); }

    public static long LastSessTimeStamp
    {
        get => Store.HasKey(kLastSession) ? Store.GetLong(kLastSession) : Now;
        set
        {
            PrevSessTimeStamp = LastSessTimeStamp;
            Store.SetLong(kLastSession, value);
        }
    }

    public static DateTime InstalledDate => Util.FromUnixTimestamp(InstallTimeStamp);
    public static DateTime LastSessDate => Util.FromUnixTimestamp(LastSessTimeStamp);
    public static long TotalTime => Store.GetLong(kTotalTime) + getTimeInSession();

    public static int TotalSessions { get => Count("total_sessions_played"); set => Store.SetInt("total_sessions_played", value); }
    public static int DaysPlayed { get => Count("days_played"); set => Store.SetInt("days_played", value); }

    /// <summary>Number of matches that the player has won in this session. Other matches don't count, despite the name.</summary>
    public static int TotalMatchesInSess { get => Count("matches_in_session"); set => Store.SetInt("matches_in_session", value); }
    public static int TotalMatchesStarted { get => Count("total_matches_started"); set => Store.SetInt("total_matches_started", value); }
    public static int TotalEventsStarted { get => Count("total_events_started"); set => Store.SetInt("total_events_started", value); }
    public static int TotalEventsEnded { get => Count("total_events_ended"); set => Store.SetInt("total_events_ended", value); }
    public static int TotalIAPCount { get => Count("total_iap_count"); set => Store.SetInt("total_iap_count", value); }
    public static float TotatlIAPLTV { get => Store.GetFloatOrDefault("total_iap_ltv"); set => Store.SetFloat("total_iap_ltv", value); }
    /// <summary>Number of watched ads, interstitial and rewarded together. Always 0, since nothing counts them.</summary>
    public static int InterAdViews { get => Count(kAdViews); set => Store.SetInt(kAdViews, value); }
    public static int IncentAdViews { get => Count(kAdViews); set => Store.SetInt(kAdViews, value); }
    public static int OffersDone => Count("offer_dones");

    public static int TotalMatchesEnded =>
        getTotalMatchesForStatus(MatchStatus.Won) + getTotalMatchesForStatus(MatchStatus.Lost) + getTotalMatchesForStatus(MatchStatus.Draw);
    public static int TotalMatchesCompletedOrAbandoned => TotalMatchesEnded + getTotalMatchesForStatus(MatchStatus.Abandoned);

    /// <summary>Days since the game was first launched, rounded and counted from 1. After a change of accounts, the next launch counts as the first.</summary>
    public static int PlayerAge => DaysSince(FirstLaunchTimeStamp) + 1;
    public static int DaysSinceInstall => DaysSince(InstallTimeStamp);

    public static string SegAge => PlayerAge switch
    {
        > kElderPlayerDays => "elder_player",
        > kNewPlayerDays => "mid_age_player",
        _ => "new_player",
    };

    /// <summary>Whether the player is a new ("nu"), a current ("cu") or a returning user ("ru").</summary>
    public static string SegBeh
    {
        get
        {
            if (PlayerAge <= kNewPlayerDays) return "nu";
            long daysBetweenSessions = (LastSessTimeStamp - PrevSessTimeStamp) / kSecondsPerDay;
            return daysBetweenSessions <= kReturningPlayerDays ? "cu" : "ru";
        }
    }

    public static string PayerStatus => TotatlIAPLTV > 0 ? "payer" : "non-payer";

    public static string SegMonet => TotatlIAPLTV switch
    {
        > 300 => "superwhale",
        > 100 => "whale",
        > 5 => "dolphin",
        > 0 => "minnow",
        _ => "non-payer",
    };

    public static long getGameStartTimeStamp() => Store.GetLong(kGameStart);
    public static void setGameStartTimeStamp(long value) => Store.SetLong(kGameStart, value);

    /// <summary>Seconds since the session began, or since the game last lost the focus.</summary>
    public static int getTimeInSession() => (int)(Now - LastSessTimeStamp);

    /// <summary>Seconds since the game was launched; 0 if the launch wasn't recorded.</summary>
    public static int getTotalTimeInSession() => getGameStartTimeStamp() is > 0 and var start ? (int)(Now - start) : 0;

    /// <summary>
    /// Adds the time in this session to the stored total. The caller must then set <see cref="LastSessTimeStamp"/>, or that time would count twice.
    /// </summary>
    public static void setTotalTime() => Store.SetLong(kTotalTime, TotalTime);

    /// <summary>
    /// A time on the day that <see cref="isTimeTrackingDone"/> refers to, in seconds since 1970. If none is stored yet, stores and returns the current time.
    /// </summary>
    public static long getLastTrackedTimeStamp()
    {
        if (!Store.HasKey(kLastTracked)) setLastTrackedTimeStamp(Now);
        return Store.GetLong(kLastTracked);
    }

    public static void setLastTrackedTimeStamp(long value) => Store.SetLong(kLastTracked, value);

    /// <summary>Whether it has been logged that the player has played on the current day.</summary>
    public static bool isTimeTrackingDone() => Store.GetBoolOrDefault(kTrackingDone);
    public static void setTimeTrackingDone(bool value) => Store.SetBool(kTrackingDone, value);

    public static void IncrementSessionCount()
    {
        TotalSessions++;
        TotalMatchesInSess = 0;
    }

    public static void updateDaysPlayed(int amt) => DaysPlayed += amt;
    public static void updateTotalMatchesInSess(int amt) => TotalMatchesInSess += amt;
    public static void updateMatchesStarted(int amt) => TotalMatchesStarted += amt;
    public static void IncrementTotalEventsStarted(int amount = 1) => TotalEventsStarted += amount;
    public static void IncrementTotalEventsEnded(int amount = 1) => TotalEventsEnded += amount;
    public static void UpdateTotalIAPCountByAmount(int value) => TotalIAPCount += value;
    public static void UpdateIAPLTVByAmount(float value) => TotatlIAPLTV += value;

    public static string GetKeyForMatchStatus(MatchStatus matchStatus) => matchStatus switch
    {
        MatchStatus.Lost => "total_matches_lost",
        MatchStatus.Abandoned => "total_matches_abandoned",
        MatchStatus.Draw => "total_matches_draw",
        _ => "total_matches_won",
    };

    public static int getTotalMatchesForStatus(MatchStatus matchStatus) => Count(GetKeyForMatchStatus(matchStatus));
    public static void setTotalMatchesForStatus(MatchStatus matchStatus, int value) => Store.SetInt(GetKeyForMatchStatus(matchStatus), value);
    public static void updateTotalMatchesForStatus(MatchStatus matchStatus, int amt) =>
        setTotalMatchesForStatus(matchStatus, getTotalMatchesForStatus(matchStatus) + amt);
    public static void SetTotalMatchesWon(int value) => setTotalMatchesForStatus(MatchStatus.Won, value);
    public static void SetTotalMatchesLost(int value) => setTotalMatchesForStatus(MatchStatus.Lost, value);
    public static bool HasSetMatchesCompletedData() =>
        Store.HasKey(GetKeyForMatchStatus(MatchStatus.Won)) || Store.HasKey(GetKeyForMatchStatus(MatchStatus.Lost));

    /// <summary>What brought the player into the game this time, such as a link or a notification.</summary>
    public static string? SessionSrc { get; private set; }

    /// <summary>Type of the notification that brought the player into the game; null if there was none.</summary>
    public static string? SessionSrcNotifId { get; set; }

    /// <summary>Sets <see cref="SessionSrc"/>. An empty string keeps the source that is already set, or sets "home" if there is none.</summary>
    public static void SetSessionSrc(string src)
    {
        if (src.Length > 0) SessionSrc = src;
        else SessionSrc ??= "home";
    }

    /// <summary>How the link that brought the player to the game was shared, such as "Whatsapp"; null if the player came without an invitation.</summary>
    public static string? GetRegisterSource() => Store.GetString(kRegisterSource);
    public static void SetRegisterSource(string value) => Store.SetString(kRegisterSource, value);

    public static bool DoesCohortListHaveGame(string gameId) => Cohort.Contains(gameId);

    public static void AddGameToCohortList(string gameId)
    {
        if (!DoesCohortListHaveGame(gameId)) Store.SetStringArray(kCohort, [.. Cohort, gameId]);
    }

    public static bool IsFirstGameInCohortList => !Store.HasKey(kCohort);

    static string[] Cohort => Store.GetStringArray(kCohort) ?? [];

    public static int GetSharesVia(SocialMediaShareSource source) => Count($"soc_{(int)source}");
    public static void IncrementShareVia(SocialMediaShareSource source, int amt = 1) => Store.SetInt($"soc_{(int)source}", GetSharesVia(source) + amt);
    public static int GetSubscribeVia(SocialMediaShareSource source) => Count($"sub_{(int)source}");
    public static void IncrementSubscribeVia(SocialMediaShareSource source, int amt = 1) =>
        Store.SetInt($"sub_{(int)source}", GetSubscribeVia(source) + amt);

    static int Count(string key) => Store.GetIntOrDefault(key);
    static int DaysSince(long time) => (int)Math.Round((Now - time) / (double)kSecondsPerDay);
}
