using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>Draws the window with OpenGL.</summary>
sealed unsafe class OpenGlCanvas : WindowCanvas
{
    const int kStencilBits = 8;

    /// <summary>Bytes on the graphics card for images that stay there between frames. This is more than a screen and a match need together.</summary>
    const long kMaxMemory = 256L << 20;

    /// <summary>Free bytes on the disk that the driver needs for its shader cache.</summary>
    const long kShaderCacheSpace = 16L << 20;

    readonly SDL_GLContextState* mGl;
    readonly GRContext mContext;

    OpenGlCanvas(SDL_Window* window, SDL_GLContextState* gl, GRContext context) : base(window)
    {
        mGl = gl;
        mContext = context;
        mContext.SetResourceCacheLimit(kMaxMemory);
        Renderer.Context = context;
    }

    /// <summary>Opens a window with OpenGL; null if that is missing or too old.</summary>
    internal static WindowCanvas? TryOpen(string title, int width, int height)
    {
        CheckShaderCacheSpace();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, kStencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        var window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | kFlags);
        if (window == null) return null;
        // OpenGL 3.3 is tried first: with older versions, open-source drivers add unused variables to each shader.
        var canvas = TryOpen(window, major: 3, minor: 3, SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE)
            ?? TryOpen(window, major: 2, minor: 0, profile: 0); // version 2.0 has no profiles
        if (canvas == null) SDL_DestroyWindow(window);
        return canvas;
    }

    static OpenGlCanvas? TryOpen(SDL_Window* window, int major, int minor, SDL_GLProfile profile)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, major);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, minor);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)profile);
        var gl = SDL_GL_CreateContext(window);
        if (gl == null) return null;
        if (Connect() is { } context)
        {
            SDL_GL_SetSwapInterval(1); // vertical sync
            return new OpenGlCanvas(window, gl, context);
        }
        SDL_GL_DestroyContext(gl);
        return null;
    }

    internal override void Resize(int width, int height)
    {
        Surface?.Dispose();
        var framebuffer = new GRGlFramebufferInfo(fboId: 0, SKColorType.Rgba8888.ToGlSizedFormat()); // 0 is the framebuffer of the window
        using var target = new GRBackendRenderTarget(width, height, sampleCount: 0, kStencilBits, framebuffer);
        Surface = SKSurface.Create(mContext, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    internal override void Present()
    {
        mContext.Flush();
        SDL_GL_SwapWindow(Window);
    }

    public override void Dispose()
    {
        Surface?.Dispose();
        Renderer.Context = null;
        mContext.Dispose();
        SDL_GL_DestroyContext(mGl);
    }

    /// <summary>
    /// Switches the shader cache of the driver off if the disk is almost full. Open-source drivers map it into memory, and the first write to it would then
    /// kill the process.
    /// </summary>
    static void CheckShaderCacheSpace()
    {
        if (!OperatingSystem.IsLinux() || !Directory.Exists(Files.MachineCache)) return;
        long freeSpace = new DriveInfo(Files.MachineCache).AvailableFreeSpace;
        if (freeSpace < kShaderCacheSpace) _ = SDL_setenv_unsafe("MESA_SHADER_CACHE_DISABLE", "true", overwrite: 1);
    }

    // The overload of GRGlInterface.Create that takes a function for addresses crashes on Linux.
    static GRContext? Connect()
    {
        using var gl = GRGlInterface.Create();
        return gl == null ? null : GRContext.CreateGl(gl);
    }
}
