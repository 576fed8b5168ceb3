using System.Text.Json.Serialization;

namespace Tarsel.PushNotifications;

/// <summary>One wording of a reminder.</summary>
/// <param name="day">For daily reminders, the number of days after which this wording is shown.</param>
/// <param name="delay">
/// Seconds until the reminder; 0 for the usual time of its kind. Reminders of locked crates have no usual time, so they need a delay. Ignored for
/// daily reminders, daily rewards and crates that are being unlocked.
/// </param>
public sealed record NotificationOption(
    [property: JsonPropertyName("hdr")] string title,
    [property: JsonPropertyName("txt")] string text,
    [property: JsonPropertyName("d")] int day,
    [property: JsonPropertyName("delay")] int delay);
