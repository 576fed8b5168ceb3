using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Content
{
    public static T? Get<T>(string name) => throw new NotImplementedException();
    public static T[] GetAll<T>(string folder) => throw new NotImplementedException();
    public static string? Text(string path) => throw new NotImplementedException();
    public static string[] Locate(params string[] labels) => throw new NotImplementedException();
    public static Job Start() => throw new NotImplementedException();
    public static Job<T> Load<T>(string address) => throw new NotImplementedException();
    public static Job<T[]> LoadAll<T>(params string[] labels) => throw new NotImplementedException();
    public static Job<Node> Make(string address, Node? parent = null) => throw new NotImplementedException();
    public static Job<long> Size(params string[] labels) => throw new NotImplementedException();
    public static Job Download(params string[] labels) => throw new NotImplementedException();
}
