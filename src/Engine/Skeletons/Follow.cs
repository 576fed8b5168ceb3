using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Follow : Component
{
    public Skeleton? Of { get; set; }
    public string Point { get; set; } = "";
    public bool Drives { get; set; }
}
