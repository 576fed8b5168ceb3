using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class GridLayout : Layout
{
    public Vector2 CellSize { get; set; }
    public int Columns { get; set; }
    public int Rows { get; set; }
    public bool DownFirst { get; set; }
}
