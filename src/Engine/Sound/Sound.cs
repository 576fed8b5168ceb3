using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Sound
{
    public static Sound? Read(byte[] file) => throw new NotImplementedException();
    public string Name { get; private set; } = "";
    public float Length { get; private set; }
}
