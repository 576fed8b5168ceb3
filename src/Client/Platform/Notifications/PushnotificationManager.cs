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

    /// <summary>Adds a channel, which sets the importance of its reminders. Reminders of an unknown channel are not shown.</summary>
    public static void SetUpChannel(string channelId, NoticeImportance importance) => sChannels[channelId] = importance;

    /// <summary>Shows a push message on the desktop, until the request in it expires.</summary>
    public static void Show(Push push, Action opened)
    {
        TimeSpan? duration = null;
        if (push.Expires > 0) duration = TimeSpan.FromSeconds(Math.Max(1, push.Expires - VLSDKManager.ServerTimestamp));
        DesktopNotices.Show(new(push.Tag, push.Title, push.Body, NoticeImportance.Default, duration, opened));
    }

    /// <summary>Schedules a reminder. Does nothing if the delay isn't positive or is longer than <see cref="sMaxDelay"/>.</summary>
    public static void ScheduleLocalNotification(string title, string text, long delayInSeconds, string channelId)
    {
        if (delayInSeconds > 0) ScheduleLocalNotification(new(title, text, Clock.Utc.AddSeconds(delayInSeconds), channelId));
    }

    public static void ScheduleLocalNotification(LocalNotifDetails details)
    {
        var wait = details.dateTime - Clock.Utc;
        if (wait <= TimeSpan.Zero || wait > sMaxDelay || !sChannels.TryGetValue(details.channelId, out var importance)) return;
        // The timer follows real time, but Clock.Utc follows the game's speed.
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
        var left = due - DateTime.UtcNow;
        while (left > TimeSpan.Zero)
        {
            await Task.Delay(left < sMaxTimerRun ? left : sMaxTimerRun, stop).ConfigureAwait(false);
            left = due - DateTime.UtcNow;
        }
        if (!stop.IsCancellationRequested) DesktopNotices.Show(notice);
    }
}
