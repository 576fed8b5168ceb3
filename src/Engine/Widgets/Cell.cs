using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Cell : Component
{
    public string Identifier { get; set; } = "";
    public int CellIndex { get; private set; }
    public int DataIndex { get; private set; }
    public bool InUse { get; private set; }
    public virtual void Refresh() => throw new NotImplementedException();
}
