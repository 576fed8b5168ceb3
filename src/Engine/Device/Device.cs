using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Device
{
    public static string Id { get; private set; } = "";
    public static string Model { get; private set; } = "";
    public static string System { get; private set; } = "";
    public static string Language { get; private set; } = "";
    public static string Version { get; private set; } = "";
    public static int Build { get; private set; }
    public static int Memory { get; private set; }
    public static int GraphicsMemory { get; private set; }
    public static Network Network { get; set; }
    public static string Clipboard { get; set; } = "";
    public static Task<string> Ask(string title, string text, params string[] buttons) => throw new NotImplementedException();
}
