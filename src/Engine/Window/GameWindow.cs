using System.Numerics;
using System.Reflection;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>The native window, or nothing when the game runs headless.</summary>
static unsafe class GameWindow
{
    const int kWidth = 1280, kHeight = 720;
    const int kSmallest = 320;

    static SDL_Window* sWindow;
    static WindowCanvas? sCanvas;
    static float sDensity = 1;
    static bool sIsShown, sKeepsPointer;
    static (int X, int Y, int Width, int Height) sField;
    static volatile bool sIsWanted;
    static readonly List<ulong> sFingers = [];

    /// <summary>What the window shows; null without one, or while there is nothing to see.</summary>
    internal static SKSurface? Surface => sCanvas?.Surface;

    internal static bool IsOpen => sWindow != null;

    /// <summary>What desktops call the program.</summary>
    internal static string Title { get; } = Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    internal static void Open(AppOptions options)
    {
        if (options.Headless)
        {
            Screen.SetWindow(1920, 1080);
            return;
        }
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // desktops group and name windows by it, and would else read "dotnet"
        SDL_SetAppMetadata(Title, null, Title.ToLowerInvariant());
        // without that folder there is no Wayland either, and its library would complain to the player
        if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")))
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new NoDisplayException(SDL_GetError());
        var (width, height) = WindowMemory.SizeOr(kWidth, kHeight);
        sCanvas = OpenGlCanvas.TryOpen(Title, width, height) ?? MemoryCanvas.Open(Title, width, height);
        sWindow = sCanvas.Window;
        SDL_SetWindowMinimumSize(sWindow, kSmallest, kSmallest);
        LearnKeys();
        Resized();
    }

    internal static void SetIcon(string picture) => WindowPicture.SetIcon(sWindow, picture);

    /// <summary>What the mouse looks like over the window; "" is the system's own arrow.</summary>
    internal static void ShowCursor(string picture)
    {
        if (sWindow != null) WindowPicture.ShowCursor(picture, Screen.PixelScale / sDensity);
    }

    /// <summary>Takes what the system reports and posts it to <see cref="InputQueue"/>, <see cref="App.Paused"/> and the like.</summary>
    internal static void Pump()
    {
        if (sIsWanted) ComeToFront();
        if (sWindow == null) return;
        LetWrite();
        SDL_Event happened;
        while (sWindow != null && SDL_PollEvent(&happened)) Take(happened);
        if (sWindow == null) return;
        WindowMemory.Look(sWindow);
        KeepPointer();
    }

    internal static void Present()
    {
        sCanvas?.Present();
        if (sIsShown) return;
        sIsShown = true;
        SDL_ShowWindow(sWindow);
        WindowMemory.Restore(sWindow);
        // what was drawn for a hidden window may be lost
        sCanvas?.Present();
    }

    /// <summary>Makes it another size, in real pixels; headless it is the size of the pictures.</summary>
    internal static void Resize(int width, int height)
    {
        if (sWindow == null)
        {
            Screen.SetWindow(width, height);
            return;
        }
        SDL_SetWindowSize(sWindow, (int)(width / sDensity), (int)(height / sDensity));
        SDL_SyncWindow(sWindow);
        Resized();
    }

    internal static void Minimise()
    {
        if (sWindow == null || !SDL_MinimizeWindow(sWindow)) App.SetPaused(true);
    }

    internal static void Restore()
    {
        // one that fills the screen would shrink
        if (sWindow != null && SDL_GetWindowFlags(sWindow).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(sWindow);
        App.SetPaused(false);
    }

    /// <summary>From any thread: the window comes back as soon as the main one looks.</summary>
    internal static void AskForFront() => sIsWanted = true;

    static void ComeToFront()
    {
        sIsWanted = false;
        Restore();
        if (sWindow != null) SDL_RaiseWindow(sWindow);
    }

    internal static void Close()
    {
        if (sWindow == null) return;
        Renderer.Clear();
        WindowPicture.Clear();
        sCanvas?.Dispose();
        SDL_DestroyWindow(sWindow);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        sWindow = null;
        sCanvas = null;
        sIsShown = sKeepsPointer = false;
    }

    // While no field waits for signs, an input method would keep the keys by which the player walks. What it offers lies beside the field.
    static void LetWrite()
    {
        if (InputField.Focused is not { } field)
        {
            if (SDL_TextInputActive(sWindow)) SDL_StopTextInput(sWindow);
            return;
        }
        var box = field.Rect.Box;
        var corner = Screen.ToPixel(new(box.X, box.Y + box.Height)) / sDensity;
        var size = new Vector2(box.Width, box.Height) * Screen.PixelScale / sDensity;
        var place = ((int)corner.X, (int)corner.Y, (int)size.X, (int)size.Y);
        if (place != sField)
        {
            sField = place;
            SDL_Rect area = new() { x = sField.X, y = sField.Y, w = sField.Width, h = sField.Height };
            SDL_SetTextInputArea(sWindow, &area, 0);
        }
        if (!SDL_TextInputActive(sWindow)) SDL_StartTextInput(sWindow);
    }

    static void KeepPointer()
    {
        bool keeps = Pointer.Stays && SDL_GetWindowFlags(sWindow).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        if (keeps == sKeepsPointer) return;
        sKeepsPointer = keeps;
        SDL_SetWindowMouseGrab(sWindow, keeps);
    }

    static void Take(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                App.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resized();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
            case SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                App.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
            case SDL_EventType.SDL_EVENT_WILL_ENTER_FOREGROUND:
                App.SetPaused(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Safely.Call(App.Focused, true);
                break;
            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                LearnKeys();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                LetGoOfMouse();
                Safely.Call(App.Focused, false);
                break;
            default:
                TakeInput(happened);
                break;
        }
    }

    static void TakeInput(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                InputQueue.Post(new(InputKind.PointerMoved, OnCanvas(happened.motion.x, happened.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                var kind = happened.Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN ? InputKind.PointerDown : InputKind.PointerUp;
                if (ButtonOf(happened.button.button) is { } button) InputQueue.Post(new(kind, OnCanvas(happened.button.x, happened.button.y), button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                InputQueue.Post(new(InputKind.Wheel, OnCanvas(happened.wheel.mouse_x, happened.wheel.mouse_y),
                    Amount: new(happened.wheel.x, happened.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TakeFinger(happened.Type, happened.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsForFullScreen(happened.key):
                if (!happened.key.repeat) SDL_SetWindowFullscreen(sWindow, !SDL_GetWindowFlags(sWindow).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                var name = SDL_GetKeyName(happened.key.key) ?? "";
                InputQueue.Post(new(happened.Type == SDL_EventType.SDL_EVENT_KEY_DOWN ? InputKind.KeyDown : InputKind.KeyUp, Text: name));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputQueue.Post(new(InputKind.Text, Text: happened.text.GetText() ?? ""));
                break;
        }
    }

    // A button held now may be let go over another window, of which this one never hears. Keys are let go by the library itself.
    static void LetGoOfMouse()
    {
        float x, y;
        SDL_GetMouseState(&x, &y);
        InputQueue.Post(new(InputKind.PointerLost, OnCanvas(x, y)));
    }

    static void LearnKeys() => Keys.Learn(static letter =>
    {
        var place = (SDL_Scancode)((int)SDL_Scancode.SDL_SCANCODE_A + letter - 'A');
        return SDL_GetKeyName(SDL_GetKeyFromScancode(place, SDL_Keymod.SDL_KMOD_NONE, true)) is { Length: > 0 } name ? name : $"{letter}";
    });

    static bool IsForFullScreen(in SDL_KeyboardEvent key) =>
        key.key == SDL_Keycode.SDLK_F11 || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    // The system numbers its fingers as it likes; the game counts them from 1, for 0 is the mouse.
    static void TakeFinger(SDL_EventType type, in SDL_TouchFingerEvent finger)
    {
        ulong id = (ulong)finger.fingerID;
        int place = sFingers.IndexOf(id);
        if (place < 0)
        {
            place = sFingers.IndexOf(0);
            if (place < 0)
            {
                place = sFingers.Count;
                sFingers.Add(0);
            }
            sFingers[place] = id;
        }
        int width, height;
        SDL_GetWindowSize(sWindow, &width, &height);
        var kind = type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputKind.PointerDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputKind.PointerMoved,
            SDL_EventType.SDL_EVENT_FINGER_CANCELED => InputKind.PointerLost,
            _ => InputKind.PointerUp,
        };
        InputQueue.Post(new(kind, OnCanvas(finger.x * width, finger.y * height), Finger: place + 1));
        if (kind is InputKind.PointerUp or InputKind.PointerLost) sFingers[place] = 0;
    }

    static int? ButtonOf(byte button) => button switch { 1 => 0, 2 => 2, 3 => 1, _ => null };

    static Vector2 OnCanvas(float x, float y) => Screen.ToCanvas(new Vector2(x, y) * sDensity);

    static void Resized()
    {
        int width, height;
        if (!SDL_GetWindowSizeInPixels(sWindow, &width, &height) || width < 1 || height < 1) return;
        sDensity = SDL_GetWindowPixelDensity(sWindow);
        if (sDensity <= 0) sDensity = 1;
        sCanvas!.Resize(width, height);
        Screen.SetWindow(width, height);
        ShowCursor(Pointer.Picture);
    }
}
