using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public interface IListSource
{
    int GetNumberOfCells(ScrollList list);
    float GetCellViewSize(ScrollList list, int dataIndex);
    Cell GetCellView(ScrollList list, int dataIndex, int cellIndex);
}
