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
            game.SetUpCrateNotifications();
        }

        /// <summary>If a crate is being unlocked or could be unlocked, replaces all reminders by one for this crate.</summary>
        void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } slot)
            {
                // A crate that is ready needs no reminder.
                bool isReady = slot.CanClaim || slot.TimeRemaining <= 0;
                if (isReady) return;
                if (LocalNotificationManager.GetTexts(NotificationType.CrateTimerDone)?.GetRandomOption() is not { } done) return;
                string title = string.Format(CultureInfo.InvariantCulture, done.title, slot.Data?.Name);
                RemindOnly(done with { title = title }, slot.TimeRemaining);
                return;
            }
            if (game.CrateManager?.GetCrateSlotToUnlock()?.Data is null) return;
            if (LocalNotificationManager.GetTexts(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } locked) RemindOnly(locked, locked.delay);
        }
    }

    static void RemindOnly(NotificationOption option, long seconds)
    {
        PushnotificationManager.CancelAllNotifications();
        LocalNotificationManager.Remind(option, seconds);
    }
}
