using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class ToggleGroup : Component
{
    public bool AllowNone { get; set; }
    public Toggle? Chosen { get; private set; }
    public void AllOff(bool silently = false) => throw new NotImplementedException();
}
