using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Clock
{
    public static float Now { get; private set; }
    public static float Delta { get; private set; }
    public static float Speed { get; set; }
    public static double AppNow { get; private set; }
    public static DateTime Utc { get; private set; }
    public static int Rate { get; set; }
    public const float Step = 0.02f;
    public static Task Delay(float appSeconds, CancellationToken stop = default) => throw new NotImplementedException();
}
