using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Records for each pixel which part of the screen hides everything behind it. The parts are added from front to back.</summary>
sealed class Cover(int width, int height)
{
    /// <summary>Opacity, out of 255, from which nothing behind can be recognised.</summary>
    const byte kHidingOpacity = 128;

    readonly byte[] mOpacity = new byte[width * height];
    readonly short[] mHiddenBy = new short[width * height];

    /// <summary>Number of the part that hides the pixel; 0 if none does.</summary>
    internal int At(int x, int y) => mHiddenBy[y * width + x];

    /// <summary>Number of pixels behind which nothing can be recognised.</summary>
    internal int Hidden { get; private set; }

    /// <summary>Adds the next part, which lies behind all previous ones.</summary>
    /// <param name="number">Number of the part, from 1 on.</param>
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
                int transparency = (255 - mOpacity[i]) * (255 - alpha) / 255;
                mOpacity[i] = (byte)(255 - transparency);
                if (mHiddenBy[i] != 0 || mOpacity[i] < kHidingOpacity) continue;
                mHiddenBy[i] = (short)number;
                Hidden++;
            }
        }
    }
}
