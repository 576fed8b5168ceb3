using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Template
{
    public Template(Node pattern) { }
    public string Name { get; private set; } = "";
    public Node Make(Node? parent = null) => throw new NotImplementedException();
}
