using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Screen
{
    public static Vector2 Size { get; private set; }
    public static float Aspect { get; private set; }
    public static Box SafeArea { get; private set; }
    public static Action? Resized { get; set; }
}
