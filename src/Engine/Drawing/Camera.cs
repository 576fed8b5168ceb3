using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Camera : Component
{
    public static Camera? Main { get; private set; }
    public float Size { get; set; }
    public Layers Sees { get; set; }
    public Color Background { get; set; }
    public Texture? Target { get; set; }
    public Box View { get; private set; }
    public Vector2 ToScreen(Vector2 world) => throw new NotImplementedException();
    public Vector2 ToWorld(Vector2 screen) => throw new NotImplementedException();
    public Vector2 ToView(Vector2 world) => throw new NotImplementedException();
}
