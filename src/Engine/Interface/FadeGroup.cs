using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class FadeGroup : Component
{
    public float Alpha { get; set; }
    public bool Interactable { get; set; }
    public bool Touchable { get; set; }
}
