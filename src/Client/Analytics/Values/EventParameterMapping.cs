/*
 * Maps a parameter's name to its current value with a single switch. Many cases read the counters
 * that AnalyticsParameterTracking keeps in the local store; the others ask the friend, request and
 * game managers or the build's constants. Values are worked out anew at each call, and their types
 * differ from case to case, so callers get a boxed int, long, float or string. Names must match
 * exactly, including upper and lower case. A null or unknown name gives null, just like a known
 * name that has no value yet, while "upropCohort" gives an empty string when there are no cohorts.
 */
using System.Globalization;
using Client;
using static Client.SocialMediaShareSource;
using static Tarsel.Analytics.AnalyticsParameterTracking;

namespace Tarsel.Analytics;

/// <summary>
/// Finds values by name for analytics events, hints and tutorials. This class covers the use of the app, such as sessions and purchases.
/// <see cref="zor.EventParameterMapping"/> covers the game itself.
/// </summary>
public static class EventParameterMapping
{
    /// <param name="appCode">Not used. Analytics events pass it to all methods that find their values.</param>
    public static object? GetParameterValue(string appCode, string? parameterName) => parameterName switch
    {
        "age" or "age_lifetime" => PlayerAge,
        "days_played" => DaysPlayed,
        "total_sess" or "upropTotalSessions" or "total_sess_lifetime" => TotalSessions,
        "time_in_session" or "sessionLength" => getTimeInSession(),
        "total_time" => TotalTime,
        "last_session_date" => GetDateAsString(LastSessDate),
        "upropInstallDays" => DaysSinceInstall,
        "upropPlayerInstallDate" => int.Parse(InstalledDate.ToString("yyyyMMdd", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture),
        "totalMatchPlayed" => TotalMatchesEnded,
        // Unlike "totalMatchPlayed", this also counts abandoned matches.
        "upropTotalMatchEnded" => TotalMatchesCompletedOrAbandoned,
        "upropTotalMatchStarted" or "total_rounds_lifetime" => TotalMatchesStarted,
        "upropTotalMatchWon" => getTotalMatchesForStatus(MatchStatus.Won),
        "upropTotalMatchLost" => getTotalMatchesForStatus(MatchStatus.Lost),
        "upropTotalMatchAbandoned" => getTotalMatchesForStatus(MatchStatus.Abandoned),
        // The trailing space is part of the name.
        "total_matches_in_sess" or "rounds_in_session " => TotalMatchesInSess,
        "upropTotalOstraEventStarted" => TotalEventsStarted,
        "upropTotalOstraEventEnded" => TotalEventsEnded,
        "upropPurchaseCount" => TotalIAPCount,
        "upropLtv" => TotatlIAPLTV,
        "seg_monet" or "upropPayerCategory" => SegMonet,
        "seg_payer_status" => PayerStatus,
        "inter_ad_views" => InterAdViews,
        "incent_ad_views" => IncentAdViews,
        "offer_dones" => OffersDone,
        "event_src" => GetRegisterSource(),
        "sess_src" => SessionSrc,
        "sess_src_notif_id" => SessionSrcNotifId,
        "fbShare" => GetSharesVia(Facebook),
        "instaShare" => GetSharesVia(Instagram),
        "discordShare" => GetSharesVia(Discord),
        "twitterShare" => GetSharesVia(Twitter),
        "fbSub" => GetSubscribeVia(Facebook),
        "instaSub" => GetSubscribeVia(Instagram),
        "ytSub" => GetSubscribeVia(Youtube),
        "discordSub" => GetSubscribeVia(Discord),
        "twitterSub" => GetSubscribeVia(Twitter),
        "uPropTotalFriendCount" => VLFriendManager.StoredFriendCount,
        "upropReferralCount" => VLFriendManager.Instance.GetReferralCount(),
        "totalFriendRequestRecvd" => VLRequestManager.FriendRequestsReceivedCount,
        "upropCohort" => string.Join(',', VLSDKManager.CurrentPlayerGame?.Cohorts ?? []),
        "custom_user_id" or "deltadna_user_id" => GameManager.GetInstance().GetMyProfile().OstraEngineId is { Length: > 0 } id ? id : null,
        "app_code" => AnalyticsConstants.AppProductCode,
        "upropClientVersion" => TarselBuildInfo.CurrentVersionStr,
        _ => null,
    };

    /// <summary>
    /// Looks up each name in turn and keeps unknown ones with a null value, so the result has one
    /// entry per name. The names must be distinct and not null: ToDictionary throws on a repeated
    /// or null key, although GetParameterValue itself accepts null. For example, "age" and
    /// "age_lifetime" may stand together, as they are different keys for the same value.
    /// </summary>
    public static Dictionary<string, object?> GetParameterDict(string appCode, IEnumerable<string> paramlist) =>
        paramlist.ToDictionary(name => name, name => GetParameterValue(appCode, name));

    /// <summary>
    /// Formats the date as it is, without converting or naming a time zone, and drops fractions of
    /// a second. The invariant culture keeps the calendar and the separators the same on every
    /// device; half past two in the afternoon ends in "T14:30:00".
    /// </summary>
    public static string GetDateAsString(DateTime date) => date.ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture);
}
