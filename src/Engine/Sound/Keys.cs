/*
 * Offers three static queries that take a string and share no state; each call throws
 * NotImplementedException, so callers never receive a value.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Keys
{
    public static bool IsDown(string key) => throw new NotImplementedException();
    public static bool WentDown(string key) => throw new NotImplementedException();
    public static float Axis(string name) => throw new NotImplementedException();
}
