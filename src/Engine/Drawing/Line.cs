using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A line through points, whose colour can change along it.</summary>
public class Line : Graphic
{
    // Mitre limit: sharp corners would otherwise become long spikes.
    const float kMitreLimit = 3;

    /// <summary>Highest number of sections into which a line with a gradient is divided, unless it has more points anyway.</summary>
    const int kGradientSections = 16;

    /// <summary>The line at one of its vertices.</summary>
    /// <param name="Side">Vector from the middle to the edge of a line with a half width of 1.</param>
    readonly record struct Cut(Vector2 Middle, Vector2 Side, Color Color);

    readonly List<Vector2> mVertices = [];
    readonly List<float> mDistances = [];

    public Line() => Touchable = false;

    /// <summary>The points in the node's own coordinates, y up.</summary>
    public List<Vector2> Points { get; set; } = [];
    public float Width { get; set; } = .1f;
    public Gradient? Colors { get; set; }

    internal override bool DrawsInRect => false;

    internal override SKRect Extent
    {
        get
        {
            if (Points.Count < 2) return SKRect.Empty;
            var min = Points[0];
            var max = Points[0];
            foreach (var point in Points)
            {
                min = Vector2.Min(min, point);
                max = Vector2.Max(max, point);
            }
            var lowerLeft = ToDrawing(min);
            var upperRight = ToDrawing(max);
            float half = Width * Unit / 2 + 1; // with room for the soft edge
            return new(lowerLeft.X - half, upperRight.Y - half, upperRight.X + half, lowerLeft.Y + half);
        }
    }

    /// <summary>Drawing units per unit of the points and the width.</summary>
    float Unit => InInterface ? 1 : kUnit;

    internal override void Paint(Painter painter)
    {
        if (Points.Count < 2 || Width <= 0) return;
        Split();
        float length = mDistances[^1];
        if (length <= 0) return;
        float half = Width * Unit / 2;
        float pixel = 1 / Math.Max(painter.PixelScale, .001f);
        var from = CutAt(0, length);
        for (int i = 1; i < mVertices.Count; i++)
        {
            var to = CutAt(i, length);
            Strip(painter, from, to, low: -half, high: half);
            // A pixel that fades out on each side replaces antialiasing.
            Strip(painter, from, to, low: half, high: half + pixel, isHighClear: true);
            Strip(painter, from, to, low: -half - pixel, high: -half, isLowClear: true);
            from = to;
        }
    }

    /// <param name="length">Length of the whole line.</param>
    Cut CutAt(int i, float length) => new(mVertices[i], SideAt(i), ColorAt(mDistances[i] / length));

    /// <summary>Draws a strip along a section. Its edges lie at two distances from the middle of the line, and one of them can be transparent.</summary>
    static void Strip(Painter painter, in Cut from, in Cut to, float low, float high, bool isLowClear = false, bool isHighClear = false)
    {
        painter.Quad(Blank.Sprite.Texture,
            [from.Middle + from.Side * low, to.Middle + to.Side * low, to.Middle + to.Side * high, from.Middle + from.Side * high],
            EdgeColor(from, isLowClear), EdgeColor(to, isLowClear), EdgeColor(to, isHighClear), EdgeColor(from, isHighClear));
    }

    static Color EdgeColor(in Cut cut, bool isClear) => isClear ? cut.Color with { A = 0 } : cut.Color;

    Color ColorAt(float share) => Colors == null ? Color : Color * Colors.At(share);

    /// <summary>Converts the points to drawing coordinates, and divides the sections between them so that all colours of the gradient show.</summary>
    void Split()
    {
        mVertices.Clear();
        mDistances.Clear();
        // Colours and opacities have their own stops. Two stops blend evenly by themselves, without further points.
        int stops = Colors == null ? 0 : Colors.Colors.Length + Colors.Alphas.Length;
        bool isPlain = stops <= 2;
        int pieces = isPlain ? 1 : Math.Max(1, kGradientSections / (Points.Count - 1));
        mVertices.Add(ToDrawing(Points[0]));
        mDistances.Add(0);
        for (int i = 1; i < Points.Count; i++)
        {
            var from = ToDrawing(Points[i - 1]);
            var to = ToDrawing(Points[i]);
            for (int k = 1; k <= pieces; k++)
            {
                mVertices.Add(Vector2.Lerp(from, to, (float)k / pieces));
                mDistances.Add(mDistances[^1] + Vector2.Distance(from, to) / pieces);
            }
        }
    }

    /// <summary>Vector from a point to the edge of a line with a half width of 1, longer where the line bends.</summary>
    Vector2 SideAt(int i)
    {
        var into = i > 0 ? Side(mVertices[i] - mVertices[i - 1]) : Side(mVertices[1] - mVertices[0]);
        var outOf = i < mVertices.Count - 1 ? Side(mVertices[i + 1] - mVertices[i]) : into;
        var middle = into + outOf;
        bool turnsBack = middle.LengthSquared() < .001f;
        if (turnsBack) return into;
        middle = Vector2.Normalize(middle);
        float cosineOfHalfBend = Vector2.Dot(middle, outOf);
        float length = 1 / Math.Max(cosineOfHalfBend, .01f);
        return middle * Math.Min(kMitreLimit, length);
    }

    static Vector2 Side(Vector2 way) => way == default ? default : Vector2.Normalize(new(-way.Y, way.X));

    Vector2 ToDrawing(Vector2 point)
    {
        if (Node.Rect is not { } rect) return new(point.X * kUnit, -point.Y * kUnit);
        // Points are relative to the pivot, with y up. Drawing begins at the upper left corner, with y down.
        var size = rect.Size;
        var pivot = rect.Pivot;
        return new(point.X + pivot.X * size.X, (1 - pivot.Y) * size.Y - point.Y);
    }
}
