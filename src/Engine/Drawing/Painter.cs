using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Collects textured quads, to draw as many as possible with one call.</summary>
sealed class Painter : IDisposable
{
    const int kMaxRectanglesOnProcessor = 64, kMaxRectanglesOnCard = 2;

    static readonly SKSamplingOptions sExact = new(SKFilterMode.Nearest);
    static readonly Painter sShared = new();
    static bool sIsSharedInUse;

    readonly SKPoint[] mPoints = new SKPoint[QuadList.kMaxQuads * 4];
    readonly SKPoint[] mTexturePoints = new SKPoint[QuadList.kMaxQuads * 4];
    readonly SKColor[] mColors = new SKColor[QuadList.kMaxQuads * 4];
    readonly SKPaint mPaint = new();
    int mCount;
    Texture? mTexture;
    SKCanvas mCanvas = null!;
    SKColorFilter? mFilter;
    float mCanvasScale = 1;
    Color? mSilhouette;

    /// <summary>Value of <see cref="Alpha"/> before the current layer began. Only one such value is kept, so layers can't be nested.</summary>
    float mOuterAlpha;

    /// <summary>Matrix from the graphic's drawing coordinates to those of the canvas.</summary>
    internal Matrix3x2 Matrix { get; private set; }

    /// <summary>True to delay the frame for textures that aren't loaded yet, false to leave them out.</summary>
    internal bool Waits { get; set; } = true;

    /// <summary>Opacity that is applied to everything drawn, from 0 to 1.</summary>
    internal float Alpha { get; set; } = 1;

    /// <summary>Size of the rectangle that the graphic fills; zero for graphics in the world.</summary>
    internal Vector2 Size { get; private set; }
    internal bool InInterface { get; private set; }

    /// <summary>Real pixels per drawing unit of the graphic.</summary>
    internal float PixelScale { get; private set; } = 1;

    internal GRContext? Context { get; private set; }

    /// <summary>If set, everything is drawn in this colour alone, and only its shape is kept.</summary>
    internal Color? Silhouette
    {
        get => mSilhouette;
        set
        {
            // The colour itself is stored with each quad, so quads with different ones can be drawn together.
            if (value.HasValue != mSilhouette.HasValue) Flush();
            mSilhouette = value;
        }
    }

    /// <summary>Set to true while opaque graphics are drawn, which need no blending.</summary>
    internal bool Covers
    {
        set
        {
            Flush();
            mPaint.BlendMode = value ? SKBlendMode.Src : SKBlendMode.SrcOver;
        }
    }

    /// <summary>Returns a painter for a single graphic on any canvas. Disposing it finishes the drawing.</summary>
    internal static Painter On(SKCanvas canvas, Vector2 size, bool inInterface)
    {
        var painter = sIsSharedInUse ? new Painter() : sShared;
        if (painter == sShared) sIsSharedInUse = true;
        bool isOnGraphicsCard = canvas.Context != null;
        painter.Start(canvas, isOnGraphicsCard ? Renderer.Context : null);
        var total = canvas.TotalMatrix;
        float areaScale = MathF.Abs(total.ScaleX * total.ScaleY - total.SkewX * total.SkewY);
        painter.mCanvasScale = MathF.Sqrt(areaScale);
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
        Matrix = matrix;
        Size = size;
        InInterface = inInterface;
        float areaScale = MathF.Abs(matrix.GetDeterminant());
        PixelScale = MathF.Sqrt(areaScale) * mCanvasScale;
    }

    /// <summary>Draws a graphic at the position given by <see cref="Place"/>.</summary>
    internal void Draw(Graphic graphic)
    {
        if (graphic.DrawsItself) DrawAlone(graphic);
        else if (graphic.Material is { } material) material.Paint(this, graphic);
        else graphic.Paint(this);
    }

    void DrawAlone(Graphic graphic)
    {
        var canvas = BeginCanvas();
        bool isTranslucent = Alpha < .998f; // any higher opacity looks like 1
        bool isLayer = isTranslucent || graphic.Material?.ColorFilter != null;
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

    /// <summary>Returns the canvas in the graphic's coordinates, for what is not made of quads. Must be followed by <see cref="EndCanvas"/>.</summary>
    internal SKCanvas BeginCanvas()
    {
        Flush();
        mCanvas.Save();
        mCanvas.Concat(ToSkia(Matrix));
        return mCanvas;
    }

    internal void EndCanvas() => mCanvas.Restore();

    /// <summary>Applies a colour filter to everything that follows; null for none.</summary>
    internal void Filter(SKColorFilter? filter)
    {
        if (ReferenceEquals(filter, mFilter)) return;
        Flush();
        mFilter = filter;
    }

    /// <summary>Draws a part of a texture.</summary>
    /// <param name="area">The part, in pixels of the texture.</param>
    /// <param name="box">Where the part is drawn, in drawing coordinates.</param>
    internal void Quad(Texture texture, in SKRect area, in SKRect box, Color color) => Quad(texture, area, box, Matrix3x2.Identity, color);

    /// <summary>Draws a part of a texture in one piece, without looking for empty areas in it.</summary>
    internal void QuadInOnePiece(Texture texture, in SKRect area, in SKRect box, Color color) => Quad(texture, area, box, color, color, color, color);

    /// <summary>Draws a rectangle with a colour for each corner, clockwise from the upper left.</summary>
    internal void Quad(Texture texture, in SKRect area, in SKRect box, Color a, Color b, Color c, Color d)
    {
        if (!TryReserve(texture, out int i)) return;
        mPoints[i] = At(box.Left, box.Top);
        mPoints[i + 1] = At(box.Right, box.Top);
        mPoints[i + 2] = At(box.Right, box.Bottom);
        mPoints[i + 3] = At(box.Left, box.Bottom);
        SetTexturePoints(i, area);
        Tint(i, a, b, c, d);
    }

    /// <summary>Draws a quad between any four corners. For each corner, a point of the texture is given in pixels.</summary>
    internal void Quad(Texture texture, ReadOnlySpan<Vector2> corners, ReadOnlySpan<Vector2> texturePoints, Color color)
    {
        if (!TryReserve(texture, out int i)) return;
        for (int k = 0; k < 4; k++)
        {
            mPoints[i + k] = At(corners[k].X, corners[k].Y);
            mTexturePoints[i + k] = new(texturePoints[k].X, texturePoints[k].Y);
        }
        Tint(i, color, color, color, color);
    }

    /// <summary>Draws a sprite so that it fills the frame together with its transparent margins.</summary>
    internal void Show(Sprite sprite, in SKRect frame, Color color)
    {
        var full = sprite.Full;
        var part = sprite.Box;
        float scaleX = frame.Width / full.Width;
        float scaleY = frame.Height / full.Height;
        var box = new SKRect(frame.Left + (part.Left - full.Left) * scaleX, frame.Top + (part.Top - full.Top) * scaleY,
            frame.Left + (part.Right - full.Left) * scaleX, frame.Top + (part.Bottom - full.Top) * scaleY);
        Quad(sprite.Texture, sprite.Area, box, color);
    }

    /// <summary>Draws a print: a drawing that was rendered into a texture before. If it is neither rotated nor scaled, it is aligned to whole pixels.</summary>
    internal void Show(Print print, Color color)
    {
        print.LastUsed = Renderer.Frame;
        var box = print.Box;
        var texture = print.Texture;
        if (!TryReserve(texture, out int i)) return;
        // Both axes must have the same scale: a panel that unfolds may have its full height, but not yet its width.
        bool isUpright = Matrix.M12 == 0 && Matrix.M21 == 0 && Matrix.M11 > 0 && Math.Abs(Matrix.M11 - Matrix.M22) < Matrix.M11 * .001f;
        // On a scaled canvas, whole coordinates aren't whole pixels.
        bool isCanvasInPixels = mCanvasScale == 1;
        bool hasOwnSize = Math.Abs(PixelScale - print.Scale) < print.Scale * .001f;
        if (isUpright && isCanvasInPixels && hasOwnSize)
        {
            var corner = At(box.Left, box.Top);
            float left = MathF.Round(corner.X);
            float top = MathF.Round(corner.Y);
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
        SetTexturePoints(i, new(0, 0, texture.Width, texture.Height));
        Tint(i, color, color, color, color);
    }

    /// <summary>Draws a quad between any four corners, with a colour for each. Of the texture only the centre is used.</summary>
    internal void Quad(Texture texture, ReadOnlySpan<Vector2> corners, Color a, Color b, Color c, Color d)
    {
        if (!TryReserve(texture, out int i)) return;
        for (int k = 0; k < 4; k++)
        {
            mPoints[i + k] = At(corners[k].X, corners[k].Y);
            mTexturePoints[i + k] = new(texture.Width / 2f, texture.Height / 2f);
        }
        Tint(i, a, b, c, d);
    }

    /// <summary>Draws a rectangle with a matrix of its own, such as that of a bone. Skips the empty parts of the texture.</summary>
    internal void Quad(Texture texture, in SKRect area, in SKRect box, in Matrix3x2 axes, Color color)
    {
        var toCanvas = axes * Matrix;
        if (texture.FilledPartsOf(area) is not { } parts)
        {
            Add(texture, area, box, toCanvas, color);
            return;
        }
        float scaleX = box.Width / area.Width;
        float scaleY = box.Height / area.Height;
        foreach (var part in parts)
        {
            float left = box.Left + (part.Left - area.Left) * scaleX;
            float top = box.Top + (part.Top - area.Top) * scaleY;
            float right = box.Left + (part.Right - area.Left) * scaleX;
            float bottom = box.Top + (part.Bottom - area.Top) * scaleY;
            Add(texture, part, new(left, top, right, bottom), toCanvas, color);
        }
    }

    void Add(Texture texture, in SKRect area, in SKRect box, in Matrix3x2 toCanvas, Color color)
    {
        if (!TryReserve(texture, out int i)) return;
        mPoints[i] = At(toCanvas, box.Left, box.Top);
        mPoints[i + 1] = At(toCanvas, box.Right, box.Top);
        mPoints[i + 2] = At(toCanvas, box.Right, box.Bottom);
        mPoints[i + 3] = At(toCanvas, box.Left, box.Bottom);
        SetTexturePoints(i, area);
        Tint(i, color, color, color, color);
    }

    /// <summary>Begins a layer, which fades as a whole. So the parts drawn until <see cref="EndLayer"/> don't show through each other.</summary>
    /// <param name="box">The area that the layer covers, in drawing coordinates. A larger one takes more time.</param>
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
        if (AreFastRectangles()) DrawRectangles();
        else DrawTriangles();
        mCount = 0;
        mTexture = null;
    }

    public void Dispose()
    {
        Flush();
        if (this == sShared) sIsSharedInUse = false;
    }

    void DrawTriangles()
    {
        mPaint.ColorFilter = mFilter;
        mPaint.Shader = mTexture!.Shader(Context);
        mPaint.Color = SKColors.White;
        // For a silhouette, only the opacity of the texture counts, not its colours.
        var mode = mSilhouette == null ? SKBlendMode.Modulate : SKBlendMode.DstIn;
        QuadList.Draw(mCanvas, mPoints, mTexturePoints, mColors, mCount, mode, mPaint);
        mPaint.Shader = null; // It would keep a released texture in memory.
    }

    /// <summary>Whether all collected quads can be drawn as rectangles, and faster than as triangles.</summary>
    bool AreFastRectangles()
    {
        // Without a graphics card, upright rectangles of one colour are drawn many times faster than triangles.
        // On a graphics card, they are only faster if there are one or two of them.
        int maxRectangles = Context == null ? kMaxRectanglesOnProcessor : kMaxRectanglesOnCard;
        if (mSilhouette != null || mCount > maxRectangles) return false;
        for (int i = 0; i < mCount * 4; i += 4)
        {
            bool isMirrored = mTexturePoints[i].X > mTexturePoints[i + 1].X || mTexturePoints[i].Y > mTexturePoints[i + 2].Y;
            if (isMirrored || !IsUprightRectangle(mPoints[i], mPoints[i + 1], mPoints[i + 2], mPoints[i + 3])) return false;
            if (mColors[i] != mColors[i + 1] || mColors[i] != mColors[i + 2] || mColors[i] != mColors[i + 3]) return false;
            // On a graphics card, tinted images are drawn as triangles, since rectangles would need a colour filter.
            if (Context != null && !IsWhite(mColors[i]) && mTexture != Blank.Sprite.Texture) return false;
        }
        return true;
    }

    void DrawRectangles()
    {
        for (int i = 0; i < mCount * 4; i += 4)
        {
            var box = new SKRect(mPoints[i].X, mPoints[i].Y, mPoints[i + 2].X, mPoints[i + 2].Y);
            var texturePart = new SKRect(mTexturePoints[i].X, mTexturePoints[i].Y, mTexturePoints[i + 2].X, mTexturePoints[i + 2].Y);
            mPaint.Color = mColors[i];
            if (mTexture == Blank.Sprite.Texture)
            {
                mPaint.ColorFilter = mFilter;
                mCanvas.DrawRect(box, mPaint);
            }
            else DrawImage(mTexture!, texturePart, box, mColors[i]);
        }
    }

    void DrawImage(Texture texture, SKRect texturePart, SKRect box, SKColor color)
    {
        // Images take only their opacity from the paint's colour. The colour itself needs a filter.
        using var tint = IsWhite(color) ? null : SKColorFilter.CreateBlendMode(color.WithAlpha(255), SKBlendMode.Modulate);
        if (tint == null) mPaint.ColorFilter = mFilter;
        else if (mFilter == null) mPaint.ColorFilter = tint;
        else mPaint.ColorFilter = SKColorFilter.CreateCompose(mFilter, tint);
        var image = texture.Image(Context);
        var area = texture.PixelsOf(texturePart);
        bool isExact = area.Width == box.Width && area.Height == box.Height && box.Left == MathF.Floor(box.Left) && box.Top == MathF.Floor(box.Top);
        mCanvas.DrawImage(image, area, box, isExact ? sExact : texture.Sampling, mPaint);
    }

    /// <summary>Whether four points are the corners of an upright rectangle, clockwise from the upper left.</summary>
    static bool IsUprightRectangle(SKPoint a, SKPoint b, SKPoint c, SKPoint d) =>
        a.Y == b.Y && b.X == c.X && c.Y == d.Y && d.X == a.X && b.X >= a.X && d.Y >= a.Y;

    /// <summary>Whether a colour is white, at any opacity.</summary>
    static bool IsWhite(SKColor color) => color.WithAlpha(255) == SKColors.White;

    /// <summary>Reserves the corners of another quad. Returns false to leave out a quad whose texture isn't ready.</summary>
    /// <param name="corner">Index of the first corner.</param>
    bool TryReserve(Texture texture, out int corner)
    {
        if (!Waits && texture != mTexture && !texture.RequestLoad(Context))
        {
            Renderer.Missed++;
            corner = 0;
            return false;
        }
        if (mTexture != texture || mCount == QuadList.kMaxQuads)
        {
            Flush();
            mTexture = texture;
            texture.LastUsed = Renderer.Frame;
        }
        corner = mCount * 4;
        mCount++;
        return true;
    }

    void Tint(int i, Color a, Color b, Color c, Color d)
    {
        if (mSilhouette is { } silhouette)
        {
            var flat = silhouette with { A = silhouette.A * a.A };
            mColors.AsSpan(i, 4).Fill(flat.ToSkia(Alpha));
            return;
        }
        mColors[i] = a.ToSkia(Alpha);
        mColors[i + 1] = a == b ? mColors[i] : b.ToSkia(Alpha);
        mColors[i + 2] = a == c ? mColors[i] : c.ToSkia(Alpha);
        mColors[i + 3] = a == d ? mColors[i] : d.ToSkia(Alpha);
    }

    internal static SKMatrix ToSkia(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);

    void SetTexturePoints(int i, in SKRect area)
    {
        mTexturePoints[i] = new(area.Left, area.Top);
        mTexturePoints[i + 1] = new(area.Right, area.Top);
        mTexturePoints[i + 2] = new(area.Right, area.Bottom);
        mTexturePoints[i + 3] = new(area.Left, area.Bottom);
    }

    SKPoint At(float x, float y) => At(Matrix, x, y);

    static SKPoint At(in Matrix3x2 m, float x, float y) => new(x * m.M11 + y * m.M21 + m.M31, x * m.M12 + y * m.M22 + m.M32);
}
