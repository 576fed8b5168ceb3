namespace Tarsel.PushNotifications;

/// <summary>What a reminder is about.</summary>
public enum NotificationType { General, DailyReward, Mission, PetReward, DailySpinner, CrateTimerDone, Daily, CrateClaimReminder }
