using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Remembers position, size and state of the window, and restores them at the next start.</summary>
static unsafe class WindowMemory
{
    const string kSize = "windowSize", kPlace = "windowPlace", kState = "windowState";
    const string kFull = "Full", kMaximised = "Maximised";

    /// <summary>
    /// Frames for which the window must be unchanged before its state is saved. A window that changes to full screen has the new size some frames before it
    /// counts as full screen.
    /// </summary>
    const int kSteadyFrames = 20;

    /// <summary>Share of the screen up to which the window is enlarged at the first start.</summary>
    const float kFirstShare = 0.8f;

    /// <summary>States in which the size of the window isn't the one to remember.</summary>
    const SDL_WindowFlags kSpecialStates = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    static (int X, int Y, int Width, int Height, SDL_WindowFlags Flags) sLastState;
    static int sUnchangedFrames;

    /// <summary>Size of the new window: the remembered one, or at the first start the given one, adapted to the screen.</summary>
    internal static (int Width, int Height) SizeOr(int width, int height)
    {
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        bool isRoomKnown = SDL_GetDisplayUsableBounds(screen, &room);
        if (Prefs.Get<int[]>(kSize, []) is [> 0 and var wide, > 0 and var high])
        {
            width = wide;
            height = high;
        }
        else if (isRoomKnown)
        {
            // On a high-resolution screen, the window would otherwise be tiny.
            float maxScale = kFirstShare * Math.Min((float)room.w / width, (float)room.h / height);
            float scale = Math.Max(1, Math.Min(SDL_GetDisplayContentScale(screen), maxScale));
            width = (int)(width * scale);
            height = (int)(height * scale);
        }
        return isRoomKnown ? (Math.Min(width, room.w), Math.Min(height, room.h)) : (width, height);
    }

    internal static void Restore(SDL_Window* window)
    {
        sUnchangedFrames = 0;
        if (Prefs.Get<int[]>(kPlace, []) is [var x, var y]) Move(window, x, y);
        string state = Prefs.Get(kState, "");
        if (state == kFull) SDL_SetWindowFullscreen(window, true);
        if (state == kMaximised) SDL_MaximizeWindow(window);
    }

    /// <summary>Saves the state of the window once it has been the same for a while. Called in every frame.</summary>
    internal static void SaveWhenSteady(SDL_Window* window)
    {
        int x, y, width, height;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_GetWindowSize(window, &width, &height);
        var flags = SDL_GetWindowFlags(window) & kSpecialStates;
        var now = (x, y, width, height, flags);
        sUnchangedFrames = now == sLastState ? sUnchangedFrames + 1 : 0;
        sLastState = now;
        // True in a single frame, so that each state is saved once.
        bool hasJustSettled = sUnchangedFrames == kSteadyFrames;
        if (!hasJustSettled || flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) return;
        string state = "";
        if (flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN)) state = kFull;
        else if (flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED)) state = kMaximised;
        Prefs.Set(kState, state);
        bool isSpecial = flags != 0;
        if (isSpecial) return;
        Prefs.Set(kSize, new[] { width, height });
        Prefs.Set(kPlace, new[] { x, y });
    }

    /// <summary>Moves the window to its old position, but keeps it in sight if the screen that it was on is gone or smaller now.</summary>
    static void Move(SDL_Window* window, int x, int y)
    {
        SDL_Rect wanted = new() { x = x, y = y }, room;
        SDL_GetWindowSize(window, &wanted.w, &wanted.h);
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForRect(&wanted), &room)) return;
        int maxX = Math.Max(room.x, room.x + room.w - wanted.w);
        int maxY = Math.Max(room.y, room.y + room.h - wanted.h);
        SDL_SetWindowPosition(window, Math.Clamp(x, room.x, maxX), Math.Clamp(y, room.y, maxY));
    }
}
