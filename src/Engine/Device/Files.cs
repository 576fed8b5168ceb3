using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Files
{
    public static string Data { get; private set; } = "";
    public static string Cache { get; private set; } = "";
    public static ulong Free { get; private set; }
}
