using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>What lies on each pixel while the picture is taken apart from front to back.</summary>
sealed class Cover(int width, int height)
{
    /// <summary>From here on, out of 255, what is behind can't be made out.</summary>
    const byte kHides = 128;

    readonly byte[] mOpacity = new byte[width * height];
    readonly short[] mBy = new short[width * height];

    /// <summary>Who hides that pixel, by his number; 0: nobody.</summary>
    internal int At(int x, int y) => mBy[y * width + x];

    /// <summary>The pixels behind which nothing can be made out.</summary>
    internal int Hidden { get; private set; }

    /// <summary>Lays the next part behind all others.</summary>
    /// <param name="number">From 1 on.</param>
    internal void Add(SKBitmap drawn, SKRectI box, int number)
    {
        var pixels = drawn.GetPixelSpan();
        for (int y = box.Top; y < box.Bottom; y++)
        {
            for (int x = box.Left; x < box.Right; x++)
            {
                int i = y * width + x;
                byte alpha = pixels[i * 4 + 3];
                if (alpha == 0 || mOpacity[i] == 255) continue;
                mOpacity[i] = (byte)(255 - (255 - mOpacity[i]) * (255 - alpha) / 255);
                if (mBy[i] != 0 || mOpacity[i] < kHides) continue;
                mBy[i] = (short)number;
                Hidden++;
            }
        }
    }
}
