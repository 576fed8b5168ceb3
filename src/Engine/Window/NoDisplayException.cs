namespace Engine;

/// <summary>Thrown if there is no display to open a window on.</summary>
public sealed class NoDisplayException(string? reason)
    : Exception($"No window can be opened here ({reason}); start the game with --headless to run it without a display.");
