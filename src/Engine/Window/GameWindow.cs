using System.Numerics;
using System.Reflection;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>The native window. There is none if the game runs headless.</summary>
static unsafe class GameWindow
{
    const int kWidth = 1280, kHeight = 720;
    const int kMinSize = 320;

    static SDL_Window* sWindow;
    static WindowCanvas? sCanvas;

    /// <summary>Real pixels in a unit of the window.</summary>
    static float sDensity = 1;

    static bool sIsShown, sGrabsMouse;
    static (int X, int Y, int Width, int Height) sTextArea;
    static volatile bool sMustComeToFront;

    /// <summary>The system's ids of the fingers. The index is the finger's number in the game minus 1. An id of 0 marks a free number.</summary>
    static readonly List<ulong> sFingers = [];

    /// <summary>What the window shows; null if there is no window or it has no size yet.</summary>
    internal static SKSurface? Surface => sCanvas?.Surface;

    internal static bool IsOpen => sWindow != null;

    /// <summary>Name of the program, as the desktop shows it.</summary>
    internal static string Title { get; } = Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    internal static void Open(AppOptions options)
    {
        if (options.Headless)
        {
            Screen.SetWindow(1920, 1080);
            return;
        }
        // Otherwise each touch would also be reported as a mouse event.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // Desktops show this name, and group windows by it. Otherwise they would show "dotnet".
        SDL_SetAppMetadata(Title, appversion: null, Title.ToLowerInvariant());
        // Wayland needs this folder. Without it, X11 is used, since the Wayland library would print errors.
        if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")))
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new NoDisplayException(SDL_GetError());
        var (width, height) = WindowMemory.SizeOr(kWidth, kHeight);
        sCanvas = OpenGlCanvas.TryOpen(Title, width, height) ?? MemoryCanvas.Open(Title, width, height);
        sWindow = sCanvas.Window;
        SDL_SetWindowMinimumSize(sWindow, kMinSize, kMinSize);
        LearnKeys();
        Resized();
    }

    internal static void SetIcon(string picture) => WindowPicture.SetIcon(sWindow, picture);

    /// <summary>Sets the image of the mouse cursor; empty for the system's own.</summary>
    internal static void ShowCursor(string picture)
    {
        if (sWindow != null) WindowPicture.ShowCursor(picture, Screen.PixelScale / sDensity);
    }

    /// <summary>Handles the events of the system: input goes to <see cref="InputQueue"/>, pauses and changes of focus to <see cref="App"/>.</summary>
    internal static void Pump()
    {
        if (sMustComeToFront) ComeToFront();
        if (sWindow == null) return;
        UpdateTextInput();
        SDL_Event sdlEvent;
        // A request to quit may close the window at once.
        while (sWindow != null && SDL_PollEvent(&sdlEvent)) HandleEvent(sdlEvent);
        if (sWindow == null) return;
        WindowMemory.SaveWhenSteady(sWindow);
        UpdateMouseGrab();
    }

    internal static void Present()
    {
        sCanvas?.Present();
        if (sIsShown) return;
        sIsShown = true;
        SDL_ShowWindow(sWindow);
        WindowMemory.Restore(sWindow);
        // The image may be lost if the window was still hidden.
        sCanvas?.Present();
    }

    /// <summary>Resizes the window to this number of real pixels. If the game runs headless, this sets the size of screenshots.</summary>
    internal static void Resize(int width, int height)
    {
        if (sWindow == null)
        {
            Screen.SetWindow(width, height);
            return;
        }
        SDL_SetWindowSize(sWindow, (int)(width / sDensity), (int)(height / sDensity));
        SDL_SyncWindow(sWindow);
        // The system's event about the new size is only handled by the next Pump.
        Resized();
    }

    internal static void Minimise()
    {
        bool isMinimised = sWindow != null && SDL_MinimizeWindow(sWindow);
        // A minimised window pauses the game by itself, with an event.
        if (!isMinimised) App.SetPaused(true);
    }

    internal static void Restore()
    {
        // Only a minimised window is restored. A window that fills the screen would shrink.
        if (sWindow != null && SDL_GetWindowFlags(sWindow).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(sWindow);
        App.SetPaused(false);
    }

    /// <summary>Brings the window to the front at the next <see cref="Pump"/>. Can be called from any thread.</summary>
    internal static void AskForFront() => sMustComeToFront = true;

    static void ComeToFront()
    {
        sMustComeToFront = false;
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
        sIsShown = sGrabsMouse = false;
    }

    /// <summary>
    /// Accepts typed text only while a text field is edited. At other times, an input method would swallow the keys with which the player walks. The
    /// suggestions of the input method appear next to the field.
    /// </summary>
    static void UpdateTextInput()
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
        if (place != sTextArea)
        {
            sTextArea = place;
            SDL_Rect area = new() { x = sTextArea.X, y = sTextArea.Y, w = sTextArea.Width, h = sTextArea.Height };
            SDL_SetTextInputArea(sWindow, &area, cursor: 0);
        }
        if (!SDL_TextInputActive(sWindow)) SDL_StartTextInput(sWindow);
    }

    static bool FillsScreen() => SDL_GetWindowFlags(sWindow).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);

    static void UpdateMouseGrab()
    {
        bool grabs = Pointer.StaysInWindow && FillsScreen();
        if (grabs == sGrabsMouse) return;
        sGrabsMouse = grabs;
        SDL_SetWindowMouseGrab(sWindow, grabs);
    }

    static void HandleEvent(in SDL_Event sdlEvent)
    {
        switch (sdlEvent.Type)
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
                ReleaseMouse();
                Safely.Call(App.Focused, false);
                break;
            default:
                HandleInput(sdlEvent);
                break;
        }
    }

    static void HandleInput(in SDL_Event sdlEvent)
    {
        switch (sdlEvent.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                InputQueue.Post(new(InputKind.PointerMoved, OnCanvas(sdlEvent.motion.x, sdlEvent.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                var kind = sdlEvent.Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN ? InputKind.PointerDown : InputKind.PointerUp;
                if (ButtonOf(sdlEvent.button.button) is { } button) InputQueue.Post(new(kind, OnCanvas(sdlEvent.button.x, sdlEvent.button.y), button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                InputQueue.Post(new(InputKind.Wheel, OnCanvas(sdlEvent.wheel.mouse_x, sdlEvent.wheel.mouse_y),
                    Amount: new(sdlEvent.wheel.x, sdlEvent.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleFinger(sdlEvent.Type, sdlEvent.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsForFullScreen(sdlEvent.key):
                if (!sdlEvent.key.repeat) SDL_SetWindowFullscreen(sWindow, !FillsScreen());
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                var name = SDL_GetKeyName(sdlEvent.key.key) ?? "";
                var keyKind = sdlEvent.Type == SDL_EventType.SDL_EVENT_KEY_DOWN ? InputKind.KeyDown : InputKind.KeyUp;
                InputQueue.Post(new(keyKind, Text: name));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputQueue.Post(new(InputKind.Text, Text: sdlEvent.text.GetText() ?? ""));
                break;
        }
    }

    /// <summary>
    /// Ends all presses of the mouse when the window loses the focus, since the buttons may be released over another window. SDL itself releases the keys.
    /// </summary>
    static void ReleaseMouse()
    {
        float x, y;
        SDL_GetMouseState(&x, &y);
        InputQueue.Post(new(InputKind.PointerLost, OnCanvas(x, y)));
    }

    /// <summary>
    /// Reads the labels of the letter keys. They depend on the player's keyboard layout, while the game names these keys as on an American keyboard.
    /// </summary>
    static void LearnKeys() => Keys.Learn(LabelOf);

    /// <summary>The label of the key that has this letter on an American keyboard.</summary>
    static string LabelOf(char letter)
    {
        SDL_Scancode position = SDL_Scancode.SDL_SCANCODE_A + (letter - 'A');
        SDL_Keycode key = SDL_GetKeyFromScancode(position, SDL_Keymod.SDL_KMOD_NONE, key_event: true);
        string? label = SDL_GetKeyName(key);
        return string.IsNullOrEmpty(label) ? $"{letter}" : label;
    }

    static bool IsForFullScreen(in SDL_KeyboardEvent key)
    {
        bool isAltEnter = key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;
        return isAltEnter || key.key == SDL_Keycode.SDLK_F11;
    }

    /// <summary>Queues an event of a finger. The system gives each finger an arbitrary id, but the game counts them from 1, since 0 is the mouse.</summary>
    static void HandleFinger(SDL_EventType type, in SDL_TouchFingerEvent finger)
    {
        int index = FindOrAddFinger((ulong)finger.fingerID);
        int width, height;
        SDL_GetWindowSize(sWindow, &width, &height);
        var kind = type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputKind.PointerDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputKind.PointerMoved,
            SDL_EventType.SDL_EVENT_FINGER_CANCELED => InputKind.PointerLost,
            _ => InputKind.PointerUp,
        };
        InputQueue.Post(new(kind, OnCanvas(finger.x * width, finger.y * height), Finger: index + 1));
        if (kind is InputKind.PointerUp or InputKind.PointerLost) sFingers[index] = 0;
    }

    /// <summary>Returns the index of a finger in <see cref="sFingers"/>. A new finger is added at the first free one.</summary>
    static int FindOrAddFinger(ulong id)
    {
        int known = sFingers.IndexOf(id);
        if (known >= 0) return known;
        int free = sFingers.IndexOf(0);
        if (free >= 0)
        {
            sFingers[free] = id;
            return free;
        }
        sFingers.Add(id);
        return sFingers.Count - 1;
    }

    /// <summary>Converts the system's number of a mouse button to that of an <see cref="InputEvent"/>. Null for buttons that the game doesn't use.</summary>
    static int? ButtonOf(byte button) => (SDLButton)button switch
    {
        SDLButton.SDL_BUTTON_LEFT => 0,
        SDLButton.SDL_BUTTON_RIGHT => 1,
        SDLButton.SDL_BUTTON_MIDDLE => 2,
        _ => null,
    };

    static Vector2 OnCanvas(float x, float y) => Screen.ToCanvas(new Vector2(x, y) * sDensity);

    static void Resized()
    {
        int width, height;
        if (!SDL_GetWindowSizeInPixels(sWindow, &width, &height) || width < 1 || height < 1) return;
        sDensity = SDL_GetWindowPixelDensity(sWindow);
        if (sDensity <= 0) sDensity = 1;
        sCanvas!.Resize(width, height);
        Screen.SetWindow(width, height);
        // The cursor's size follows that of the canvas.
        ShowCursor(Pointer.Picture);
    }
}
