using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Collects textured quads and sends as many as possible at once.</summary>
sealed class Painter : IDisposable
{
    const int kFewQuads = 64, kFewestQuads = 2;

    static readonly SKSamplingOptions sExact = new(SKFilterMode.Nearest);
    static readonly Painter sDirect = new();
    static bool sDirectInUse;

    readonly SKPoint[] mPoints = new SKPoint[QuadList.kMost * 4];
    readonly SKPoint[] mPlaces = new SKPoint[QuadList.kMost * 4];
    readonly SKColor[] mColors = new SKColor[QuadList.kMost * 4];
    readonly SKPaint mPaint = new();
    int mCount;
    Texture? mTexture;
    SKCanvas mCanvas = null!;
    SKColorFilter? mFilter;
    float mCanvasScale = 1;
    Color? mSilhouette;
    float mOuterAlpha;

    /// <summary>From the axes that the graphic draws in to those of the canvas.</summary>
    internal Matrix3x2 Matrix { get; private set; }

    /// <summary>Holds up the frame for pictures that are not yet in memory, instead of leaving them out.</summary>
    internal bool Waits { get; set; } = true;

    /// <summary>Of the fade groups above.</summary>
    internal float Alpha { get; set; } = 1;

    /// <summary>The rectangle to fill; in the world nothing.</summary>
    internal Vector2 Size { get; private set; }
    internal bool InInterface { get; private set; }

    /// <summary>Real pixels to one unit of the graphic.</summary>
    internal float PixelScale { get; private set; } = 1;

    internal GRContext? Context { get; private set; }

    /// <summary>Takes the place of the pictures' own colours, keeping their shape.</summary>
    internal Color? Silhouette
    {
        get => mSilhouette;
        set
        {
            if (value.HasValue != mSilhouette.HasValue) Flush();
            mSilhouette = value;
        }
    }

    /// <summary>What follows has no holes, so that nothing beneath it is mixed in.</summary>
    internal bool Covers
    {
        set
        {
            Flush();
            mPaint.BlendMode = value ? SKBlendMode.Src : SKBlendMode.SrcOver;
        }
    }

    /// <summary>For one graphic that is drawn alone, onto any canvas.</summary>
    internal static Painter On(SKCanvas canvas, Vector2 size, bool inInterface)
    {
        var painter = sDirectInUse ? new Painter() : sDirect;
        if (painter == sDirect) sDirectInUse = true;
        painter.Start(canvas, canvas.Context != null ? Renderer.Context : null);
        var total = canvas.TotalMatrix;
        painter.mCanvasScale = MathF.Sqrt(MathF.Abs(total.ScaleX * total.ScaleY - total.SkewX * total.SkewY));
        painter.Place(Matrix3x2.Identity, size, inInterface);
        return painter;
    }

    internal void Start(SKCanvas canvas, GRContext? context)
    {
        mCanvas = canvas;
        Context = context;
        Alpha = 1;
        mFilter = null;
        mCanvasScale = 1;
        mSilhouette = null;
    }

    internal void Place(in Matrix3x2 matrix, Vector2 size, bool inInterface)
    {
        (Matrix, Size, InInterface) = (matrix, size, inInterface);
        PixelScale = MathF.Sqrt(MathF.Abs(matrix.GetDeterminant())) * mCanvasScale;
    }

    /// <summary>Draws a graphic where <see cref="Place"/> said.</summary>
    internal void Draw(Graphic graphic)
    {
        if (graphic.DrawsItself) DrawAlone(graphic);
        else if (graphic.Material is { } material) material.Paint(this, graphic);
        else graphic.Paint(this);
    }

    void DrawAlone(Graphic graphic)
    {
        var canvas = BeginCanvas();
        bool isLayer = Alpha < .998f || graphic.Material?.ColorFilter != null;
        if (isLayer)
        {
            using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(Alpha * 255)), ColorFilter = graphic.Material?.ColorFilter };
            if (graphic.Extent is { IsEmpty: false } extent && graphic.DrawsInRect)
                canvas.SaveLayer(SKRect.Inflate(extent, graphic.Overhang, graphic.Overhang), paint);
            else canvas.SaveLayer(paint);
        }
        int depth = canvas.Save();
        try { graphic.Draw(canvas); }
        catch (Exception error) { Log.Once($"{graphic.GetType().Name} on {graphic.Node.Name} can't be drawn: {error}"); }
        canvas.RestoreToCount(depth);
        if (isLayer) canvas.Restore();
        EndCanvas();
    }

    /// <summary>The canvas itself, in the graphic's axes, for what is not made of quads. Give it back with <see cref="EndCanvas"/>.</summary>
    internal SKCanvas BeginCanvas()
    {
        Flush();
        mCanvas.Save();
        mCanvas.Concat(ToSkia(Matrix));
        return mCanvas;
    }

    internal void EndCanvas() => mCanvas.Restore();

    /// <summary>Changes all colours on their way to the canvas.</summary>
    internal void Filter(SKColorFilter? filter)
    {
        if (ReferenceEquals(filter, mFilter)) return;
        Flush();
        mFilter = filter;
    }

    internal void Quad(Texture texture, in SKRect area, in SKRect box, Color color) => Quad(texture, area, box, Matrix3x2.Identity, color);

    /// <summary>Colours from the upper left corner clockwise.</summary>
    internal void Quad(Texture texture, in SKRect area, in SKRect box, Color a, Color b, Color c, Color d)
    {
        int i = Reserve(texture);
        if (i < 0) return;
        mPoints[i] = At(box.Left, box.Top);
        mPoints[i + 1] = At(box.Right, box.Top);
        mPoints[i + 2] = At(box.Right, box.Bottom);
        mPoints[i + 3] = At(box.Left, box.Bottom);
        SetPlaces(i, area);
        Tint(i, a, b, c, d);
    }

    /// <summary>Any four corners, in the graphic's axes and on the texture.</summary>
    internal void Quad(Texture texture, ReadOnlySpan<Vector2> corners, ReadOnlySpan<Vector2> places, Color color)
    {
        int i = Reserve(texture);
        if (i < 0) return;
        for (int k = 0; k < 4; k++)
        {
            mPoints[i + k] = At(corners[k].X, corners[k].Y);
            mPlaces[i + k] = new(places[k].X, places[k].Y);
        }
        Tint(i, color, color, color, color);
    }

    /// <summary>Shows a picture so that all of it, with its empty margins, fills a frame.</summary>
    internal void Show(Sprite sprite, in SKRect frame, Color color)
    {
        var (full, part) = (sprite.Full, sprite.Box);
        var (x, y) = (frame.Width / full.Width, frame.Height / full.Height);
        var box = new SKRect(frame.Left + (part.Left - full.Left) * x, frame.Top + (part.Top - full.Top) * y,
            frame.Left + (part.Right - full.Left) * x, frame.Top + (part.Bottom - full.Top) * y);
        Quad(sprite.Texture, sprite.Area, box, color);
    }

    /// <summary>Shows a kept drawing, pixel on pixel where it is upright and of its own size.</summary>
    internal void Show(Print print, Color color)
    {
        print.LastUsed = Renderer.Frame;
        var (box, texture) = (print.Box, print.Texture);
        int i = Reserve(texture);
        if (i < 0) return;
        // a plate that unfolds is as high as ever, but not yet as wide
        bool isPlain = Matrix.M12 == 0 && Matrix.M21 == 0 && Matrix.M11 > 0 && Math.Abs(Matrix.M11 - Matrix.M22) < Matrix.M11 * .001f;
        if (isPlain && mCanvasScale == 1 && Math.Abs(PixelScale - print.Scale) < print.Scale * .001f)
        {
            var corner = At(box.Left, box.Top);
            var (left, top) = (MathF.Round(corner.X), MathF.Round(corner.Y));
            mPoints[i] = new(left, top);
            mPoints[i + 1] = new(left + texture.Width, top);
            mPoints[i + 2] = new(left + texture.Width, top + texture.Height);
            mPoints[i + 3] = new(left, top + texture.Height);
        }
        else
        {
            mPoints[i] = At(box.Left, box.Top);
            mPoints[i + 1] = At(box.Right, box.Top);
            mPoints[i + 2] = At(box.Right, box.Bottom);
            mPoints[i + 3] = At(box.Left, box.Bottom);
        }
        SetPlaces(i, new(0, 0, texture.Width, texture.Height));
        Tint(i, color, color, color, color);
    }

    /// <summary>Any four corners in one colour each, clockwise.</summary>
    internal void Quad(Texture texture, ReadOnlySpan<Vector2> corners, Color a, Color b, Color c, Color d)
    {
        int i = Reserve(texture);
        if (i < 0) return;
        for (int k = 0; k < 4; k++)
        {
            mPoints[i + k] = At(corners[k].X, corners[k].Y);
            mPlaces[i + k] = new(texture.Width / 2f, texture.Height / 2f);
        }
        Tint(i, a, b, c, d);
    }

    /// <summary>A rectangle in axes of its own, such as those of a bone; what is empty of it is left out.</summary>
    internal void Quad(Texture texture, in SKRect area, in SKRect box, in Matrix3x2 axes, Color color)
    {
        var all = axes * Matrix;
        if (texture.FilledPartsOf(area) is not { } parts)
        {
            Add(texture, area, box, all, color);
            return;
        }
        var (x, y) = (box.Width / area.Width, box.Height / area.Height);
        foreach (var part in parts)
        {
            var (left, top) = (box.Left + (part.Left - area.Left) * x, box.Top + (part.Top - area.Top) * y);
            Add(texture, part, new(left, top, box.Left + (part.Right - area.Left) * x, box.Top + (part.Bottom - area.Top) * y), all, color);
        }
    }

    void Add(Texture texture, in SKRect area, in SKRect box, in Matrix3x2 all, Color color)
    {
        int i = Reserve(texture);
        if (i < 0) return;
        mPoints[i] = At(all, box.Left, box.Top);
        mPoints[i + 1] = At(all, box.Right, box.Top);
        mPoints[i + 2] = At(all, box.Right, box.Bottom);
        mPoints[i + 3] = At(all, box.Left, box.Bottom);
        SetPlaces(i, area);
        Tint(i, color, color, color, color);
    }

    /// <summary>What follows until <see cref="EndLayer"/> is shown as one, so that nothing shines through.</summary>
    /// <param name="box">What it covers, in the graphic's axes: a layer costs by its size.</param>
    internal void BeginLayer(float alpha, in SKRect box)
    {
        Flush();
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(Math.Clamp(alpha * Alpha, 0, 1) * 255 + .5f)) };
        mCanvas.SaveLayer(ToSkia(Matrix).MapRect(box), paint);
        mOuterAlpha = Alpha;
        Alpha = 1;
    }

    internal void EndLayer()
    {
        Flush();
        mCanvas.Restore();
        Alpha = mOuterAlpha;
    }

    internal void Flush()
    {
        if (mCount == 0) return;
        mPaint.ColorFilter = mFilter;
        if (mSilhouette == null && mCount <= (Context == null ? kFewQuads : kFewestQuads) && TryPlainly()) return;
        mPaint.Shader = mTexture!.Shader(Context);
        mPaint.Color = SKColors.White;
        QuadList.Draw(mCanvas, mPoints, mPlaces, mColors, mCount, mSilhouette == null ? SKBlendMode.Modulate : SKBlendMode.DstIn, mPaint);
        mPaint.Shader = null; // it would keep the memory of a picture that is long forgotten
        mCount = 0;
        mTexture = null;
    }

    public void Dispose()
    {
        Flush();
        if (this == sDirect) sDirectInUse = false;
    }

    // The processor draws upright rectangles of one colour many times faster than triangles;
    // the graphics card takes one or two of them with less ado.
    bool TryPlainly()
    {
        for (int i = 0; i < mCount * 4; i += 4)
        {
            var (a, b, c, d) = (mPoints[i], mPoints[i + 1], mPoints[i + 2], mPoints[i + 3]);
            if (a.Y != b.Y || b.X != c.X || c.Y != d.Y || d.X != a.X || b.X < a.X || d.Y < a.Y
                || mPlaces[i].X > mPlaces[i + 1].X || mPlaces[i].Y > mPlaces[i + 2].Y)
                return false;
            if (mColors[i] != mColors[i + 1] || mColors[i] != mColors[i + 2] || mColors[i] != mColors[i + 3]) return false;
            if (Context != null && !IsWhite(mColors[i]) && mTexture != Blank.Sprite.Texture) return false;
        }
        for (int i = 0; i < mCount * 4; i += 4)
        {
            var box = new SKRect(mPoints[i].X, mPoints[i].Y, mPoints[i + 2].X, mPoints[i + 2].Y);
            var color = mColors[i];
            mPaint.Color = color;
            if (mTexture == Blank.Sprite.Texture)
            {
                mCanvas.DrawRect(box, mPaint);
                continue;
            }
            using var tint = IsWhite(color) ? null : SKColorFilter.CreateBlendMode(color.WithAlpha(255), SKBlendMode.Modulate);
            mPaint.ColorFilter = mFilter == null ? tint : tint == null ? mFilter : SKColorFilter.CreateCompose(mFilter, tint);
            var image = mTexture!.Image(Context);
            var area = mTexture.PixelsOf(new(mPlaces[i].X, mPlaces[i].Y, mPlaces[i + 2].X, mPlaces[i + 2].Y));
            bool isExact = area.Width == box.Width && area.Height == box.Height && box.Left == MathF.Floor(box.Left) && box.Top == MathF.Floor(box.Top);
            mCanvas.DrawImage(image, area, box, isExact ? sExact : mTexture.Sampling, mPaint);
        }
        mPaint.ColorFilter = null;
        mCount = 0;
        mTexture = null;
        return true;
    }

    static bool IsWhite(SKColor color) => (uint)color << 8 == 0xFFFFFF00;

    /// <summary>The place of the next quad; less than 0: its picture is still being read.</summary>
    int Reserve(Texture texture)
    {
        if (!Waits && texture != mTexture && !texture.IsReady(Context))
        {
            Renderer.Missed++;
            return -1;
        }
        if (mTexture != texture || mCount == QuadList.kMost)
        {
            Flush();
            mTexture = texture;
            texture.LastUsed = Renderer.Frame;
        }
        return mCount++ * 4;
    }

    void Tint(int i, Color a, Color b, Color c, Color d)
    {
        if (mSilhouette is { } flat) a = b = c = d = flat with { A = flat.A * a.A };
        mColors[i] = a.ToSkia(Alpha);
        mColors[i + 1] = a == b ? mColors[i] : b.ToSkia(Alpha);
        mColors[i + 2] = a == c ? mColors[i] : c.ToSkia(Alpha);
        mColors[i + 3] = a == d ? mColors[i] : d.ToSkia(Alpha);
    }

    internal static SKMatrix ToSkia(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);

    void SetPlaces(int i, in SKRect area)
    {
        mPlaces[i] = new(area.Left, area.Top);
        mPlaces[i + 1] = new(area.Right, area.Top);
        mPlaces[i + 2] = new(area.Right, area.Bottom);
        mPlaces[i + 3] = new(area.Left, area.Bottom);
    }

    SKPoint At(float x, float y) => At(Matrix, x, y);

    static SKPoint At(in Matrix3x2 m, float x, float y) => new(x * m.M11 + y * m.M21 + m.M31, x * m.M12 + y * m.M22 + m.M32);
}
