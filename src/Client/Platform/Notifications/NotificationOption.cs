using System.Text.Json.Serialization;

namespace Tarsel.PushNotifications;

/// <summary>One wording of a reminder.</summary>
/// <param name="day">For daily reminders, the number of days after which this wording is shown.</param>
/// <param name="delay">Seconds until the reminder of a locked crate. All other reminders have their own times.</param>
public sealed record NotificationOption(
    [property: JsonPropertyName("hdr")] string title,
    [property: JsonPropertyName("txt")] string text,
    [property: JsonPropertyName("d")] int day,
    [property: JsonPropertyName("delay")] int delay);
