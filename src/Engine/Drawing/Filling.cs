using SkiaSharp;

namespace Engine;

/// <summary>Knows which parts of a page are not empty. Large images are often half empty, and transparent pixels take as long to draw as others.</summary>
sealed class Filling
{
    /// <summary>
    /// Width of the square cells that are searched for content, and of the margin that is searched around each, in pixels. The margin is needed because smaller
    /// copies of an image blend neighbouring pixels.
    /// </summary>
    const int kCellSize = 64, kMargin = 4;

    /// <summary>Smallest number of pixels for which it is worth looking for empty parts.</summary>
    const int kMinArea = 192 * 192;

    /// <summary>Areas that are filled to more than this share are drawn in one piece.</summary>
    const float kMaxFilledShare = 0.85f;

    readonly bool[,] mCells; // by row and column; true if the cell isn't empty
    readonly float mCellSize; // in pixels of the full-size page
    readonly Dictionary<SKRect, SKRect[]?> mParts = [];

    Filling(bool[,] cells, float cellSize)
    {
        mCells = cells;
        mCellSize = cellSize;
    }

    /// <summary>Finds out which parts of a page's image are empty. Returns null for a small image, or if its pixels can't be read directly.</summary>
    /// <param name="fineness">Scale of the image, compared with the full-size page.</param>
    internal static Filling? Of(SKImage page, float fineness = 1)
    {
        if (page.Width * page.Height < kMinArea) return null;
        using var pixels = page.PeekPixels();
        if (pixels is not { BytesPerPixel: sizeof(uint) }) return null;
        var cells = new bool[(page.Height - 1) / kCellSize + 1, (page.Width - 1) / kCellSize + 1];
        for (int y = 0; y < cells.GetLength(0); y++)
            for (int x = 0; x < cells.GetLength(1); x++)
            {
                var cell = SKRectI.Create(x * kCellSize, y * kCellSize, kCellSize, kCellSize);
                cell.Inflate(kMargin, kMargin);
                cells[y, x] = HoldsAnything(pixels, cell);
            }
        return new(cells, kCellSize / fineness);
    }

    /// <summary>The parts of an area that aren't empty; null if all of it should be drawn. Neighbours share their corners, so that no gaps appear.</summary>
    internal SKRect[]? PartsOf(in SKRect area)
    {
        if (area.Width * area.Height < kMinArea) return null;
        if (!mParts.TryGetValue(area, out var parts))
        {
            parts = Find(area);
            mParts[area] = parts;
        }
        return parts;
    }

    static unsafe bool HoldsAnything(SKPixmap pixels, SKRectI cell)
    {
        cell.Intersect(new(0, 0, pixels.Width, pixels.Height));
        for (int y = cell.Top; y < cell.Bottom; y++)
            if (new ReadOnlySpan<uint>((void*)pixels.GetPixels(cell.Left, y), cell.Width).ContainsAnyExcept(0u)) return true;
        return false;
    }

    SKRect[]? Find(SKRect area)
    {
        var columns = CellsOf(area.Left, area.Right, mCells.GetLength(1));
        var rows = CellsOf(area.Top, area.Bottom, mCells.GetLength(0));
        // Equal neighbouring columns are drawn as one, and so are rows.
        var columnStarts = RunStarts(columns, AreColumnsAlike);
        var rowStarts = RunStarts(rows, AreRowsAlike);
        var parts = new List<SKRect>();
        float filled = 0;
        for (int j = 0; j < rowStarts.Length; j++)
            for (int i = 0; i < columnStarts.Length; i++)
            {
                if (!mCells[rowStarts[j], columnStarts[i]]) continue;
                float left = Math.Max(area.Left, columnStarts[i] * mCellSize);
                float top = Math.Max(area.Top, rowStarts[j] * mCellSize);
                float right = i + 1 < columnStarts.Length ? columnStarts[i + 1] * mCellSize : area.Right;
                float bottom = j + 1 < rowStarts.Length ? rowStarts[j + 1] * mCellSize : area.Bottom;
                var part = new SKRect(left, top, right, bottom);
                parts.Add(part);
                filled += part.Width * part.Height;
            }
        return filled > kMaxFilledShare * area.Width * area.Height ? null : [.. parts];

        bool AreColumnsAlike(int a, int b) => rows.All(y => mCells[y, a] == mCells[y, b]);
        bool AreRowsAlike(int a, int b) => columns.All(x => mCells[a, x] == mCells[b, x]);
    }

    int[] CellsOf(float from, float to, int count)
    {
        int first = (int)(from / mCellSize);
        int end = Math.Min((int)MathF.Ceiling(to / mCellSize), count);
        return [.. Enumerable.Range(first, end - first)];
    }

    /// <summary>The first of each run of equal rows or columns.</summary>
    static int[] RunStarts(int[] cells, Func<int, int, bool> areAlike) => [.. cells.Where((cell, i) => i == 0 || !areAlike(cells[i - 1], cell))];
}
