using System.Text.Json.Serialization;

namespace Tarsel.PushNotifications;

/// <summary>One wording of a reminder; <paramref name="delay"/> is in seconds.</summary>
public sealed record NotificationOption(
    [property: JsonPropertyName("hdr")] string title,
    [property: JsonPropertyName("txt")] string text,
    [property: JsonPropertyName("d")] int day,
    [property: JsonPropertyName("delay")] int delay);
