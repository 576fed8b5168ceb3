using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public abstract class Layout : Component
{
    public Edges Padding { get; set; }
    public Vector2 Spacing { get; set; }
    public Align Align { get; set; }
    public bool Reverse { get; set; }
    public bool Fill { get; set; }
    public virtual void Arrange(Rect[] children) => throw new NotImplementedException();
}
