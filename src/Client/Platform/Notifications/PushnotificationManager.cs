using System.ComponentModel;
using System.Diagnostics;

namespace Tarsel.Notifications;

/// <summary>Reminds the player on his desktop while the game is minimised. No frame runs then, so each reminder has a timer of its own.</summary>
public static class PushnotificationManager
{
    const string kNotifier = "notify-send";

    static readonly List<Timer> sWaiting = [];

    public static void ScheduleLocalNotification(string title, string text, long delaySeconds)
    {
        if (delaySeconds <= 0) return;
        sWaiting.Add(new Timer(_ => Show(title, text), null, TimeSpan.FromSeconds(delaySeconds), Timeout.InfiniteTimeSpan));
    }

    public static void CancelAllNotifications()
    {
        foreach (var timer in sWaiting) timer.Dispose();
        sWaiting.Clear();
    }

    static void Show(string title, string text)
    {
        try
        {
            Process.Start(kNotifier, ["--", title, text]).Dispose();
        }
        catch (Win32Exception)
        {
            App.Post(() => Log.Once("This desktop shows no reminders"));
        }
    }
}
