namespace Tarsel.PushNotifications;

/// <summary>A reminder that waits for its time.</summary>
public sealed record LocalNotifDetails(string title, string text, DateTime dateTime, string channelId)
{
    /// <summary>No later one takes its place.</summary>
    public string notifId { get; } = Guid.NewGuid().ToString();
}
