using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Mask : Component
{
    public bool ShowGraphic { get; set; }
    public Edges Padding { get; set; }
}
