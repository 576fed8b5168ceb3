using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public abstract class Graphic : Component
{
    public Color Color { get; set; }
    public float Alpha { get; set; }
    public bool Touchable { get; set; }
    public Material? Material { get; set; }
    public Masking Masking { get; set; }
    public string SortLayer { get; set; } = "";
    public int SortOrder { get; set; }
    public Box Bounds { get; private set; }
    public virtual void Draw(SKCanvas canvas) => throw new NotImplementedException();
}
