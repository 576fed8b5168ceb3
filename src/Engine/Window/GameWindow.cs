namespace Engine;

/// <summary>The native window, or nothing when the game runs headless.</summary>
static class GameWindow
{
    internal static void Open(AppOptions options) { }

    /// <summary>Takes what the system reports and posts it to <see cref="InputQueue"/>, <see cref="App.Paused"/> and the like.</summary>
    internal static void Pump() { }

    internal static void Close() { }
}
