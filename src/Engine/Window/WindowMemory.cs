using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Opens the window where and as large as the player left it, and remembers what he makes of it.</summary>
static unsafe class WindowMemory
{
    const string kSize = "windowSize", kPlace = "windowPlace", kState = "windowState";
    const string kFull = "Full", kMaximised = "Maximised";

    // a window on its way into the full screen has the new size before it has the new state
    const int kSteady = 20;

    /// <summary>So much of the screen the first window fills at most.</summary>
    const float kFirstShare = 0.8f;

    const SDL_WindowFlags kNotItsOwnSize = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    static (int X, int Y, int Width, int Height, SDL_WindowFlags Flags) sSeen;
    static int sSeenFor;

    /// <summary>The size to open with; one that this screen has no room for is cut to it.</summary>
    internal static (int Width, int Height) SizeOr(int width, int height)
    {
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        bool isRoomKnown = SDL_GetDisplayUsableBounds(screen, &room);
        if (Prefs.Get<int[]>(kSize, []) is [> 0 and var wide, > 0 and var high]) (width, height) = (wide, high);
        else if (isRoomKnown)
        {
            // on a dense screen it would be as small as a stamp
            float most = kFirstShare * Math.Min((float)room.w / width, (float)room.h / height);
            float scale = Math.Max(1, Math.Min(SDL_GetDisplayContentScale(screen), most));
            (width, height) = ((int)(width * scale), (int)(height * scale));
        }
        return isRoomKnown ? (Math.Min(width, room.w), Math.Min(height, room.h)) : (width, height);
    }

    internal static void Restore(SDL_Window* window)
    {
        sSeenFor = 0;
        if (Prefs.Get<int[]>(kPlace, []) is [var x, var y]) Move(window, x, y);
        string state = Prefs.Get(kState, "");
        if (state == kFull) SDL_SetWindowFullscreen(window, true);
        if (state == kMaximised) SDL_MaximizeWindow(window);
    }

    /// <summary>Called before every frame.</summary>
    internal static void Look(SDL_Window* window)
    {
        int x, y, width, height;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_GetWindowSize(window, &width, &height);
        var now = (x, y, width, height, SDL_GetWindowFlags(window) & kNotItsOwnSize);
        sSeenFor = now == sSeen ? sSeenFor + 1 : 0;
        sSeen = now;
        if (sSeenFor != kSteady || sSeen.Flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) return;
        Prefs.Set(kState, sSeen.Flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) ? kFull : sSeen.Flags == 0 ? "" : kMaximised);
        if (sSeen.Flags != 0) return;
        Prefs.Set(kSize, new[] { width, height });
        Prefs.Set(kPlace, new[] { x, y });
    }

    /// <summary>A screen that is gone or smaller now must not keep the window out of sight.</summary>
    static void Move(SDL_Window* window, int x, int y)
    {
        SDL_Rect wanted = new() { x = x, y = y }, room;
        SDL_GetWindowSize(window, &wanted.w, &wanted.h);
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForRect(&wanted), &room)) return;
        SDL_SetWindowPosition(window, Math.Clamp(x, room.x, Math.Max(room.x, room.x + room.w - wanted.w)),
            Math.Clamp(y, room.y, Math.Max(room.y, room.y + room.h - wanted.h)));
    }
}
