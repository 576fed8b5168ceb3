using Client;
using Tarsel.PushNotifications;

namespace QZ.Core;

/// <summary>Schedules reminders for the times when they are due, and chooses their texts.</summary>
public sealed class LocalNotificationManager
{
    /// <summary>Delays of reminders, in seconds.</summary>
    const int HOUR = 3600, DAY = 86400, kShortDelay = 10;

    static LocalNotificationManager? sInstance;

    public static LocalNotificationManager GetInstance() => sInstance ??= new();

    /// <summary>Schedules the reminder for the time when the next daily reward becomes available, or for a moment later if that time has passed.</summary>
    public void SetupNotificationsForDailyReward()
    {
        if (GameManager.GetInstance().GameOfferManager?.GetFreeDailyOffers() is not [{ IsExpired: false } reward, ..]) return;
        var option = GetTexts(NotificationType.DailyReward)?.GetRandomOption();
        // Despite its name, EndTime is the time at which a claimed reward can be claimed again. The offer itself goes on.
        long secondsUntilNext = reward.EndTime - VLSDKManager.ServerTimestamp;
        if (secondsUntilNext > 0)
        {
            Remind(option, secondsUntilNext);
            return;
        }
        // The next reward is available already. `lastsForever` is always false, since the server gives every offer an end.
        bool lastsForever = reward.Duration == long.MaxValue;
        if (!lastsForever) Remind(option, kShortDelay);
    }

    /// <summary>Schedules reminders after the given numbers of days, each with its own text. 0 stands for an hour.</summary>
    public void SetupDailyNotifications(IEnumerable<int> daysToSend)
    {
        foreach (int day in daysToSend)
        {
            int delay = day < 1 ? HOUR : day * DAY;
            Remind(GetTexts(NotificationType.Daily)?.GetOption(day), delay);
        }
    }

    public void SetupMissionNotification()
    {
        if (MissionManager.Instance.IsMissionAvailableToClaim()) RemindWithRandomText(NotificationType.Mission, HOUR);
    }

    public void SetUpDailySpinnerNotification(ISpinner? spinner)
    {
        if (spinner?.CurrentSpinStatus.GetCurrentSpinInfo() is not { } spin) return;
        // Despite its name, ResetIn is a point in time.
        long secondsUntilReset = spin.ResetIn - VLSDKManager.ServerTimestamp;
        RemindWithRandomText(NotificationType.DailySpinner, secondsUntilReset);
    }

    /// <summary>Schedules the reminder for the time when the pet comes back with its reward. Not in use.</summary>
    public void SetUpPetRewardNotification()
    {
        if (PetGift.FindOrRequestTask() is { } task) RemindWithRandomText(NotificationType.PetReward, task.GetTimeRemaining());
    }

    internal static LocalNotification? GetTexts(NotificationType type) => LocalNotificationConfig.GetInstance().GetNotification(type);

    internal static void Remind(NotificationOption? option, long seconds)
    {
        if (option != null)
            PushnotificationManager.ScheduleLocalNotification(TextOf(option.title), TextOf(option.text), seconds, PushnotificationManager.channel_general_id);
    }

    /// <summary>Translates a text. A title that already contains the name of a crate isn't a term any more, and stays as it is.</summary>
    static string TextOf(string text) => Texts.Find(text) ?? text;

    /// <summary>Schedules a reminder with a random text. Some texts have a delay of their own, which replaces the given one.</summary>
    static void RemindWithRandomText(NotificationType type, long seconds)
    {
        var option = GetTexts(type)?.GetRandomOption();
        if (option is { delay: >= 1 }) seconds = option.delay;
        Remind(option, seconds);
    }
}
