using SkiaSharp;

namespace Engine;

/// <summary>Crops, encodes and decodes bitmaps.</summary>
static class Bitmaps
{
    /// <summary>The part of a bitmap that isn't empty, with a margin of one pixel for smooth edges.</summary>
    internal static unsafe SKRectI UsedPart(SKBitmap bitmap)
    {
        int width = bitmap.Width;
        int height = bitmap.Height;
        var pixels = new ReadOnlySpan<uint>((void*)bitmap.GetPixels(), width * height);
        int top = 0, bottom = height, left = width, right = 0;
        while (top < height && !pixels.Slice(top * width, width).ContainsAnyExcept(0u)) top++;
        bool isEmpty = top == height;
        if (isEmpty) return new(0, 0, 1, 1); // A bitmap needs at least one pixel.
        while (!pixels.Slice((bottom - 1) * width, width).ContainsAnyExcept(0u)) bottom--;
        for (int y = top; y < bottom; y++)
        {
            var row = pixels.Slice(y * width, width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1);
        }
        return new(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(width, right + 1), Math.Min(height, bottom + 1));
    }

    internal static SKBitmap Cut(SKBitmap bitmap, SKRectI part)
    {
        var result = new SKBitmap(new SKImageInfo(part.Width, part.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        result.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(result);
        canvas.DrawBitmap(bitmap, -part.Left, -part.Top, new SKSamplingOptions(SKFilterMode.Nearest));
        return result;
    }

    /// <summary>Effort for making lossless files smaller, from 0 to 100. More would take longer.</summary>
    const float kEffort = 20;

    /// <summary>Encodes a bitmap as a lossless WebP file.</summary>
    internal static byte[] Encode(SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        using var file = pixels.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, kEffort));
        return file!.ToArray();
    }

    /// <summary>Decodes a file; null if it is damaged.</summary>
    internal static SKBitmap? Decode(ReadOnlySpan<byte> file)
    {
        var info = SKBitmap.DecodeBounds(file);
        return info.IsEmpty ? null : SKBitmap.Decode(file, new SKImageInfo(info.Width, info.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    /// <summary>Decodes a file at a scale of up to 1, without holding the full size in memory; null if it is damaged.</summary>
    internal static Texture.Page? Decode(SKData file, float fineness)
    {
        using var codec = SKCodec.Create(file);
        if (codec is null) return null;
        var whole = codec.Info;
        var size = codec.GetScaledDimensions(fineness);
        // Opaque images can be drawn without blending.
        var alpha = whole.AlphaType == SKAlphaType.Opaque ? SKAlphaType.Opaque : SKAlphaType.Premul;
        using var bitmap = new SKBitmap();
        if (!bitmap.TryAllocPixels(new(size.Width, size.Height, whole.ColorType, alpha))) return null;
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) != SKCodecResult.Success) return null;
        // SKImage copies a bitmap that may still change. It shares the pixels of an immutable one, and keeps them when the bitmap is disposed.
        bitmap.SetImmutable();
        return new(SKImage.FromBitmap(bitmap), whole.Width, whole.Height);
    }
}
