using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Opens the window as large as the player left it, and remembers what he makes of it.</summary>
static unsafe class WindowMemory
{
    const string kSize = "windowSize", kState = "windowState";
    const string kFull = "Full", kMaximised = "Maximised";

    // a window on its way into the full screen has the new size before it has the new state
    const int kSteady = 20;

    const SDL_WindowFlags kNotItsOwnSize = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    static (int Width, int Height, SDL_WindowFlags Flags) sSeen;
    static int sSeenFor;

    /// <summary>The size to open with; one that this screen has no room for is cut to it.</summary>
    internal static (int Width, int Height) SizeOr(int width, int height)
    {
        if (Prefs.Get<int[]>(kSize, []) is [> 0 and var wide, > 0 and var high]) (width, height) = (wide, high);
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room)) return (width, height);
        return (Math.Min(width, room.w), Math.Min(height, room.h));
    }

    internal static void Restore(SDL_Window* window)
    {
        sSeenFor = 0;
        string state = Prefs.Get(kState, "");
        if (state == kFull) SDL_SetWindowFullscreen(window, true);
        if (state == kMaximised) SDL_MaximizeWindow(window);
    }

    /// <summary>Called before every frame.</summary>
    internal static void Look(SDL_Window* window)
    {
        int width, height;
        SDL_GetWindowSize(window, &width, &height);
        var now = (width, height, SDL_GetWindowFlags(window) & kNotItsOwnSize);
        sSeenFor = now == sSeen ? sSeenFor + 1 : 0;
        sSeen = now;
        if (sSeenFor != kSteady || now.Item3.HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) return;
        Prefs.Set(kState, now.Item3.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) ? kFull : now.Item3 == 0 ? "" : kMaximised);
        if (now.Item3 == 0) Prefs.Set(kSize, new[] { width, height });
    }
}
