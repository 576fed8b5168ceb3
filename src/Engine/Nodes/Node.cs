using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Node
{
    public Node(string name, Node? parent = null) { }
    public string Name { get; set; } = "";
    public string Tag { get; set; } = "";
    public string Layer { get; set; } = "";
    public bool Active { get; set; }
    public bool Lasts { get; set; }
    public bool IsActive { get; private set; }
    public Node? Parent { get; private set; }
    public Node[] Children { get; private set; } = [];
    public Node[] Below { get; private set; } = [];
    public int Index { get; set; }
    public void SetParent(Node? parent, bool stay = false) => throw new NotImplementedException();
    public Vector2 Position { get; set; }
    public Vector2 Scale { get; set; }
    public float Z { get; set; }
    public float Angle { get; set; }
    public Vector2 WorldPosition { get; set; }
    public float WorldAngle { get; set; }
    public Vector2 WorldScale { get; private set; }
    public Vector2 ToWorld(Vector2 point) => throw new NotImplementedException();
    public Vector2 ToLocal(Vector2 point) => throw new NotImplementedException();
    public Rect? Rect { get; private set; }
    public T Add<T>() where T : Component, new() => throw new NotImplementedException();
    public T? Get<T>() => throw new NotImplementedException();
    public T? GetAbove<T>() => throw new NotImplementedException();
    public T? GetBelow<T>(bool inactive = false) => throw new NotImplementedException();
    public T[] GetAllBelow<T>(bool inactive = false) => throw new NotImplementedException();
    public Node? Find(string path) => throw new NotImplementedException();
    public Node Copy(Node? parent = null) => throw new NotImplementedException();
    public void Destroy(float after = 0) => throw new NotImplementedException();
}
