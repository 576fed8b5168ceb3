using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>Passes quads directly to the native drawing library, since its C# wrapper would need new arrays of the exact length for each call.</summary>
static unsafe partial class QuadList
{
    internal const int kMaxQuads = 4096;
    const string kLibrary = "libSkiaSharp";

    static readonly ushort[] sIndices = MakeIndices();

    /// <summary>Lists the corners of two triangles for each quad. Quad 0 has the corners 0 to 3, quad 1 the corners 4 to 7, and so on.</summary>
    static ushort[] MakeIndices()
    {
        int[] cornersOfTriangles = [0, 1, 2, 0, 2, 3];
        var indices = new List<ushort>();
        for (int quad = 0; quad < kMaxQuads; quad++)
        {
            int firstCorner = quad * 4;
            foreach (int corner in cornersOfTriangles) indices.Add((ushort)(firstCorner + corner));
        }
        return [.. indices];
    }

    internal static void Draw(SKCanvas canvas, SKPoint[] points, SKPoint[] texturePoints, SKColor[] colors, int quads, SKBlendMode mode, SKPaint paint)
    {
        nint vertices;
        fixed (void* point = points, texturePoint = texturePoints, color = colors, corner = sIndices)
            vertices = MakeVertices((int)SKVertexMode.Triangles, quads * 4, point, texturePoint, color, quads * 6, corner);
        DrawVertices(canvas.Handle, vertices, (int)mode, paint.Handle);
        EndVertices(vertices);
    }

    [LibraryImport(kLibrary, EntryPoint = "sk_vertices_make_copy")]
    private static partial nint MakeVertices(int mode, int count, void* points, void* texturePoints, void* colors, int cornerCount, void* corners);

    [LibraryImport(kLibrary, EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, int mode, nint paint);

    [LibraryImport(kLibrary, EntryPoint = "sk_vertices_unref")]
    private static partial void EndVertices(nint vertices);
}
