namespace Engine;

/// <summary>There is no screen to open a window on.</summary>
public sealed class NoDisplayException(string? reason)
    : Exception($"No window can be opened here ({reason}); start the game with --headless to run it without a display.");
