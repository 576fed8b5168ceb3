using System.Globalization;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>
/// Shows the time left until a moment on the server's clock. For a game event it counts down to the start, then to the end, and then fetches the
/// events again.
/// </summary>
public sealed class EventCountDownTimer : Component
{
    /// <summary>Caption of a countdown that shows only the time. An empty one stands for "ENDS IN".</summary>
    public const string kNoCaption = " ";

    const int kShownUnits = 2;

    [Field] Label m_eventCountDownTxt = null!;

    /// <summary>Format of the countdown: {0} is the caption, {1} the time left.</summary>
    [Field] string mFormat = "{0} {1}";

    GameEventEntryDetail? mEventEntryDetail;

    /// <summary>Id of the event. It is kept when the event itself is forgotten, to find the event again among those that are fetched.</summary>
    string mEventId = "";
    string mCaption = "";
    long mEndTime;

    /// <summary>Called when the countdown runs out. Not called if the time was already over when it was set.</summary>
    public Action? Ended { get; set; }

    long SecondsLeft => mEndTime - VLSDKManager.ServerTimestamp;

    // When the countdown of a hidden component runs out, the events aren't fetched again.
    protected override void OnDisabled() => mEventEntryDetail = null;

    /// <param name="timerString">Caption in front of the time: "ENDS IN" if this is empty, none if it is <see cref="kNoCaption"/>.</param>
    public void SetEventCountDownTimer(long endTime, string timerString)
    {
        mEventEntryDetail = null;
        string caption = timerString switch
        {
            "" => EVENT_ENDS_IN,
            kNoCaption => "",
            _ => ScriptLocalization.Get(timerString.Trim()),
        };
        StartEventTimer(endTime, caption);
    }

    /// <summary>Counts down the given number of seconds.</summary>
    public void SetOfferCounterTime(long seconds, string? caption) =>
        SetEventCountDownTimer(VLSDKManager.ServerTimestamp + seconds, string.IsNullOrEmpty(caption) ? "TIME LEFT" : caption);

    /// <summary>
    /// Counts down to the start or the end of an event. Shows nothing if the event is null or never ends. If it is neither running nor about to start, fetches
    /// the events again.
    /// </summary>
    public void SetEventCountDownTimer(GameEventEntryDetail? eventEntryDetail)
    {
        mEventEntryDetail = eventEntryDetail;
        if (eventEntryDetail?.eventEntry is not { } entry)
        {
            ResetTimerVariables();
            return;
        }
        mEventId = entry.Id;
        if (TryCountDown(eventEntryDetail)) return;
        ResetTimerVariables();
        RefetchAllGameEventsAndDetails().Forget();
    }

    /// <summary>Counts down to the start of an event that is about to start, or to the end of a running one. Returns false for any other event.</summary>
    bool TryCountDown(GameEventEntryDetail detail)
    {
        if (detail.IsEventYetToStart)
        {
            StartEventTimer(detail.eventEntry!.StartTime, EVENT_STARTS_IN);
            return true;
        }
        if (detail.IsEventRunning)
        {
            StartEventTimer(detail.eventEntry!.EndTime, EVENT_ENDS_IN);
            return true;
        }
        return false;
    }

    public void ResetTimerVariables()
    {
        Unschedule(Tick);
        m_eventCountDownTxt.Text = "";
    }

    void StartEventTimer(long endTime, string eventString)
    {
        mEndTime = endTime;
        mCaption = eventString;
        if (SecondsLeft < 1)
        {
            ResetTimerVariables();
            return;
        }
        Unschedule(Tick);
        Schedule(Tick, after: 1, every: 1);
        ShowTimeLeft();
    }

    void Tick()
    {
        if (SecondsLeft < 1) OnCountdownOver();
        else ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        string time = Util.GetTimeDurationString(TimeSpan.FromSeconds(SecondsLeft), kShownUnits);
        m_eventCountDownTxt.Text = string.Format(CultureInfo.InvariantCulture, mFormat, mCaption, time).Trim();
    }

    void OnCountdownOver()
    {
        ResetTimerVariables();
        if (mEventEntryDetail is { IsEventRunning: true } startedEvent)
        {
            StartEventTimer(startedEvent.eventEntry!.EndTime, EVENT_ENDS_IN);
            QZ_GameEventHandler.Instance().OnTimerEndForGameEvent?.Invoke([startedEvent]);
        }
        else if (mEventEntryDetail != null)
        {
            // The event has ended.
            RefetchAllGameEventsAndDetails().Forget();
        }
        Ended?.Invoke();
    }

    async Task RefetchAllGameEventsAndDetails()
    {
        mEventEntryDetail = null;
        if (GameEventManager.GetInstance() is not { } manager) return;
        if (await manager.FetchGameEventsAndDetails(fetchCached: false).For(this) is not { Count: > 0 } events) return;
        var current = events.Find(detail => detail.eventEntry?.Id == mEventId);
        if (current != null && TryCountDown(current)) mEventEntryDetail = current;
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent?.Invoke(events);
    }
}
