/*
 * Holds the wordings of one reminder kind, read from JSON, and picks one at random or by day.
 */
using System.Text.Json.Serialization;

namespace Tarsel.PushNotifications;

/// <summary>The texts for one kind of reminder.</summary>
public sealed class LocalNotification
{
    [JsonPropertyName("tp")] public NotificationType notificationType { get; set; }
    [JsonPropertyName("opn")] public List<NotificationOption> options { get; set; } = [];

    public NotificationOption? GetRandomOption() => options.Count == 0 ? null : options[App.Random.Next(options.Count)];
    /// <summary>
    /// A day without its own wording gets the first in the list, or null if there are none.
    /// </summary>
    public NotificationOption? GetOption(int day) => options.Find(option => option.day == day) ?? options.FirstOrDefault();
}
