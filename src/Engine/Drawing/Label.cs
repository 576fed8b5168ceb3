using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Label : Graphic
{
    public string Text { get; set; } = "";
    public string Term { get; set; } = "";
    public string Style { get; set; } = "";
    public Font? Font { get; set; }
    public float Size { get; set; }
    public float MinSize { get; set; }
    public bool Bold { get; set; }
    public bool Italic { get; set; }
    public bool Wrap { get; set; }
    public Align Align { get; set; }
    public float HeightFor(float width) => throw new NotImplementedException();
    public static string Escape(string text) => throw new NotImplementedException();
}
