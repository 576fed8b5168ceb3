using System.Globalization;
using Tarsel.PushNotifications;

namespace Client;

/// <summary>What calls the player back while the game is minimised.</summary>
public static class Reminders
{
    const int kHour = 3600, kDay = 86400, kSoon = 10;

    static readonly int[] sDays = [1, 2, 3, 5, 7];

    extension(GameManager game)
    {
        public void SetupLocalNotifications()
        {
            if (!VLSDKManager.IsPlayerLoggedIn) return;
            game.SetupNotificationsForDailyReward();
            foreach (int day in sDays) Remind(Words(NotificationType.Daily)?.GetOption(day), day * kDay);
            if (MissionManager.Instance.IsMissionAvailableToClaim) RemindInItsTime(NotificationType.Mission, kHour);
            if (game.GetSpinner(false)?.CurrentSpinStatus.GetCurrentSpinInfo() is { } spin)
                RemindInItsTime(NotificationType.DailySpinner, spin.ResetIn - Util.CurrentUTCTimestamp);
            game.SetUpCrateNotifications();
        }

        /// <summary>For when the pet is back with what it went for.</summary>
        public void SetUpPetRewardNotification()
        {
            if (PetGift.Task is { } errand) RemindInItsTime(NotificationType.PetReward, errand.GetTimeRemaining());
        }

        /// <summary>A new present lies there as soon as today's time is over.</summary>
        void SetupNotificationsForDailyReward()
        {
            if (game.GameOfferManager?.GetFreeDailyOffers() is not [{ IsExpired: false } present, ..]) return;
            long left = present.EndTime - Util.CurrentUTCTimestamp;
            Remind(Words(NotificationType.DailyReward)?.GetRandomOption(), left > 0 || present.Duration == long.MaxValue ? left : kSoon);
        }

        /// <summary>A crate alone is reason enough to come back. One that is ready needs no reminder: the player has seen it.</summary>
        void SetUpCrateNotifications()
        {
            if (game.CrateManager?.GetCrateSlotToTrack() is { } slot)
            {
                if (!slot.CanClaim && slot.TimeRemaining > 0 && Words(NotificationType.CrateTimerDone)?.GetRandomOption() is { } done)
                    RemindOnly(done with { title = string.Format(CultureInfo.InvariantCulture, done.title, slot.Data?.Name) }, slot.TimeRemaining);
            }
            else if (game.CrateManager?.GetCrateSlotToUnlock() is { Data: not null }
                && Words(NotificationType.CrateClaimReminder)?.GetRandomOption() is { } locked)
            {
                RemindOnly(locked, locked.delay);
            }
        }
    }

    static LocalNotification? Words(NotificationType type) => LocalNotificationConfig.GetInstance().GetNotification(type);

    /// <summary>Some wordings know themselves when they fit.</summary>
    static void RemindInItsTime(NotificationType type, long seconds)
    {
        var option = Words(type)?.GetRandomOption();
        Remind(option, option is { delay: >= 1 } ? option.delay : seconds);
    }

    static void RemindOnly(NotificationOption option, long seconds)
    {
        PushnotificationManager.CancelAllNotifications();
        Remind(option, seconds);
    }

    static void Remind(NotificationOption? option, long seconds)
    {
        if (option != null) PushnotificationManager.ScheduleLocalNotification(option.title, option.text, seconds);
    }
}
