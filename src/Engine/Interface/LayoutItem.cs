using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class LayoutItem : Component
{
    public Vector2 MinSize { get; set; }
    public bool Ignore { get; set; }
    public bool FitWidth { get; set; }
    public bool FitHeight { get; set; }
}
