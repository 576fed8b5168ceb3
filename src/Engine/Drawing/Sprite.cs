using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Sprite
{
    public Sprite(Texture texture) { }
    public string Name { get; private set; } = "";
    public Vector2 Size { get; private set; }
}
