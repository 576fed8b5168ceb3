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

        /// <summary>If a crate is being unlocked or could be, replaces all reminders by one for it. A crate that is ready has been seen already.</summary>
        void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } slot)
            {
                if (!slot.CanClaim && slot.TimeRemaining > 0
                    && LocalNotificationManager.Words(NotificationType.CrateTimerDone)?.GetRandomOption() is { } done)
                    RemindOnly(done with { title = string.Format(CultureInfo.InvariantCulture, done.title, slot.Data?.Name) }, slot.TimeRemaining);
            }
            else if (game.CrateManager?.GetCrateSlotToUnlock() is { Data: not null }
                && LocalNotificationManager.Words(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } locked)
            {
                RemindOnly(locked, locked.delay);
            }
        }
    }

    static void RemindOnly(NotificationOption option, long seconds)
    {
        PushnotificationManager.CancelAllNotifications();
        LocalNotificationManager.Remind(option, seconds);
    }
}
