using System.Numerics;
using Engine;
using SkiaSharp;

namespace Arena;

/// <summary>
/// Darkens what a player can't see, in three steps, each a little farther out. It draws triangles. A clip path would be slower: the processor would
/// have to draw it in each frame and send it to the graphics card.
/// </summary>
sealed class BeyondSight
{
    /// <summary>Units of the canvas in a unit of the world.</summary>
    const int kUnit = 100;
    const int kSteps = 3;
    /// <summary>Rows of points: two for the soft edge of each step, and one outside of the view.</summary>
    const int kRows = 2 * kSteps + 1;

    /// <summary>Distance of the outermost points, relative to the farthest corner of the view. Lines between them must pass outside of the view.</summary>
    const float kOuterDistance = 3;

    /// <summary>
    /// Greatest distance by which the soft edge of a step reaches to either side of its line. It is less than half the distance between two lines, so that the
    /// edges never overlap.
    /// </summary>
    const float kWidestEdge = 0.19f * kUnit;

    static readonly float[] sStepDistances = [0, 0.4f, 0.85f];

    readonly SKPaint mPaint = new() { Color = SKColors.White };
    Vector2[] mLine = [];
    SKPoint[] mPoints = [];
    SKColor[] mColors = [];
    ushort[] mCorners = [];

    /// <param name="view">The view of the camera, in coordinates of the canvas.</param>
    /// <param name="place">Position of the canvas's origin in the world.</param>
    internal void Draw(SKCanvas canvas, SKRect view, Sight sight, Vector2 place, Color tint, float darkness)
    {
        int count = sight.Points.Length;
        if (mLine.Length != count) Resize(count);
        var matrix = canvas.TotalMatrix;
        float determinant = matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY;
        float pixelsPerUnit = MathF.Sqrt(MathF.Abs(determinant));
        float halfPixel = 0.5f / pixelsPerUnit;
        var eyes = ToCanvas(sight.Eyes - place);
        for (int step = 0; step < kSteps; step++)
        {
            for (int i = 0; i < count; i++) mLine[i] = ToCanvas(sight.Points[i] + Way(sight, i) * sStepDistances[step] - place);
            SetEdge(step, eyes, halfPixel);
        }
        SetOuterRow(sight, eyes, view);
        SetColors(tint, darkness);
        using var all = SKVertices.CreateCopy(SKVertexMode.Triangles, mPoints, texs: null, mColors, mCorners);
        canvas.DrawVertices(all, SKBlendMode.Modulate, mPaint);
    }

    /// <summary>Sets the last row of points, which is outside of the view.</summary>
    void SetOuterRow(Sight sight, Vector2 eyes, SKRect view)
    {
        float wide = MathF.Max(eyes.X - view.Left, view.Right - eyes.X);
        float high = MathF.Max(eyes.Y - view.Top, view.Bottom - eyes.Y);
        float far = kOuterDistance * new Vector2(wide, high).Length();
        int count = sight.Points.Length;
        int outerRow = kRows - 1;
        for (int i = 0; i < count; i++)
        {
            var way = Way(sight, i);
            var wayOnCanvas = new Vector2(way.X, -way.Y);
            mPoints[outerRow * count + i] = ToSkia(eyes + wayOnCanvas * far);
        }
    }

    /// <summary>Sets the colour of each row of points. The farther out, the darker.</summary>
    void SetColors(Color tint, float darkness)
    {
        int count = mLine.Length;
        for (int row = 0; row < kRows; row++)
        {
            // Each step begins at its inner row, and is passed at the next one, its outer row.
            int stepsPassed = (row + 1) / 2;
            // Each step lets the same share of the light through. After the last one, the full darkness is reached.
            float light = MathF.Pow(1 - darkness, stepsPassed / (float)kSteps);
            var color = tint with { A = 1 - light };
            Array.Fill(mColors, color.ToSkia(), row * count, count);
        }
    }

    /// <summary>Direction from the eyes to a point of the outline. For a point at the eyes it is the direction away from the neighbouring points.</summary>
    static Vector2 Way(Sight sight, int i)
    {
        var points = sight.Points;
        var way = points[i] - sight.Eyes;
        if (way == Vector2.Zero)
        {
            var next = points[(i + 1) % points.Length];
            var previous = points[(i + points.Length - 1) % points.Length];
            way = sight.Eyes * 2 - next - previous;
        }
        return way == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(way);
    }

    /// <summary>
    /// Sets two rows of points, inside and outside of a line. The darkness increases from the inner row to the outer one, so that the edge isn't jagged.
    /// The points are on rays from the eyes, so that rows never cross. Where the line runs along such a ray, the rows are farther apart.
    /// </summary>
    void SetEdge(int step, Vector2 eyes, float halfPixel)
    {
        int count = mLine.Length;
        for (int i = 0; i < count; i++)
        {
            var at = mLine[i];
            var way = at == eyes ? Vector2.Zero : Vector2.Normalize(at - eyes);
            var previous = mLine[(i + count - 1) % count];
            var next = mLine[(i + 1) % count];
            float across = MathF.Min(Across(way, at - previous), Across(way, next - at));
            float halfWidth = MathF.Min(halfPixel / MathF.Max(across, 0.01f), kWidestEdge);
            var toOuterRow = way * halfWidth;
            int innerRow = 2 * step, outerRow = innerRow + 1;
            mPoints[innerRow * count + i] = ToSkia(at - toOuterRow);
            mPoints[outerRow * count + i] = ToSkia(at + toOuterRow);
        }
    }

    /// <summary>How much a part of the line runs across a ray: 1 if at a right angle, 0 if along it.</summary>
    static float Across(Vector2 way, Vector2 part) =>
        part == Vector2.Zero ? 1 : MathF.Abs(way.X * part.Y - way.Y * part.X) / part.Length();

    void Resize(int count)
    {
        mLine = new Vector2[count];
        mPoints = new SKPoint[kRows * count];
        mColors = new SKColor[kRows * count];
        mCorners = new ushort[(kRows - 1) * count * 6];
        int corner = 0;
        for (int row = 0; row < kRows - 1; row++)
        {
            for (int i = 0; i < count; i++)
            {
                int inner = row * count + i;
                int nextInner = row * count + (i + 1) % count;
                int outer = inner + count;
                int nextOuter = nextInner + count;
                // Two triangles fill the area between these four points.
                foreach (int point in (ReadOnlySpan<int>)[inner, nextInner, nextOuter, inner, nextOuter, outer])
                {
                    mCorners[corner] = (ushort)point;
                    corner++;
                }
            }
        }
    }

    static Vector2 ToCanvas(Vector2 place) => new(place.X * kUnit, -place.Y * kUnit);
    static SKPoint ToSkia(Vector2 place) => new(place.X, place.Y);
}
