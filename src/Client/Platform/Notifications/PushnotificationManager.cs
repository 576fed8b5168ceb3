using System.ComponentModel;
using System.Diagnostics;

namespace Tarsel.Notifications;

/// <summary>Reminds the player on his desktop while the game is minimised. No frame runs then, so each reminder has a timer of its own.</summary>
public static class PushnotificationManager
{
    const string kNotifier = "notify-send";

    static readonly List<(Reminder What, Timer When)> sWaiting = [];

    public static IEnumerable<Reminder> Scheduled => sWaiting.Select(waiting => waiting.What);

    public static void ScheduleLocalNotification(string title, string text, long delaySeconds)
    {
        if (delaySeconds <= 0) return;
        var reminder = new Reminder(title, text, delaySeconds);
        sWaiting.Add((reminder, new Timer(_ => Show(reminder), null, TimeSpan.FromSeconds(delaySeconds), Timeout.InfiniteTimeSpan)));
    }

    public static void CancelAllNotifications()
    {
        foreach (var (_, timer) in sWaiting) timer.Dispose();
        sWaiting.Clear();
    }

    static void Show(Reminder reminder)
    {
        try
        {
            Process.Start(kNotifier, ["--", reminder.Title, reminder.Text]).Dispose();
        }
        catch (Win32Exception)
        {
            App.Post(() => Log.Once("This desktop shows no reminders"));
        }
    }

    /// <summary>What is said, and after how many seconds.</summary>
    public readonly record struct Reminder(string Title, string Text, long Delay);
}
