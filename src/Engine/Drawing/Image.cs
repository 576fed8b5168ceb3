using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Image : Graphic
{
    public Sprite? Sprite { get; set; }
    public ImageType Type { get; set; }
    public float Fill { get; set; }
    public FillFrom FillFrom { get; set; }
    public bool KeepAspect { get; set; }
    public Vector2 DrawSize { get; set; }
    public Texture? Cover { get; set; }
    public void NativeSize() => throw new NotImplementedException();
}
