using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Wait
{
    public static object Seconds(float game) => throw new NotImplementedException();
    public static object AppSeconds(float app) => throw new NotImplementedException();
    public static object Until(Func<bool> test) => throw new NotImplementedException();
    public static object FrameEnd { get; private set; } = null!;
}
