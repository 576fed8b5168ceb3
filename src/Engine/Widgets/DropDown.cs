using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class DropDown : Panel
{
    public List<string> Options { get; set; } = [];
    public int Index { get; set; }
    public Action<int>? Changed { get; set; }
}
