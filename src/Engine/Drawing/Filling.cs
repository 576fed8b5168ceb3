using SkiaSharp;

namespace Engine;

/// <summary>Where a page holds anything: large pictures are often half empty, and to draw nothing takes as long as to draw something.</summary>
sealed class Filling
{
    /// <summary>Pixels; a picture shown smaller mixes those that lie side by side, hence the rim.</summary>
    const int kCell = 64, kRim = 4;

    const int kWorthwhile = 192 * 192;

    /// <summary>What is fuller than this is drawn as one.</summary>
    const float kFull = 0.85f;

    readonly bool[,] mCells;
    readonly float mCell; // its side on the whole page
    readonly Dictionary<SKRect, SKRect[]?> mParts = [];

    Filling(bool[,] cells, float cell) => (mCells, mCell) = (cells, cell);

    /// <summary>Null if it is too small for that, or not in memory.</summary>
    /// <param name="fineness">Pixels of the image to one of the whole page.</param>
    internal static Filling? Of(SKImage page, float fineness = 1)
    {
        if (page.Width * page.Height < kWorthwhile) return null;
        using var pixels = page.PeekPixels();
        if (pixels is not { BytesPerPixel: sizeof(uint) }) return null;
        var cells = new bool[(page.Height - 1) / kCell + 1, (page.Width - 1) / kCell + 1];
        for (int y = 0; y < cells.GetLength(0); y++)
            for (int x = 0; x < cells.GetLength(1); x++)
                cells[y, x] = HoldsAnything(pixels, new(x * kCell - kRim, y * kCell - kRim, (x + 1) * kCell + kRim, (y + 1) * kCell + kRim));
        return new(cells, kCell / fineness);
    }

    /// <summary>The parts of an area that must be drawn, with common corners so that no gap opens between them; null: all of it.</summary>
    internal SKRect[]? PartsOf(in SKRect area)
    {
        if (area.Width * area.Height < kWorthwhile) return null;
        if (!mParts.TryGetValue(area, out var parts)) mParts[area] = parts = Find(area);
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
        var (columns, rows) = (CellsOf(area.Left, area.Right, mCells.GetLength(1)), CellsOf(area.Top, area.Bottom, mCells.GetLength(0)));
        var lefts = Firsts(columns, (a, b) => rows.All(y => mCells[y, a] == mCells[y, b]));
        var tops = Firsts(rows, (a, b) => columns.All(x => mCells[a, x] == mCells[b, x]));
        var parts = new List<SKRect>();
        float filled = 0;
        for (int j = 0; j < tops.Length; j++)
            for (int i = 0; i < lefts.Length; i++)
            {
                if (!mCells[tops[j], lefts[i]]) continue;
                var (right, bottom) = (i + 1 < lefts.Length ? lefts[i + 1] * mCell : area.Right, j + 1 < tops.Length ? tops[j + 1] * mCell : area.Bottom);
                parts.Add(new(Math.Max(area.Left, lefts[i] * mCell), Math.Max(area.Top, tops[j] * mCell), right, bottom));
                filled += parts[^1].Width * parts[^1].Height;
            }
        return filled > kFull * area.Width * area.Height ? null : [.. parts];
    }

    int[] CellsOf(float from, float to, int count)
    {
        int first = (int)(from / mCell);
        return [.. Enumerable.Range(first, Math.Min((int)MathF.Ceiling(to / mCell), count) - first)];
    }

    /// <summary>Those that differ from the one before.</summary>
    static int[] Firsts(int[] cells, Func<int, int, bool> areAlike) => [.. cells.Where((cell, i) => i == 0 || !areAlike(cells[i - 1], cell))];
}
