using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class SkeletonData
{
    public string Name { get; private set; } = "";
    public string[] Clips { get; private set; } = [];
    public string[] Skins { get; private set; } = [];
    public float Height { get; private set; }
    public bool Has(string clip) => throw new NotImplementedException();
    public float LengthOf(string clip) => throw new NotImplementedException();
}
