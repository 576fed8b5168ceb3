/*
 * Answers lookups by parameter name with values read from the play counters, the friend managers
 * and the build information. AnalyticsConfigModel asks here when a parameter is not custom, or
 * when the zor mapping has returned null for it. The table holds functions and not values, so a
 * result is as fresh as the moment of the call.
 */
using System.Globalization;
using Client;

namespace Tarsel.Analytics;

/// <summary>Knows how somebody plays on this machine, by the names that the table of events uses.</summary>
public static class EventParameterMapping
{
    /// <summary>
    /// Several names may lead to the same value, since events ask for it under different names.
    /// Lookup is case-sensitive, so a key must match the name in the table of events exactly.
    /// </summary>
    static readonly Dictionary<string, Func<object?>> sValues = new()
    {
        ["age"] = () => AnalyticsParameterTracking.PlayerAge,
        ["age_lifetime"] = () => AnalyticsParameterTracking.PlayerAge,
        ["days_played"] = () => AnalyticsParameterTracking.DaysPlayed,
        ["total_sess"] = () => AnalyticsParameterTracking.TotalSessions,
        ["upropTotalSessions"] = () => AnalyticsParameterTracking.TotalSessions,
        ["total_sess_lifetime"] = () => AnalyticsParameterTracking.TotalSessions,
        ["time_in_session"] = () => AnalyticsParameterTracking.TimeInSession,
        ["sessionLength"] = () => AnalyticsParameterTracking.TimeInSession,
        ["total_time"] = () => AnalyticsParameterTracking.TotalTime,
        ["last_session_date"] = () => GetDateAsString(Util.FromUnixTimestamp(AnalyticsParameterTracking.LastSessTimeStamp)),
        ["upropInstallDays"] = () => AnalyticsParameterTracking.DaysSinceInstall,
        ["totalMatchPlayed"] = () => AnalyticsParameterTracking.TotalMatchesEnded,
        ["upropTotalMatchEnded"] = () => AnalyticsParameterTracking.TotalMatchesCompletedOrAbandoned,
        ["upropTotalMatchStarted"] = () => AnalyticsParameterTracking.TotalMatchesStarted,
        ["total_rounds_lifetime"] = () => AnalyticsParameterTracking.TotalMatchesStarted,
        ["upropTotalMatchWon"] = () => AnalyticsParameterTracking.Matches(MatchStatus.Won),
        ["upropTotalMatchLost"] = () => AnalyticsParameterTracking.Matches(MatchStatus.Lost),
        ["upropTotalMatchAbandoned"] = () => AnalyticsParameterTracking.Matches(MatchStatus.Abandoned),
        ["total_matches_in_sess"] = () => AnalyticsParameterTracking.TotalMatchesInSess,
        ["upropTotalOstraEventStarted"] = () => AnalyticsParameterTracking.TotalEventsStarted,
        ["upropTotalOstraEventEnded"] = () => AnalyticsParameterTracking.TotalEventsEnded,
        ["inter_ad_views"] = () => AnalyticsParameterTracking.InterAdViews,
        ["incent_ad_views"] = () => AnalyticsParameterTracking.InterAdViews,
        ["uPropTotalFriendCount"] = () => VLFriendManager.StoredFriendCount,
        ["upropReferralCount"] = () => VLFriendManager.Instance.GetReferralCount(),
        ["totalFriendRequestRecvd"] = () => VLRequestManager.FriendRequestsReceivedCount,
        ["app_code"] = () => GameAnalyticsManager.kAppCode,
        ["upropClientVersion"] = () => TarselBuildInfo.CurrentVersionStr,
    };

    /// <summary>
    /// An unknown name gives null and calls nothing; AnalyticsConfigModel then leaves the parameter
    /// out of the event.
    /// </summary>
    public static object? GetParameterValue(string name) => sValues.GetValueOrDefault(name)?.Invoke();

    /// <summary>
    /// The invariant culture keeps the format the same on every machine; in a custom format ":"
    /// stands for the culture's time separator, so another culture could write 14.07.09 for
    /// 14:07:09. No time zone is written, so the reader must know which one the date was in.
    /// </summary>
    public static string GetDateAsString(DateTime date) => date.ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture);
}
