using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Material
{
    public Material(string shader) { }
    public void Set(string name, float value) => throw new NotImplementedException();
    public void Set(string name, Color value) => throw new NotImplementedException();
}
