namespace Engine;

/// <summary>A few words for the player's desktop.</summary>
/// <param name="Tag">A later notice with the same one takes its place.</param>
/// <param name="Lasts">How long it is news; null as long as the desktop likes.</param>
/// <param name="Chosen">Called on the main thread when the player clicked it and the game is back in front.</param>
public sealed record DesktopNotice(string Tag, string Title, string Text, NoticeImportance Importance, TimeSpan? Lasts = null, Action? Chosen = null);
