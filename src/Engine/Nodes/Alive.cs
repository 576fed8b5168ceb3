using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this Node? node) => throw new NotImplementedException();
    public static bool IsAlive([NotNullWhen(true)] this Component? component) => throw new NotImplementedException();
}
