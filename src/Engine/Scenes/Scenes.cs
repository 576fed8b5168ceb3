using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Scenes
{
    public static string Active { get; private set; } = "";
    public static Action<string>? Loaded { get; set; }
    public static Job Load(string name) => throw new NotImplementedException();
    public static T? Find<T>(bool inactive = false) => throw new NotImplementedException();
    public static T[] FindAll<T>(bool inactive = false) => throw new NotImplementedException();
    public static Node? FindNode(string name) => throw new NotImplementedException();
    public static Node? FindTag(string tag) => throw new NotImplementedException();
}
