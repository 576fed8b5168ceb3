using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The desktop's own way to tell something, for a game that has no window to say it in.</summary>
static unsafe class MessageBox
{
    /// <summary>Over when the player has closed it; at once where there is no display.</summary>
    internal static void Show(string sentence)
    {
        if (OperatingSystem.IsLinux() && !IsSet("DISPLAY") && !IsSet("WAYLAND_DISPLAY")) return;
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, GameWindow.Title, sentence, null);
    }

    static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));
}
