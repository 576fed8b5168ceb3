using System.Globalization;
using QZ.Core;
using Tarsel.PushNotifications;

namespace Client;

/// <summary>Schedules the notifications that call the player back while the game is minimised.</summary>
public static class Reminders
{
    static readonly int[] sDays = [1, 2, 3, 5, 7];

    extension(GameManager game)
    {
        public void SetupLocalNotifications()
        {
            if (!VLSDKManager.IsPlayerLoggedIn) return;
            var reminders = LocalNotificationManager.GetInstance();
            reminders.SetupNotificationsForDailyReward();
            reminders.SetupDailyNotifications(sDays);
            reminders.SetupMissionNotification();
            reminders.SetUpDailySpinnerNotification(game.GetSpinner(false));
            game.SetUpCrateNotifications();
        }

        /// <summary>If a crate is being unlocked or could be unlocked, replaces all reminders by one for this crate.</summary>
        void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } slot)
            {
                // The player has already seen a crate that is ready.
                bool isReady = slot.CanClaim || slot.TimeRemaining <= 0;
                if (isReady) return;
                if (LocalNotificationManager.GetTexts(NotificationType.CrateTimerDone)?.GetRandomOption() is not { } done) return;
                string title = string.Format(CultureInfo.InvariantCulture, done.title, slot.Data?.Name);
                RemindOnly(done with { title = title }, slot.TimeRemaining);
                return;
            }
            if (game.CrateManager?.GetCrateSlotToUnlock() is not { Data: not null }) return;
            if (LocalNotificationManager.GetTexts(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } locked) RemindOnly(locked, locked.delay);
        }
    }

    static void RemindOnly(NotificationOption option, long seconds)
    {
        PushnotificationManager.CancelAllNotifications();
        LocalNotificationManager.Remind(option, seconds);
    }
}
