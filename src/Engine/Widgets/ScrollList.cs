using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class ScrollList : ScrollView
{
    public IListSource? Source { get; set; }
    public Edges Padding { get; set; }
    public float Spacing { get; set; }
    public float Factor { get; set; }
    public float Offset { get; set; }
    public void Reload(float? factor = null) => throw new NotImplementedException();
    public void RefreshCells() => throw new NotImplementedException();
    public void Clear() => throw new NotImplementedException();
    public Cell GetCell(Template pattern) => throw new NotImplementedException();
    public Cell? CellAt(int dataIndex) => throw new NotImplementedException();
    public int First { get; private set; }
    public int Last { get; private set; }
    public float ViewSize { get; private set; }
    public float ContentSize { get; private set; }
    public Action<bool>? Scrolling { get; set; }
    public void JumpTo(int dataIndex, float viewShare = 0, float cellShare = 0, bool spacing = true, float time = 0, Ease ease = Ease.InOutSine, Action? done = null) => throw new NotImplementedException();
}
