using Api;
using Client;

namespace Tarsel.PushNotifications;

/// <summary>Calls the player back from his desktop while the game is minimised. No frame runs then, so each reminder waits by itself.</summary>
public static class PushnotificationManager
{
    public const string channel_general_id = "channel_general";

    static readonly Dictionary<string, NoticeImportance> sChannels = [];
    static CancellationTokenSource sWaiting = new();

    /// <summary>What ends only in some years is nothing to wait for; no timer would, either.</summary>
    static readonly TimeSpan sFarthest = TimeSpan.FromDays(30);

    /// <summary>A timer stands still while the computer sleeps: after this the calendar is asked again.</summary>
    static readonly TimeSpan sLongestNap = TimeSpan.FromSeconds(30);

    public static void Init() => SetUpChannel(channel_general_id, NoticeImportance.Default);

    /// <summary>Only what goes through a channel is shown, as loudly as that one may be.</summary>
    public static void SetUpChannel(string channelId, NoticeImportance importance) => sChannels[channelId] = importance;

    /// <summary>Something that a friend wants now.</summary>
    public static void Show(Push push, Action opened)
    {
        TimeSpan? lasts = push.Expires > 0 ? TimeSpan.FromSeconds(Math.Max(1, push.Expires - VLSDKManager.ServerTimestamp)) : null;
        DesktopNotices.Show(new(push.Tag, push.Title, push.Body, NoticeImportance.Default, lasts, opened));
    }

    /// <summary>What has no time left, or none yet, is not shown at all.</summary>
    public static void ScheduleLocalNotification(string title, string text, long delayInSeconds, string channelId)
    {
        if (delayInSeconds > 0) ScheduleLocalNotification(new(title, text, Clock.Utc.AddSeconds(delayInSeconds), channelId));
    }

    public static void ScheduleLocalNotification(LocalNotifDetails details)
    {
        var wait = details.dateTime - Clock.Utc;
        if (wait <= TimeSpan.Zero || wait > sFarthest || !sChannels.TryGetValue(details.channelId, out var importance)) return;
        ShowAt(DateTime.UtcNow + wait, new(details.notifId, details.title, details.text, importance), sWaiting.Token).Forget();
    }

    public static void CancelAllNotifications()
    {
        sWaiting.Cancel();
        sWaiting = new();
        ClearAllDisplayedNotifications();
    }

    /// <summary>Those that wait stay.</summary>
    public static void ClearAllDisplayedNotifications() => DesktopNotices.Clear();

    static async Task ShowAt(DateTime due, DesktopNotice notice, CancellationToken stop)
    {
        while (due - DateTime.UtcNow is var left && left > TimeSpan.Zero)
            await Task.Delay(left < sLongestNap ? left : sLongestNap, stop).ConfigureAwait(false);
        if (!stop.IsCancellationRequested) DesktopNotices.Show(notice);
    }
}
