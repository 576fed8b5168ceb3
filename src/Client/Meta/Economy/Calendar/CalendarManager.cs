/*
 * Gives the game one place to reach its login calendars, looked up by type. Queries pass straight
 * through to the calendar and answer from its last fetch, or with null, false or 0 if the type
 * isn't registered. Fetches and claims wrap the caller's callback, to keep the stored
 * IsRewardAvailabiltyShown flag in step with the rewards and to log successful claims.
 */
using Api;
using Client;

namespace QZ.Core;

/// <summary>Holds the login calendars. The game uses only the daily one.</summary>
public sealed class CalendarManager : ICalendarManager
{
    const string kShownKey = "calen";

    static readonly PlayerOwned<CalendarManager> sInstance = new(() => new());

    readonly Dictionary<CalendarType, ICalendar> calendars = [];
    /// <summary>
    /// Null until Init is called; claims made before then go through without being logged.
    /// </summary>
    ICalendarAnalytics? calendarAnalytics;

    CalendarManager() => RegisterCalendar(new Calendar(new DailyCalendarSetting()));

    public static CalendarManager Instance => sInstance.Value;

    /// <summary>True if the calendar has opened by itself for the available reward. Reset once that reward is claimed.</summary>
    public static bool IsRewardAvailabiltyShown
    {
        get => LocalStorage.Instance.GetBoolOrDefault(kShownKey);
        set => LocalStorage.Instance.SetBool(kShownKey, value);
    }

    public void Init(ICalendarAnalytics calendarAnalytics) => this.calendarAnalytics = calendarAnalytics;

    /// <summary>
    /// The first calendar registered for a type stays; a second one is ignored.
    /// </summary>
    public void RegisterCalendar(ICalendar calendar) => calendars.TryAdd(calendar.Type, calendar);

    public ICalendar? GetCalendar(CalendarType calendarType) => calendars.GetValueOrDefault(calendarType);

    public VLCalendarRewardStatus? GetReward(CalendarType calendarType, int timeUnit) => GetCalendar(calendarType)?.GetReward(timeUnit);
    public VLCalendarRewardStatus? GetNextRewardToClaim(CalendarType calendarType) => GetCalendar(calendarType)?.GetNextRewardToClaim();
    public VLCalendarRewardStatus? GetAvailableRewardToClaim(CalendarType calendarType) => GetCalendar(calendarType)?.GetAvailableRewardToClaim();
    public bool HasNextRewardToClaim(CalendarType calendarType) => GetNextRewardToClaim(calendarType) != null;
    public bool HasRewardToClaimNow(CalendarType calendarType) => GetAvailableRewardToClaim(calendarType) != null;
    /// <summary>
    /// An unregistered type gives 0, whereas a registered calendar with nothing left to open gives
    /// long.MaxValue.
    /// </summary>
    public long GetTimeLeftForNextReward(CalendarType calendarType) => GetCalendar(calendarType)?.TimeLeftForNextReward ?? 0;
    /// <summary>
    /// A registered calendar without claims gives -1; 0 means that only day 0 is claimed, or that
    /// the type isn't registered.
    /// </summary>
    public int GetLastClaimedTimeUnit(CalendarType calendarType) => GetCalendar(calendarType)?.GetLastClaimedTimeUnit() ?? 0;

    public void GetCalendarRewards(CalendarType calendarType, Action<bool, List<VLCalendarRewardStatus>>? callback)
    {
        if (GetCalendar(calendarType) is { } calendar) calendar.GetCalendarRewards(OnRewardsFetched);
        else callback?.Invoke(false, []);

        void OnRewardsFetched(bool isSuccess, List<VLCalendarRewardStatus> rewards)
        {
            // If no reward is waiting, the last one has been claimed, even if the response to the claim was lost.
            bool isWaiting = rewards.Exists(reward => reward is { Claimed: false, TimeToStart: <= 0 });
            // A failed fetch can come with an empty list, which also looks as if nothing were
            // waiting, so the flag is reset only on success.
            if (isSuccess && !isWaiting && IsRewardAvailabiltyShown) IsRewardAvailabiltyShown = false;
            callback?.Invoke(isSuccess, rewards);
        }
    }

    public void ClaimReward(CalendarType calendarType, int timeUnit, Action<bool, string, List<Reward>>? callback)
    {
        if (GetCalendar(calendarType) is { } calendar) calendar.ClaimReward(timeUnit, OnRewardClaimed);
        else callback?.Invoke(false, "", []);

        void OnRewardClaimed(bool isSuccess, string message, List<Reward> rewards)
        {
            if (isSuccess)
            {
                // The calendar's own fetch after a claim bypasses OnRewardsFetched in this class,
                // so the flag is reset here, before the caller's callback runs.
                IsRewardAvailabiltyShown = false;
                calendarAnalytics?.LogCalendarRewardTransaction(calendarType, timeUnit, rewards);
            }
            callback?.Invoke(isSuccess, message, rewards);
        }
    }
}
