using SDL;
using static SDL.SDL3;

namespace Engine.Tests;

public sealed unsafe class WindowTests : IDisposable
{
    /// <summary>Number of frames for which the test leaves the window unchanged. That is long enough for its state to be saved.</summary>
    const int kFrames = 30;

    readonly TestGame mGame = new();

    public WindowTests()
    {
        // Windows of this driver need no display.
        SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        Assert.True(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO), SDL_GetError());
    }

    public void Dispose()
    {
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        mGame.Dispose();
    }

    [Fact]
    public void The_choice_of_full_screen_is_kept_for_the_next_start()
    {
        var window = SDL_CreateWindow("", 640, 400, 0);
        SDL_SetWindowFullscreen(window, true);
        for (int frame = 0; frame < kFrames; frame++) WindowMemory.SaveWhenSteady(window);
        SDL_DestroyWindow(window);

        window = SDL_CreateWindow("", 640, 400, 0);
        WindowMemory.Restore(window);
        Assert.True(SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));
        SDL_DestroyWindow(window);
    }
}
