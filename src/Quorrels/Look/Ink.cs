using SkiaSharp;

namespace Quorrels;

/// <summary>The pixels of one thing that was drawn alone, and how many of them others hide.</summary>
/// <param name="letter">The height of its letters; 0: it has none.</param>
sealed class Ink(SKBitmap drawn, SKRectI area, float letter)
{
    const byte kInk = 128;

    /// <summary>Pixels.</summary>
    const float kSmallest = 4;

    /// <summary>A letter is about so wide for its height, and can't be read once so much of it is gone.</summary>
    const float kWide = 0.6f, kLetterHidden = 0.5f;

    /// <summary>So much of all letters may be hidden.</summary>
    const float kMostHidden = 0.15f;

    readonly Dictionary<(int, int), (int All, int Hidden)> mLetters = [];
    readonly Dictionary<int, int> mBy = [];
    int mAll, mHidden;

    internal SKRectI Box { get; private set; }
    internal float Hidden => mAll == 0 ? 0 : (float)mHidden / mAll;

    /// <summary>Who hides most of it.</summary>
    internal int By => mBy.MaxBy(entry => entry.Value).Key;

    internal bool IsSpoilt => Hidden > kMostHidden || IsAnyLetterGone;

    /// <summary>A corner of a letter alone tells nothing.</summary>
    bool IsAnyLetterGone
    {
        get
        {
            if (mHidden == 0) return false;
            float usual = (float)mAll / mLetters.Count;
            return mLetters.Values.Any(one => one.All > usual / 2 && one.Hidden > one.All * kLetterHidden);
        }
    }

    /// <param name="counts">Whether it matters that somebody hides it.</param>
    internal void Read(Cover cover, Func<int, bool> counts)
    {
        var pixels = drawn.GetPixelSpan();
        float step = Math.Max(kSmallest, letter * kWide), line = Math.Max(kSmallest, letter);
        var (left, top, right, bottom) = (int.MaxValue, int.MaxValue, 0, 0);
        var known = new Dictionary<int, bool> { [0] = false };
        for (int y = area.Top; y < area.Bottom; y++)
        {
            for (int x = area.Left; x < area.Right; x++)
            {
                if (pixels[(y * drawn.Width + x) * 4 + 3] < kInk) continue;
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
                int by = cover.At(x, y);
                if (!known.TryGetValue(by, out bool isHidden)) known[by] = isHidden = counts(by);
                Count(((int)((x - area.Left) / step), (int)((y - area.Top) / line)), isHidden ? by : 0);
            }
        }
        if (mAll > 0) Box = new(left, top, right, bottom);
    }

    void Count((int, int) cell, int by)
    {
        var letter = mLetters.GetValueOrDefault(cell);
        mAll++;
        if (by != 0)
        {
            mHidden++;
            mBy[by] = mBy.GetValueOrDefault(by) + 1;
        }
        mLetters[cell] = (letter.All + 1, letter.Hidden + (by == 0 ? 0 : 1));
    }
}
