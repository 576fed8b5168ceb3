using SkiaSharp;

namespace Quorrels;

/// <summary>Counts the pixels of an element that was drawn alone, and how many of them other elements hide.</summary>
/// <param name="letterHeight">Height of the element's letters in pixels; 0 if it has none.</param>
sealed class VisiblePixels(SKBitmap drawn, SKRectI area, float letterHeight)
{
    /// <summary>Opacity, out of 255, from which a pixel counts.</summary>
    const byte kMinOpacity = 128;

    /// <summary>Smallest width and height of the cells into which the area is divided, in pixels.</summary>
    const float kMinCellSize = 4;

    /// <summary>Width of a letter in relation to its height.</summary>
    const float kLetterWidth = 0.6f;

    /// <summary>Share of a letter that may be hidden before it can't be read.</summary>
    const float kMaxLetterHidden = 0.5f;

    /// <summary>Share of all letters together that may be hidden.</summary>
    const float kMaxHidden = 0.15f;

    /// <summary>Number of pixels in each cell. A cell is about as large as a letter.</summary>
    readonly Dictionary<(int, int), (int All, int Hidden)> mCells = [];
    readonly Dictionary<int, int> mHiddenBy = [];
    int mAll, mHidden;

    internal SKRectI Box { get; private set; }
    internal float Hidden => mAll == 0 ? 0 : (float)mHidden / mAll;

    /// <summary>Number of the part that hides more of the element than any other.</summary>
    internal int By => mHiddenBy.MaxBy(entry => entry.Value).Key;

    internal bool IsSpoilt => Hidden > kMaxHidden || IsAnyLetterGone;

    /// <summary>True if a letter can't be read. Cells that contain only a corner of one don't count.</summary>
    bool IsAnyLetterGone
    {
        get
        {
            if (mHidden == 0) return false;
            float average = (float)mAll / mCells.Count;
            return mCells.Values.Any(cell => cell.All > average / 2 && cell.Hidden > cell.All * kMaxLetterHidden);
        }
    }

    /// <param name="isRelevant">Whether it matters that the part with this number hides something.</param>
    internal void Read(Cover cover, Func<int, bool> isRelevant)
    {
        var pixels = drawn.GetPixelSpan();
        float cellWidth = Math.Max(kMinCellSize, letterHeight * kLetterWidth);
        float cellHeight = Math.Max(kMinCellSize, letterHeight);
        int left = int.MaxValue;
        int top = int.MaxValue;
        int right = 0;
        int bottom = 0;
        // What `isRelevant` has returned for each part. Number 0 means that nothing hides the pixel.
        var known = new Dictionary<int, bool> { [0] = false };
        for (int y = area.Top; y < area.Bottom; y++)
        {
            for (int x = area.Left; x < area.Right; x++)
            {
                int i = y * drawn.Width + x;
                byte alpha = pixels[i * 4 + 3]; // after red, green and blue
                if (alpha < kMinOpacity) continue;
                left = Math.Min(left, x);
                top = Math.Min(top, y);
                right = Math.Max(right, x + 1);
                bottom = Math.Max(bottom, y + 1);
                int part = cover.At(x, y);
                int column = (int)((x - area.Left) / cellWidth);
                int row = (int)((y - area.Top) / cellHeight);
                Count((column, row), by: Matters(part) ? part : 0);
            }
        }
        if (mAll > 0) Box = new(left, top, right, bottom);

        bool Matters(int part)
        {
            if (!known.TryGetValue(part, out bool matters))
            {
                matters = isRelevant(part);
                known[part] = matters;
            }
            return matters;
        }
    }

    /// <param name="by">Number of the part that hides the pixel; 0 if none does.</param>
    void Count((int, int) cell, int by)
    {
        var (all, hidden) = mCells.GetValueOrDefault(cell);
        all++;
        mAll++;
        if (by != 0)
        {
            hidden++;
            mHidden++;
            mHiddenBy[by] = mHiddenBy.GetValueOrDefault(by) + 1;
        }
        mCells[cell] = (all, hidden);
    }
}
