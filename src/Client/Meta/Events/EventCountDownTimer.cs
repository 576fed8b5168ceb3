using System.Globalization;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Counts down to a moment on the server's clock. That of an event goes on from its start to its end, and then asks what is on now.</summary>
public sealed class EventCountDownTimer : Component
{
    const int kSections = 2;

    [Field] Label m_eventCountDownTxt = null!;

    /// <summary>Around the caption and the time that is left.</summary>
    [Field] string mFormat = "{0} {1}";

    GameEventEntryDetail? mEventEntryDetail;
    string mEventId = "", mCaption = "";
    long mEndTime;

    /// <summary>Called when the time has run out before the player's eyes.</summary>
    public Action? Ended { get; set; }

    protected override void OnDisabled() => mEventEntryDetail = null;

    /// <param name="timerString">None says that something ends; a blank leaves the time alone.</param>
    public void SetEventCountDownTimer(long endTime, string timerString)
    {
        mEventEntryDetail = null;
        StartEventTimer(endTime, timerString == "" ? EVENT_ENDS_IN : ScriptLocalization.Get(timerString.Trim()));
    }

    /// <summary>So many seconds from now.</summary>
    public void SetOfferCounterTime(long seconds, string? caption) =>
        SetEventCountDownTimer(VLSDKManager.ServerTimestamp + seconds, string.IsNullOrEmpty(caption) ? "TIME LEFT" : caption);

    /// <summary>An event without an end shows nothing.</summary>
    public void SetEventCountDownTimer(GameEventEntryDetail? eventEntryDetail)
    {
        mEventEntryDetail = eventEntryDetail;
        if (eventEntryDetail?.eventEntry is not { } entry)
        {
            ResetTimerVariables();
            return;
        }
        mEventId = entry.Id;
        if (eventEntryDetail.IsEventRunning) StartEventTimer(entry.EndTime, EVENT_ENDS_IN);
        else if (eventEntryDetail.IsEventYetToStart) StartEventTimer(entry.StartTime, EVENT_STARTS_IN);
        else
        {
            ResetTimerVariables();
            RefetchAllGameEventsAndDetails().Forget();
        }
    }

    public void ResetTimerVariables()
    {
        Unschedule(ShowTimeLeft);
        m_eventCountDownTxt.Text = "";
    }

    void StartEventTimer(long endTime, string eventString)
    {
        (mEndTime, mCaption) = (endTime, eventString);
        Unschedule(ShowTimeLeft);
        Schedule(ShowTimeLeft, 1, 1);
        if (mEndTime - VLSDKManager.ServerTimestamp < 1) ResetTimerVariables();
        else ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        long left = mEndTime - VLSDKManager.ServerTimestamp;
        if (left >= 1)
        {
            string time = Util.GetTimeDurationString(TimeSpan.FromSeconds(left), kSections);
            m_eventCountDownTxt.Text = string.Format(CultureInfo.InvariantCulture, mFormat, mCaption, time).Trim();
            return;
        }
        ResetTimerVariables();
        if (mEventEntryDetail is { IsEventRunning: true } begun)
        {
            SetEventCountDownTimer(begun);
            QZ_GameEventHandler.Instance().OnTimerEndForGameEvent?.Invoke([begun]);
        }
        else if (mEventEntryDetail != null) RefetchAllGameEventsAndDetails().Forget();
        Ended?.Invoke();
    }

    async Task RefetchAllGameEventsAndDetails()
    {
        mEventEntryDetail = null;
        if (GameEventManager.GetInstance() is not { } manager) return;
        if (await manager.FetchGameEventsAndDetails(false).For(this) is not { Count: > 0 } events) return;
        if (events.Find(detail => detail.eventEntry?.Id == mEventId && (detail.IsEventYetToStart || detail.IsEventRunning)) is { } again)
            SetEventCountDownTimer(again);
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent?.Invoke(events);
    }
}
