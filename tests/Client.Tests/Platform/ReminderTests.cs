using Engine;
using Tarsel.PushNotifications;

namespace Client.Tests;

public sealed class ReminderTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose()
    {
        PushnotificationManager.CancelAllNotifications();
        mGame.Dispose();
    }

    [Fact]
    public async Task Each_reminder_is_shown_when_due_and_none_after_they_were_cancelled()
    {
        PushnotificationManager.Init();
        // Reminders are ignored if they have no delay, are more than 30 days away, or belong to an unknown channel.
        Remind("now", 0);
        Remind("soon", 1);
        Remind("soon", 1);
        Remind("later", 3600);
        Remind("in another age", int.MaxValue);
        PushnotificationManager.ScheduleLocalNotification("nowhere", text: "", delayInSeconds: 1, "no such channel");
        for (int i = 0; i < 200 && DesktopNotices.Shown.Count < 2; i++) await Task.Delay(50);
        Assert.Equal(["soon", "soon"], DesktopNotices.Shown.Select(notice => notice.Title));

        Remind("too late", 1);
        // Also removes the two that are shown.
        PushnotificationManager.CancelAllNotifications();
        await Task.Delay(1500);
        Assert.Empty(DesktopNotices.Shown);
    }

    static void Remind(string title, int seconds) =>
        PushnotificationManager.ScheduleLocalNotification(title, text: "", seconds, PushnotificationManager.channel_general_id);
}
