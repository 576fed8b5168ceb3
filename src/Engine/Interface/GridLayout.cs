using System.Numerics;

namespace Engine;

/// <summary>Places children in rows and columns of equal cells.</summary>
public class GridLayout : Layout
{
    Vector2 mCellSize;
    int mColumns, mRows;
    bool mDownFirst;

    /// <summary>Size of the cells; 0,0 for that of the first child.</summary>
    public Vector2 CellSize { get => mCellSize; set { mCellSize = value; Changed(); } }

    /// <summary>Number of columns; 0 to derive it from <see cref="Rows"/> or the width.</summary>
    public int Columns { get => mColumns; set { mColumns = value; Changed(); } }

    /// <summary>Number of rows; ignored if there is a number of columns.</summary>
    public int Rows { get => mRows; set { mRows = value; Changed(); } }

    /// <summary>True to fill column by column instead of row by row.</summary>
    public bool DownFirst { get => mDownFirst; set { mDownFirst = value; Changed(); } }

    public override void Arrange(Rect[] children)
    {
        if (children.Length == 0) return;
        var inner = Inner;
        var cell = CellFor(children);
        var (columns, rows) = Shape(children.Length, cell);
        if (Fill) cell = (inner - Spacing * new Vector2(columns - 1, rows - 1)) / new Vector2(columns, rows);
        var pitch = cell + Spacing;
        var share = ShareOf(Align);
        // No spacing follows the last cell.
        var free = inner - new Vector2(columns, rows) * pitch + Spacing;
        for (var i = 0; i < children.Length; i++)
        {
            var column = mDownFirst ? i / rows : i % columns;
            var row = mDownFirst ? i % rows : i / columns;
            // A grid that is aligned to the right or to the bottom is also filled from there.
            if (share.X == 1) column = columns - 1 - column;
            if (share.Y == 1) row = rows - 1 - row;
            children[i].SetSizeInLayout(cell);
            Put(children[i], free * share + new Vector2(column, row) * pitch);
        }
    }

    internal override Vector2 Measure(Rect[] children)
    {
        if (children.Length == 0) return Around;
        var cell = CellFor(children);
        var (columns, rows) = Shape(children.Length, cell);
        return Around + new Vector2(columns, rows) * (cell + Spacing) - Spacing;
    }

    Vector2 CellFor(Rect[] children) => mCellSize == default ? children[0].WantedSize : mCellSize;

    (int Columns, int Rows) Shape(int count, Vector2 cell)
    {
        // (a + b - 1) / b is a / b, rounded up.
        if (mColumns > 0) return (mColumns, (count + mColumns - 1) / mColumns);
        if (mRows > 0) return ((count + mRows - 1) / mRows, mRows);
        // No spacing follows the last cell. The 0.01 makes up for rounding errors.
        var fit = (Inner.X + Spacing.X + 0.01f) / Math.Max(1, cell.X + Spacing.X);
        var columns = Math.Clamp((int)fit, 1, count);
        return (columns, (count + columns - 1) / columns);
    }
}
