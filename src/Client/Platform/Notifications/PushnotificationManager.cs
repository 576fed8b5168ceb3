using Api;
using Client;

namespace Tarsel.PushNotifications;

/// <summary>Calls the player back from his desktop while the game is minimised. No frame runs then, so each reminder has a timer of its own.</summary>
public static class PushnotificationManager
{
    static readonly List<Timer> sWaiting = [];

    /// <summary>Something that a friend wants now.</summary>
    public static void Show(Push push, Action opened)
    {
        TimeSpan? lasts = push.Expires > 0 ? TimeSpan.FromSeconds(Math.Max(1, push.Expires - VLSDKManager.ServerTimestamp)) : null;
        DesktopNotices.Show(new(push.Tag, push.Title, push.Body, lasts, opened));
    }

    public static void ScheduleLocalNotification(string title, string text, long delaySeconds)
    {
        if (delaySeconds <= 0) return;
        var notice = new DesktopNotice($"reminder {title}", title, text);
        sWaiting.Add(new Timer(_ => DesktopNotices.Show(notice), null, TimeSpan.FromSeconds(delaySeconds), Timeout.InfiniteTimeSpan));
    }

    public static void CancelAllNotifications()
    {
        foreach (var timer in sWaiting) timer.Dispose();
        sWaiting.Clear();
        DesktopNotices.Clear();
    }
}
