using Client;
using Tarsel.PushNotifications;

namespace QZ.Core;

/// <summary>Reckons when each kind of reminder is due, and chooses its words.</summary>
public sealed class LocalNotificationManager
{
    const int HOUR = 3600, DAY = 86400, kSoon = 10;

    static LocalNotificationManager? sInstance;

    public static LocalNotificationManager GetInstance() => sInstance ??= new();

    /// <summary>A new present lies there as soon as today's time is over.</summary>
    public void SetupNotificationsForDailyReward()
    {
        if (GameManager.GetInstance().GameOfferManager?.GetFreeDailyOffers() is not [{ IsExpired: false } present, ..]) return;
        long left = present.EndTime - VLSDKManager.ServerTimestamp;
        Remind(Words(NotificationType.DailyReward)?.GetRandomOption(), left > 0 || present.Duration == long.MaxValue ? left : kSoon);
    }

    /// <summary>Each day has words of its own; none at all is within the hour.</summary>
    public void SetupDailyNotifications(IEnumerable<int> daysToSend)
    {
        foreach (int day in daysToSend) Remind(Words(NotificationType.Daily)?.GetOption(day), day < 1 ? HOUR : day * DAY);
    }

    public void SetupMissionNotification()
    {
        if (MissionManager.Instance.IsMissionAvailableToClaim()) RemindInItsTime(NotificationType.Mission, HOUR);
    }

    public void SetUpDailySpinnerNotification(ISpinner? spinner)
    {
        if (spinner?.CurrentSpinStatus.GetCurrentSpinInfo() is { } spin)
            RemindInItsTime(NotificationType.DailySpinner, spin.ResetIn - VLSDKManager.ServerTimestamp);
    }

    /// <summary>For when the pet is back with what it went for.</summary>
    public void SetUpPetRewardNotification()
    {
        if (PetGift.Task is { } errand) RemindInItsTime(NotificationType.PetReward, errand.GetTimeRemaining());
    }

    internal static LocalNotification? Words(NotificationType type) => LocalNotificationConfig.GetInstance().GetNotification(type);

    internal static void Remind(NotificationOption? option, long seconds)
    {
        if (option != null)
            PushnotificationManager.ScheduleLocalNotification(Say(option.title), Say(option.text), seconds, PushnotificationManager.channel_general_id);
    }

    /// <summary>A title with a crate's name in it is no term any more.</summary>
    static string Say(string words) => Texts.Find(words) ?? words;

    /// <summary>Some wordings know themselves when they fit.</summary>
    static void RemindInItsTime(NotificationType type, long seconds)
    {
        var option = Words(type)?.GetRandomOption();
        Remind(option, option is { delay: >= 1 } ? option.delay : seconds);
    }
}
