/*
 * Loads the reminder texts on first use and shares that one instance until Refresh drops it, so
 * that the next GetInstance loads them anew.
 */
using System.Text.Json.Serialization;
using Client;

namespace Tarsel.PushNotifications;

/// <summary>The texts of all reminders.</summary>
public sealed class LocalNotificationConfig
{
    public const string JSONFileName = "jsons/zor_notifs", RootKey = "zor_notifs";

    static LocalNotificationConfig? sInstance;

    [JsonPropertyName("notifs")] public List<LocalNotification> Notifications { get; set; } = [];

    public static LocalNotificationConfig GetInstance() => sInstance ??= ConfigFile.Read<LocalNotificationConfig>(JSONFileName);
    public static void Refresh() => sInstance = null;

    /// <summary>
    /// If a kind is listed twice, the first entry wins; null if it is missing.
    /// </summary>
    public LocalNotification? GetNotification(NotificationType type) => Notifications.Find(kind => kind.notificationType == type);
}
