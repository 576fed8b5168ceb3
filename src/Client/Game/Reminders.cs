using System.Globalization;
using Tarsel.Notifications;

namespace Client;

/// <summary>What calls the player back while the game is minimised.</summary>
public static class Reminders
{
    const int kHour = 3600, kDay = 86400;

    static readonly int[] sDays = [1, 2, 3, 5, 7];

    extension(GameManager game)
    {
        public void SetupLocalNotifications()
        {
            if (!VLSDKManager.IsPlayerLoggedIn) return;
            foreach (int day in sDays) Remind(Words(NotificationType.Daily)?.GetOption(day), day * kDay);
            if (MissionManager.Instance.IsMissionAvailableToClaim && Words(NotificationType.Mission)?.GetRandomOption() is { } mission)
                Remind(mission, mission.delay >= 1 ? mission.delay : kHour);
            if (game.GetSpinner(false)?.CurrentSpinStatus.GetCurrentSpinInfo() is { } spin)
                Remind(Words(NotificationType.DailySpinner)?.GetRandomOption(), spin.ResetIn - Util.CurrentUTCTimestamp);
            game.SetUpCrateNotifications();
        }

        /// <summary>A crate that is ready already needs no reminder: the player has seen it.</summary>
        public void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } slot)
            {
                if (!slot.CanClaim && Words(NotificationType.CrateTimerDone)?.GetRandomOption() is { } done)
                    Remind(done with { title = string.Format(CultureInfo.InvariantCulture, done.title, slot.Data?.Name) }, slot.TimeRemaining);
            }
            else if (game.CrateManager?.GetCrateSlotToUnlock() is { Data: not null } && Words(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } locked)
            {
                Remind(locked, locked.delay);
            }
        }
    }

    static LocalNotification? Words(NotificationType type) => LocalNotificationConfig.GetInstance().GetNotification(type);

    static void Remind(NotificationOption? option, long seconds)
    {
        if (option != null) PushnotificationManager.ScheduleLocalNotification(option.title, option.text, seconds);
    }
}
