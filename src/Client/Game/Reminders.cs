using System.Globalization;
using QZ.Core;
using Tarsel.PushNotifications;

namespace Client;

/// <summary>Schedules the notifications that remind the player of the game while it is minimised.</summary>
public static class Reminders
{
    static readonly int[] sDaysUntilReminders = [1, 2, 3, 5, 7];

    extension(GameManager game)
    {
        public void SetupLocalNotifications()
        {
            if (!VLSDKManager.IsPlayerLoggedIn) return;
            var reminders = LocalNotificationManager.GetInstance();
            reminders.SetupNotificationsForDailyReward();
            reminders.SetupDailyNotifications(sDaysUntilReminders);
            reminders.SetupMissionNotification();
            reminders.SetUpDailySpinnerNotification(game.GetSpinner(force: false));
            // This must come last, since a reminder of a crate replaces all others.
            game.SetUpCrateNotifications();
        }

        /// <summary>If a crate is being unlocked or could be unlocked, replaces all reminders by one for this crate.</summary>
        void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } unlocking) RemindWhenReady(unlocking);
            else if (game.CrateManager?.GetCrateSlotToUnlock()?.Data is not null) RemindToUnlock();
        }
    }

    static void RemindWhenReady(IBattleCaseSlot slot)
    {
        // A crate that is ready needs no reminder.
        if (slot.CanClaim || slot.TimeRemaining <= 0) return;
        if (LocalNotificationManager.GetTexts(NotificationType.CrateTimerDone)?.GetRandomOption() is not { } text) return;
        string title = string.Format(CultureInfo.InvariantCulture, text.title, slot.Data?.Name);
        RemindOnly(text with { title = title }, slot.TimeRemaining);
    }

    static void RemindToUnlock()
    {
        if (LocalNotificationManager.GetTexts(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } text) RemindOnly(text, text.delay);
    }

    static void RemindOnly(NotificationOption option, long seconds)
    {
        PushnotificationManager.CancelAllNotifications();
        LocalNotificationManager.Remind(option, seconds);
    }
}
