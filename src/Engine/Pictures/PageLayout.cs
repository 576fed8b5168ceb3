using SkiaSharp;

namespace Engine;

/// <summary>Arranges many small images on a few large pages.</summary>
/// <param name="size">Greatest width and height of a page, in pixels.</param>
sealed class PageLayout(int size)
{
    // Pixels between images, since smaller copies of the page blend neighbouring pixels.
    const int kGap = 4;

    /// <summary>The next free position on a page. Images lie in rows, each as high as its tallest image.</summary>
    sealed class Page
    {
        internal int Y, X, RowHeight;

        /// <summary>Width of the part of the page that is used so far.</summary>
        internal int Width;
    }

    readonly List<Page> mPages = [];

    internal int Count => mPages.Count;

    /// <summary>Reserves space for an image. Add the tallest images first, so that the rows waste little space.</summary>
    internal (int Page, SKPointI Place) Add(int width, int height)
    {
        if (mPages.Count > 0 && TryAdd(mPages[^1], width, height) is { } place) return (mPages.Count - 1, place);
        mPages.Add(new() { X = kGap, Y = kGap });
        var first = TryAdd(mPages[^1], width, height) ?? throw new ArgumentException($"{width} x {height} is too large for a page");
        return (mPages.Count - 1, first);
    }

    /// <summary>Format of the bitmap for a page. The bitmap is only as large as the part of the page that is used.</summary>
    internal SKImageInfo BitmapFormatOf(int page) =>
        new(mPages[page].Width, Math.Min(size, mPages[page].Y + mPages[page].RowHeight), SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Reserves space in the current row or, if that is full, in a new one. Returns null if the page is full.</summary>
    SKPointI? TryAdd(Page page, int width, int height)
    {
        if (page.X + width + kGap > size)
        {
            page.Y += page.RowHeight;
            page.X = kGap;
            page.RowHeight = 0;
        }
        if (page.X + width + kGap > size || page.Y + height + kGap > size) return null;
        var place = new SKPointI(page.X, page.Y);
        page.X += width + kGap;
        page.Width = Math.Max(page.Width, page.X);
        page.RowHeight = Math.Max(page.RowHeight, height + kGap);
        return place;
    }
}
