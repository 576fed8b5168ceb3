using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Texture
{
    public Texture(int width, int height) { }
    public static Texture? Read(byte[] file) => throw new NotImplementedException();
    public byte[] ToPng() => throw new NotImplementedException();
    public int Width { get; private set; }
    public int Height { get; private set; }
    public Span<uint> Pixels => throw new NotImplementedException();
}
