using SkiaSharp;

namespace Engine;

/// <summary>Hands quads to the drawing library, which takes only arrays of exactly their number.</summary>
static class QuadList
{
    sealed record Size(SKPoint[] Points, SKPoint[] Places, SKColor[] Colors, ushort[] Corners);

    // One set of arrays for each power of two: what a list has less is filled with quads of no size.
    static readonly Size?[] sSizes = new Size?[14];

    internal static SKVertices Make(SKPoint[] points, SKPoint[] places, SKColor[] colors, int quads)
    {
        int power = quads == 1 ? 0 : System.Numerics.BitOperations.Log2((uint)quads - 1) + 1;
        var size = sSizes[power] ??= MakeSize(1 << power);
        int corners = quads * 4;
        Array.Copy(points, size.Points, corners);
        Array.Copy(places, size.Places, corners);
        Array.Copy(colors, size.Colors, corners);
        Array.Fill(size.Points, points[corners - 1], corners, size.Points.Length - corners);
        return SKVertices.CreateCopy(SKVertexMode.Triangles, size.Points, size.Places, size.Colors, size.Corners);
    }

    static Size MakeSize(int quads)
    {
        var corners = new ushort[quads * 6];
        for (int i = 0, at = 0; i < quads * 4; i += 4)
            foreach (int corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3]) corners[at++] = (ushort)(i + corner);
        return new(new SKPoint[quads * 4], new SKPoint[quads * 4], new SKColor[quads * 4], corners);
    }
}
