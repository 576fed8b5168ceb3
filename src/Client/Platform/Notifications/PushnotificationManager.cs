using Api;
using Client;

namespace Tarsel.PushNotifications;

/// <summary>Shows notifications on the desktop while the game is minimised. No frames run then, so each reminder has a timer of its own.</summary>
public static class PushnotificationManager
{
    public const string channel_general_id = "channel_general";

    static readonly Dictionary<string, NoticeImportance> sChannels = [];
    static CancellationTokenSource sScheduled = new();

    /// <summary>Longest time for which a reminder is scheduled. An offer that only ends in years needs none.</summary>
    static readonly TimeSpan sMaxDelay = TimeSpan.FromDays(30);

    /// <summary>Longest run of a timer before the clock is checked again, since timers stand still while the computer sleeps.</summary>
    static readonly TimeSpan sMaxTimerRun = TimeSpan.FromSeconds(30);

    public static void Init() => SetUpChannel(channel_general_id, NoticeImportance.Default);

    /// <summary>Adds a channel. Reminders are only shown if their channel is known, and with its importance.</summary>
    public static void SetUpChannel(string channelId, NoticeImportance importance) => sChannels[channelId] = importance;

    /// <summary>Shows a push message on the desktop, until the request in it expires.</summary>
    public static void Show(Push push, Action opened)
    {
        TimeSpan? lasts = push.Expires > 0 ? TimeSpan.FromSeconds(Math.Max(1, push.Expires - VLSDKManager.ServerTimestamp)) : null;
        DesktopNotices.Show(new(push.Tag, push.Title, push.Body, NoticeImportance.Default, lasts, opened));
    }

    /// <summary>Schedules a reminder. Does nothing if the delay isn't positive.</summary>
    public static void ScheduleLocalNotification(string title, string text, long delayInSeconds, string channelId)
    {
        if (delayInSeconds > 0) ScheduleLocalNotification(new(title, text, Clock.Utc.AddSeconds(delayInSeconds), channelId));
    }

    public static void ScheduleLocalNotification(LocalNotifDetails details)
    {
        var wait = details.dateTime - Clock.Utc;
        if (wait <= TimeSpan.Zero || wait > sMaxDelay || !sChannels.TryGetValue(details.channelId, out var importance)) return;
        ShowAt(DateTime.UtcNow + wait, new(details.notifId, details.title, details.text, importance), sScheduled.Token).Forget();
    }

    public static void CancelAllNotifications()
    {
        sScheduled.Cancel();
        sScheduled = new();
        ClearAllDisplayedNotifications();
    }

    /// <summary>Removes the notifications that are visible. Scheduled ones stay.</summary>
    public static void ClearAllDisplayedNotifications() => DesktopNotices.Clear();

    static async Task ShowAt(DateTime due, DesktopNotice notice, CancellationToken stop)
    {
        while (due - DateTime.UtcNow is var left && left > TimeSpan.Zero)
            await Task.Delay(left < sMaxTimerRun ? left : sMaxTimerRun, stop).ConfigureAwait(false);
        if (!stop.IsCancellationRequested) DesktopNotices.Show(notice);
    }
}
