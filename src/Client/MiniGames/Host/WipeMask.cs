namespace QZ_MiniTasks;

/// <summary>Remembers where a layer was wiped away, and how much of it.</summary>
public sealed class WipeMask
{
    /// <summary>Canvas units to one pixel of the mask: its edges are soft anyway.</summary>
    const int kCoarse = 4;
    const uint kDirty = 0xFFFFFFFF;

    readonly int mWidth, mHeight;
    int ClearedPixels;

    public WipeMask(Vector2 size)
    {
        (mWidth, mHeight) = ((int)size.X / kCoarse, (int)size.Y / kCoarse);
        Texture = new Texture(mWidth, mHeight);
        Reset();
    }

    public Texture Texture { get; }
    public float Share => ClearedPixels / (float)(mWidth * mHeight);

    public void Reset()
    {
        ClearedPixels = 0;
        Texture.Pixels.Fill(kDirty);
        Texture.Changed(0, 0, mWidth, mHeight);
    }

    /// <summary>Wipes along a line, counted from the lower left corner; false if all was clean there.</summary>
    public bool Scratch(Vector2 from, Vector2 to, float radius)
    {
        var before = ClearedPixels;
        (from, to, radius) = (from / kCoarse, to / kCoarse, radius / kCoarse);
        var low = Vector2.Min(from, to) - new Vector2(radius);
        var high = Vector2.Max(from, to) + new Vector2(radius);
        var (left, right) = (Math.Max(0, (int)low.X), Math.Min(mWidth - 1, (int)high.X));
        var (bottom, top) = (Math.Max(0, (int)low.Y), Math.Min(mHeight - 1, (int)high.Y));
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (DistanceTo(from, to, new(x + 0.5f, y + 0.5f)) <= radius) TryScratchPixel(x, y);
        if (ClearedPixels == before) return false;
        Texture.Changed(left, bottom, right - left + 1, top - bottom + 1);
        return true;
    }

    void TryScratchPixel(int xPos, int yPos)
    {
        ref var pixel = ref Texture.Pixels[xPos + yPos * mWidth];
        if (pixel == 0) return;
        pixel = 0;
        ClearedPixels++;
    }

    static float DistanceTo(Vector2 from, Vector2 to, Vector2 point)
    {
        var way = to - from;
        var share = way == default ? 0 : Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(point, from + way * share);
    }
}
