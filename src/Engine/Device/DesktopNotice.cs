namespace Engine;

/// <summary>A notification on the player's desktop.</summary>
/// <param name="Tag">A later notification with the same tag replaces this one.</param>
/// <param name="Lasts">How long the desktop shows the notification; null leaves that to the desktop.</param>
/// <param name="Chosen">Called on the main thread after a click on the notification.</param>
public sealed record DesktopNotice(string Tag, string Title, string Text, NoticeImportance Importance, TimeSpan? Lasts = null, Action? Chosen = null);
