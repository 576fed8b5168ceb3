using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Slot
{
    public string Name { get; private set; } = "";
    public string Part { get; set; } = "";
    public Color Tint { get; set; }
}
