using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows a sprite: as a whole, nine-sliced, tiled, or filled up to a share.</summary>
public class Image : Graphic
{
    // More tiles than this are a mistake, and nothing is drawn.
    const int kMaxTiles = 4000;

    float mFill = 1;
    Sprite? mSprite;

    public Sprite? Sprite
    {
        get => mSprite;
        set
        {
            SpriteRequests++;
            mSprite = value;
            if (IsLive) value?.Texture.PrepareLater();
        }
    }

    /// <summary>Counts the sprites that were set or requested, so that one that arrives late doesn't replace a newer one.</summary>
    public int SpriteRequests { get; set; }

    public ImageType Type { get; set; }
    public float Fill { get => mFill; set => mFill = Math.Clamp(value, 0, 1); }
    public FillFrom FillFrom { get; set; }
    public bool KeepAspect { get; set; }

    /// <summary>Size in the world, in world units; 0,0 for the sprite's own size.</summary>
    public Vector2 DrawSize { get; set; }

    /// <summary>A texture whose opacity is multiplied with that of the image, so that parts of the image can be wiped away.</summary>
    public Texture? Cover { get; set; }

    // Starts loading the texture while the screen is still being built.
    internal override void SwitchedOn() => mSprite?.Texture.PrepareLater();

    internal override SKRect Extent
    {
        get
        {
            if (InInterface) return base.Extent;
            return Sprite == null ? SKRect.Empty : Frame(Sprite, default, inInterface: false);
        }
    }

    /// <summary>The area that is drawn, without the sprite's transparent margins.</summary>
    internal SKRect Drawn
    {
        get
        {
            if (Sprite is not { } sprite) return Extent;
            var size = InInterface ? Rect.Size : default;
            return Map(sprite.Box, sprite.Full, Frame(sprite, size, InInterface));
        }
    }

    /// <summary>Area of the whole sprite in the interface, relative to the upper left corner of the rectangle.</summary>
    private protected virtual SKRect FrameInRect(Sprite sprite, Vector2 size)
    {
        if (!KeepAspect || Type is ImageType.Tiled or ImageType.Sliced) return new(0, 0, size.X, size.Y);
        float fit = Math.Min(size.X / sprite.Full.Width, size.Y / sprite.Full.Height);
        var own = sprite.Size * fit;
        return SKRect.Create((size.X - own.X) / 2, (size.Y - own.Y) / 2, own.X, own.Y);
    }

    internal override void Paint(Painter painter)
    {
        if (Sprite is not { } sprite)
        {
            // With a colour the image is a plain area. Without one it is still waiting for its sprite.
            if (painter.InInterface && IsColored) PaintWith(painter, Blank.Sprite, new(0, 0, painter.Size.X, painter.Size.Y));
            return;
        }
        PaintWith(painter, sprite, Frame(sprite, painter.Size, painter.InInterface));
    }

    void PaintWith(Painter painter, Sprite sprite, SKRect frame)
    {
        if (frame.Width == 0 || frame.Height == 0) return;
        if (Cover != null)
        {
            PaintCovered(painter, sprite, frame);
            return;
        }
        foreach (var shadow in Shadows)
        {
            if (!shadow.Enabled) continue;
            // The lambda draws one copy of the image for the shadow. The arguments are passed to it, so that no closure is created in every frame.
            shadow.Paint(painter, this, (sprite, frame), static (painter, image, args) => image.PaintKind(painter, args.sprite, args.frame));
        }
        PaintKind(painter, sprite, frame);
    }

    void PaintKind(Painter painter, Sprite sprite, SKRect frame)
    {
        switch (Type)
        {
            case ImageType.Sliced when sprite.Border != default: PaintSliced(painter, sprite, frame); break;
            case ImageType.Tiled: PaintTiled(painter, sprite, frame); break;
            case ImageType.Filled when mFill < 1: PaintFilled(painter, sprite, frame); break;
            default: PaintWhole(painter, sprite, frame); break;
        }
    }

    void PaintWhole(Painter painter, Sprite sprite, SKRect frame)
    {
        if (sprite.Beneath is { } beneath) painter.Quad(beneath.Texture, beneath.Area, Map(beneath.Box, beneath.Full, frame), Color);
        var box = Map(sprite.Box, sprite.Full, frame);
        if (GradientEffect is { } gradient) gradient.Paint(painter, sprite.Texture, sprite.Area, box, frame, Color);
        else painter.Quad(sprite.Texture, sprite.Area, box, Color);
    }

    void PaintSliced(Painter painter, Sprite sprite, SKRect frame)
    {
        var edge = sprite.Border;
        // If the frame is too small for the corners, they shrink together.
        float fit = Math.Min(1, Math.Min(frame.Width / (edge.Left + edge.Right), frame.Height / (edge.Top + edge.Bottom)));
        ReadOnlySpan<float> fromX = [sprite.Full.Left, sprite.Full.Left + edge.Left, sprite.Full.Right - edge.Right, sprite.Full.Right];
        ReadOnlySpan<float> fromY = [sprite.Full.Top, sprite.Full.Top + edge.Top, sprite.Full.Bottom - edge.Bottom, sprite.Full.Bottom];
        ReadOnlySpan<float> toX = [frame.Left, frame.Left + edge.Left * fit, frame.Right - edge.Right * fit, frame.Right];
        ReadOnlySpan<float> toY = [frame.Top, frame.Top + edge.Top * fit, frame.Bottom - edge.Bottom * fit, frame.Bottom];
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
            {
                var from = new SKRect(fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]);
                var to = new SKRect(toX[column], toY[row], toX[column + 1], toY[row + 1]);
                PaintPart(painter, sprite, from, to);
            }
    }

    void PaintTiled(Painter painter, Sprite sprite, SKRect frame)
    {
        float width = sprite.Full.Width;
        float height = sprite.Full.Height;
        float tiles = frame.Width / width * (frame.Height / height);
        if (tiles > kMaxTiles) return;
        // A gap as narrow as this comes from rounding and gets no tile.
        const float rounding = .01f;
        for (float y = frame.Top; y < frame.Bottom - rounding; y += height)
            for (float x = frame.Left; x < frame.Right - rounding; x += width)
            {
                float right = Math.Min(x + width, frame.Right);
                float bottom = Math.Min(y + height, frame.Bottom);
                var shownPart = new SKRect(sprite.Full.Left, sprite.Full.Top, sprite.Full.Left + right - x, sprite.Full.Top + bottom - y);
                PaintPart(painter, sprite, shownPart, new(x, y, right, bottom));
            }
    }

    void PaintFilled(Painter painter, Sprite sprite, SKRect frame)
    {
        if (mFill <= 0) return;
        if (FillFrom is FillFrom.Clock or FillFrom.CounterClock)
        {
            PaintPie(painter, sprite, frame);
            return;
        }
        PaintPart(painter, sprite, FilledPartOf(sprite.Full), FilledPartOf(frame), isChanging: true);
    }

    SKRect FilledPartOf(SKRect whole)
    {
        float width = whole.Width * mFill;
        float height = whole.Height * mFill;
        return FillFrom switch
        {
            FillFrom.Left => whole with { Right = whole.Left + width },
            FillFrom.Right => whole with { Left = whole.Right - width },
            FillFrom.Top => whole with { Bottom = whole.Top + height },
            _ => whole with { Top = whole.Bottom - height },
        };
    }

    // Draws the pie as triangles from the centre to the edge, with a new one at each corner. They end at the sprite's box, since the texture has other images
    // beside it.
    void PaintPie(Painter painter, Sprite sprite, SKRect frame)
    {
        // Counterclockwise is calculated as clockwise in a mirror.
        bool isMirrored = FillFrom == FillFrom.CounterClock;
        var box = BoxAroundCentre(sprite, isMirrored);
        // Each triangle reaches from one of these turns to the next: from the top through the four corners of the box, and back to the top.
        ReadOnlySpan<float> turns =
            [0, TurnTo(box.Right, box.Top), TurnTo(box.Right, box.Bottom), TurnTo(box.Left, box.Bottom), TurnTo(box.Left, box.Top), 1];
        for (int i = 0; i < turns.Length - 1 && turns[i] < mFill; i++)
        {
            var start = OnEdge(turns[i], box);
            var end = OnEdge(Math.Min(turns[i + 1], mFill), box);
            if (isMirrored)
            {
                start.X = 1 - start.X;
                end.X = 1 - end.X;
            }
            PaintTriangle(painter, sprite, frame, start, end);
        }
    }

    // Returns the sprite's box, scaled so that the whole sprite is a square with side 1 around 0,0. The box is extended if it doesn't contain the centre.
    static SKRect BoxAroundCentre(Sprite sprite, bool isMirrored)
    {
        var box = Map(sprite.Box, sprite.Full, new(-.5f, -.5f, .5f, .5f));
        float left = Math.Min(box.Left, 0);
        float top = Math.Min(box.Top, 0);
        float right = Math.Max(box.Right, 0);
        float bottom = Math.Max(box.Bottom, 0);
        return isMirrored ? new(-right, top, -left, bottom) : new(left, top, right, bottom);
    }

    // Draws the part of the sprite between its centre and two points, which are given as shares of its width and height.
    void PaintTriangle(Painter painter, Sprite sprite, SKRect frame, Vector2 start, Vector2 end)
    {
        // The triangle is a quad with two corners in the centre.
        var centre = new Vector2(.5f);
        ReadOnlySpan<Vector2> corners = [centre, start, end, centre];
        Span<Vector2> framePoints = stackalloc Vector2[4], texturePoints = stackalloc Vector2[4];
        for (int i = 0; i < 4; i++)
        {
            float x = corners[i].X;
            float y = corners[i].Y;
            framePoints[i] = new(frame.Left + x * frame.Width, frame.Top + y * frame.Height);
            texturePoints[i] = ToTexture(sprite, sprite.Full.Left + x * sprite.Full.Width, sprite.Full.Top + y * sprite.Full.Height);
        }
        painter.Quad(sprite.Texture, framePoints, texturePoints, Color);
    }

    // The share of a full turn that a clock hand has made when it points in this direction.
    static float TurnTo(float x, float y) => (MathF.Atan2(x, -y) / MathF.Tau + 1) % 1;

    // The point where a clock hand in the centre of the square crosses the edge of the box, relative to the square's upper left corner.
    static Vector2 OnEdge(float turn, SKRect box)
    {
        var (x, up) = MathF.SinCos(turn * MathF.Tau);
        float sideEdge = x > 0 ? box.Right : box.Left;
        float upperOrLowerEdge = up > 0 ? -box.Top : -box.Bottom;
        float distanceToSide = x == 0 ? float.MaxValue : sideEdge / x;
        float distanceToUpperOrLower = up == 0 ? float.MaxValue : upperOrLowerEdge / up;
        return new Vector2(x, -up) * Math.Min(distanceToSide, distanceToUpperOrLower) + new Vector2(.5f);
    }

    /// <summary>Draws a part of the sprite, without the transparent margins that its texture leaves out.</summary>
    /// <param name="isChanging">True if another part is drawn in every frame. Looking for empty areas in it would take longer than drawing them.</param>
    void PaintPart(Painter painter, Sprite sprite, SKRect from, SKRect to, bool isChanging = false)
    {
        var seen = SKRect.Intersect(from, sprite.Box);
        if (seen.Width <= 0 || seen.Height <= 0) return;
        var upperLeft = ToTexture(sprite, seen.Left, seen.Top);
        var lowerRight = ToTexture(sprite, seen.Right, seen.Bottom);
        var area = new SKRect(upperLeft.X, upperLeft.Y, lowerRight.X, lowerRight.Y);
        var box = Map(seen, from, to);
        if (isChanging) painter.QuadInOnePiece(sprite.Texture, area, box, Color);
        else painter.Quad(sprite.Texture, area, box, Color);
    }

    void PaintCovered(Painter painter, Sprite sprite, SKRect frame)
    {
        var canvas = painter.BeginCanvas();
        canvas.SaveLayer(frame, paint: null);
        using (var inner = Painter.On(canvas, painter.Size, painter.InInterface))
        {
            inner.Alpha = painter.Alpha;
            PaintKind(inner, sprite, frame);
        }
        using var paint = new SKPaint { BlendMode = SKBlendMode.DstIn };
        canvas.DrawImage(Cover!.Image(painter.Context), frame, new SKSamplingOptions(SKFilterMode.Linear), paint);
        canvas.Restore();
        painter.EndCanvas();
    }

    /// <summary>Area of the whole sprite, with its transparent margins.</summary>
    SKRect Frame(Sprite sprite, Vector2 size, bool inInterface)
    {
        if (inInterface) return FrameInRect(sprite, size);
        if (DrawSize == default) return sprite.Full;
        float scaleX = DrawSize.X * kUnit / sprite.Full.Width;
        float scaleY = DrawSize.Y * kUnit / sprite.Full.Height;
        return new(sprite.Full.Left * scaleX, sprite.Full.Top * scaleY, sprite.Full.Right * scaleX, sprite.Full.Bottom * scaleY);
    }

    /// <summary>Returns where a part of one rectangle lies when the rectangle is scaled and moved to fill another.</summary>
    static SKRect Map(SKRect part, SKRect from, SKRect to)
    {
        float scaleX = to.Width / from.Width, scaleY = to.Height / from.Height;
        return new(to.Left + (part.Left - from.Left) * scaleX, to.Top + (part.Top - from.Top) * scaleY,
            to.Left + (part.Right - from.Left) * scaleX, to.Top + (part.Bottom - from.Top) * scaleY);
    }

    /// <summary>Returns where a point of the sprite lies in its texture.</summary>
    static Vector2 ToTexture(Sprite sprite, float x, float y) => new(
        sprite.Area.Left + (x - sprite.Box.Left) / sprite.Box.Width * sprite.Area.Width,
        sprite.Area.Top + (y - sprite.Box.Top) / sprite.Box.Height * sprite.Area.Height);
}
