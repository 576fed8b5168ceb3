namespace QZ_MiniTasks;

/// <summary>Records where a layer has been wiped away, and how much of it.</summary>
public sealed class WipeMask
{
    /// <summary>Units of the layer's sprite per pixel of the mask. The mask can be coarse, since its edges are soft anyway.</summary>
    const int kUnitsPerPixel = 4;
    const uint kCoveredPixel = 0xFFFFFFFF, kWipedPixel = 0;

    readonly int mWidth, mHeight;
    int ClearedPixels;

    public WipeMask(Vector2 size)
    {
        mWidth = (int)size.X / kUnitsPerPixel;
        mHeight = (int)size.Y / kUnitsPerPixel;
        Texture = new Texture(mWidth, mHeight);
        Reset();
    }

    public Texture Texture { get; }
    /// <summary>Part of the layer that has been wiped away, from 0 to 1.</summary>
    public float Share => ClearedPixels / (float)(mWidth * mHeight);

    public void Reset()
    {
        ClearedPixels = 0;
        Texture.Pixels.Fill(kCoveredPixel);
        Texture.Changed(0, 0, mWidth, mHeight);
    }

    /// <summary>
    /// Wipes along a line between two positions, in units of the layer's sprite from its lower left corner. Returns whether that removed anything.
    /// </summary>
    public bool Scratch(Vector2 from, Vector2 to, float radius)
    {
        var clearedBefore = ClearedPixels;
        // From here on, everything is measured in pixels of the mask.
        Vector2 start = from / kUnitsPerPixel, end = to / kUnitsPerPixel;
        float reach = radius / kUnitsPerPixel;
        var low = Vector2.Min(start, end) - new Vector2(reach);
        var high = Vector2.Max(start, end) + new Vector2(reach);
        int left = Math.Max(0, (int)low.X);
        int right = Math.Min(mWidth - 1, (int)high.X);
        int bottom = Math.Max(0, (int)low.Y);
        int top = Math.Min(mHeight - 1, (int)high.Y);
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (DistanceToLine(start, end, new(x + 0.5f, y + 0.5f)) <= reach) TryScratchPixel(x, y);
        if (ClearedPixels == clearedBefore) return false;
        Texture.Changed(left, bottom, right - left + 1, top - bottom + 1);
        return true;
    }

    void TryScratchPixel(int xPos, int yPos)
    {
        ref var pixel = ref Texture.Pixels[xPos + yPos * mWidth];
        if (pixel == kWipedPixel) return;
        pixel = kWipedPixel;
        ClearedPixels++;
    }

    static float DistanceToLine(Vector2 from, Vector2 to, Vector2 point)
    {
        var line = to - from;
        var share = line == default ? 0 : Math.Clamp(Vector2.Dot(point - from, line) / line.LengthSquared(), 0, 1);
        return Vector2.Distance(point, from + line * share);
    }
}
