using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Shows an error in a message box of the desktop, for a game that has no window.</summary>
static unsafe class MessageBox
{
    /// <summary>Returns when the player has closed the box, or at once if there is no display.</summary>
    internal static void Show(string sentence)
    {
        if (OperatingSystem.IsLinux() && !IsSet("DISPLAY") && !IsSet("WAYLAND_DISPLAY")) return;
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, GameWindow.Title, sentence, window: null);
    }

    static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));
}
