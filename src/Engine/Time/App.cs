using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class App
{
    public static void Start(AppOptions options) => throw new NotImplementedException();
    public static void Run() => throw new NotImplementedException();
    public static void Advance(float seconds) => throw new NotImplementedException();
    public static void Quit() => throw new NotImplementedException();
    public static void Post(Action call) => throw new NotImplementedException();
    public static void Forget(this Task task) => throw new NotImplementedException();
    public static Random Random { get; private set; } = null!;
    public static Action<bool>? Paused { get; set; }
    public static Action<bool>? Focused { get; set; }
    public static Action? Quitting { get; set; }
    public static Action<string>? Linked { get; set; }
}
