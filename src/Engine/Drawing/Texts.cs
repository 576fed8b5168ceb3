using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Texts
{
    public static string? Find(string term) => throw new NotImplementedException();
    public static string Language { get; set; } = "";
    public static string[] Languages { get; private set; } = [];
    public static TextSource[] Sources { get; private set; } = [];
    public static Action? Changed { get; set; }
}
