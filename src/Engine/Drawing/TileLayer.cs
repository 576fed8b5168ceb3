using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class TileLayer : Graphic
{
    public void Set(int x, int y, Sprite? tile, float angle = 0, Color? color = null) => throw new NotImplementedException();
    public Sprite? At(int x, int y) => throw new NotImplementedException();
    public Box Cells { get; private set; }
    public Vector2 Place(int x, int y) => throw new NotImplementedException();
}
