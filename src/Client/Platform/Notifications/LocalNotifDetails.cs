namespace Tarsel.PushNotifications;

/// <summary>A reminder that is shown at a certain time.</summary>
public sealed record LocalNotifDetails(string title, string text, DateTime dateTime, string channelId)
{
    /// <summary>Unique, so that no later reminder replaces this one.</summary>
    public string notifId { get; } = Guid.NewGuid().ToString();
}
