using SkiaSharp;

namespace Engine;

/// <summary>Draws the panels of the interface in their styles.</summary>
static class Surface
{
    /// <summary>Distance by which a pressed face moves down, in canvas units.</summary>
    internal const float kPressed = 6;

    /// <summary>Height of the lip that remains when a panel is pressed.</summary>
    const float kPressedDepth = 3;
    const float kOutlineWidth = 7;
    const float kLightInset = 8.5f, kLightWidth = 4;
    const float kRingDistance = 8, kRingWidth = 9;

    /// <summary>Width of a card on which the name plate has its normal size. On other cards it is scaled.</summary>
    const float kCardWidth = 132;
    const float kPlateHeight = 58, kPlateLineWidth = 6;
    const float kHoverBrightening = .08f;

    /// <summary>How far the tails of a ribbon and the image on the upper edge of a card extend beyond the rectangle, with a margin.</summary>
    const float kTailOverhang = 80, kCrestOverhang = 48;

    static readonly Color sDarkStud = Color.Parse("#21184A")!.Value;

    /// <summary>How far a panel's image extends beyond its rectangle, with a margin.</summary>
    internal static float OverhangOf(SurfaceStyle style)
    {
        if (style.Ring != null) return kRingDistance + kRingWidth;
        if (style.Tail != null) return kTailOverhang;
        return style.Crest != "" ? kCrestOverhang : OutlineOf(style) / 2 + 1;
    }

    /// <summary>Width of the outline, half of which lies outside the rectangle.</summary>
    internal static float OutlineOf(SurfaceStyle style) => style.Kind is "slab" or "card" or "plate" ? kOutlineWidth : style.Outline;

    internal static void Draw(SKCanvas canvas, SurfaceStyle style, Panel.Look look)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        style = style.Shaded();
        if (look.Off)
            style = style with
            {
                Top = Styles.Surface("off").Top,
                Bottom = Styles.Surface("off").Bottom,
                Lip = Styles.Surface("off").Lip,
                Light = Styles.Surface("off").Light,
                Ring = null,
                Corner = null,
                Gloss = 0,
            };
        if (look.Hover)
            style = style with
            {
                Top = Color.Mix(style.Top, Color.White with { A = style.Top.A }, kHoverBrightening),
                Bottom = Color.Mix(style.Bottom, Color.White with { A = style.Bottom.A }, kHoverBrightening),
            };
        var box = new SKRect(0, 0, look.Width, look.Height);
        switch (style.Kind)
        {
            case "slab":
                float press = look.Press / (float)Panel.kPressSteps;
                float depth = style.Depth + (kPressedDepth - style.Depth) * press;
                box.Top += kPressed * press;
                Slab(canvas, paint, style, box, depth);
                break;
            case "card": Card(canvas, paint, style, box); break;
            case "plate": Plate(canvas, paint, style, box); break;
            case "sunk": Sunk(canvas, paint, style, box); break;
            case "fill": ProgressFill(canvas, paint, style, box); break;
            case "switch": Switch(canvas, paint, style, box); break;
            default: Flat(canvas, paint, style, box); break;
        }
    }

    static void Slab(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box, float depth, Action<SKRect>? drawOnFace = null)
    {
        float radius = RadiusIn(style, box);
        if (style.Tail is { } tail) Tails(canvas, paint, tail, style.Fold, box);
        if (style.Ring is { } ring)
            Stroke(canvas, paint, ring, kRingWidth, SKRect.Inflate(box, kRingDistance, kRingDistance), radius + kRingDistance);
        Solid(canvas, paint, style.Lip, box, radius);

        var face = box with { Bottom = Math.Max(box.Top + 1, box.Bottom - depth) };
        paint.Shader = SKShader.CreateLinearGradient(new(0, face.Top), new(0, face.Bottom),
            [style.Top.ToSkia(), style.Bottom.ToSkia()], SKShaderTileMode.Clamp);
        // Of the colour, only the opacity counts while there is a shader.
        Solid(canvas, paint, Color.White, face, radius);
        paint.Shader = null;
        if (drawOnFace != null || style.Corner != null || style.Gloss > 0)
        {
            canvas.Save();
            canvas.ClipRound(face, Math.Min(radius, face.Height / 2));
            if (style.Corner is { } corner) Corner(canvas, paint, style, corner, box);
            if (style.Gloss > 0) Gloss(canvas, paint, style.Gloss, box);
            drawOnFace?.Invoke(face);
            canvas.Restore();
        }
        LightLine(canvas, paint, style.Light, box, radius);
        Stroke(canvas, paint, style.Ink, kOutlineWidth, box, radius);
    }

    static void LightLine(SKCanvas canvas, SKPaint paint, Color light, SKRect box, float radius)
    {
        float cornerRadius = Math.Max(radius - kLightInset, 3);
        float left = box.Left + kLightInset;
        float top = box.Top + kLightInset;
        float right = box.Right - kLightInset;
        if (right - left < 2 * cornerRadius) return;
        using var builder = new SKPathBuilder();
        builder.MoveTo(left, top + cornerRadius);
        builder.ArcTo(cornerRadius, cornerRadius, xAxisRotate: 0, SKPathArcSize.Small, SKPathDirection.Clockwise, left + cornerRadius, top);
        builder.LineTo(right - cornerRadius, top);
        builder.ArcTo(cornerRadius, cornerRadius, xAxisRotate: 0, SKPathArcSize.Small, SKPathDirection.Clockwise, right, top + cornerRadius);
        using var line = builder.Detach();
        Line(canvas, paint, light, kLightWidth, line);
    }

    // The slanted corner under the icon of a large menu button.
    static void Corner(SKCanvas canvas, SKPaint paint, SurfaceStyle style, Color color, SKRect box)
    {
        const float upperWidth = 116, lowerWidth = 94;
        var upperRight = new SKPoint(box.Left + upperWidth, box.Top);
        var lowerRight = new SKPoint(box.Left + lowerWidth, box.Bottom);
        Shape(canvas, paint, color, [new(box.Left, box.Top), upperRight, lowerRight, new(box.Left, box.Bottom)]);
        Line(canvas, paint, style.Ink, width: 6, upperRight, lowerRight);
    }

    static void Gloss(SKCanvas canvas, SKPaint paint, float strength, SKRect box)
    {
        float slant = box.Height * .35f;
        // Two stripes, by their left and right ends on the upper edge.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(40, 130), (154, 180)])
            Shape(canvas, paint, Color.White with { A = strength },
                [new(box.Left + from, box.Top), new(box.Left + to, box.Top), new(box.Left + to - slant, box.Bottom), new(box.Left + from - slant, box.Bottom)]);
    }

    static void Tails(SKCanvas canvas, SKPaint paint, Color tail, Color fold, SKRect box)
    {
        // A tail hangs lower than the ribbon, and begins beneath it.
        const float down = 20, under = 34, length = 86, notch = 64, lip = 9, foldInset = 3, hiddenFoldHeight = 4;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            float edge = side < 0 ? box.Left : box.Right;
            float start = edge - side * under;
            float end = start + side * length;
            float top = box.Top + down;
            float bottom = top + box.Height;
            using var shape = Polygon(
                [new(start, top), new(end, top), new(start + side * notch, top + box.Height / 2), new(end, bottom), new(start, bottom)]);
            canvas.Save();
            canvas.ClipPath(shape, SKClipOperation.Intersect, antialias: true);
            // The darker colour remains visible along the lower edge, like the lip of a panel.
            canvas.DrawColor(Color.Mix(tail, new(0, 0, 0), .2f).ToSkia());
            canvas.Translate(0, -lip);
            Fill(canvas, paint, tail, shape);
            canvas.Restore();
            Line(canvas, paint, Ink, kOutlineWidth, shape);
            // A triangle below the end of the ribbon, where it folds back to the tail. The ribbon hides the triangle's upper edge.
            float foldEnd = edge - side * foldInset;
            float foldTop = box.Bottom - hiddenFoldHeight;
            using var foldShape = Polygon([new(foldEnd, foldTop), new(start, foldTop), new(start, box.Bottom + down)]);
            Fill(canvas, paint, fold, foldShape);
            Line(canvas, paint, Ink, kOutlineWidth, foldShape);
        }
    }

    static void Card(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        Slab(canvas, paint, style, box, style.Depth, face =>
        {
            Rays(canvas, paint, box);
            if (style.Texture != "" && Pictures.Find(style.Texture) is { } texture) DrawSprite(canvas, paint, texture, face);
            NamePlate(canvas, paint, style, box);
        });
        // The slab has this line already. The second one makes it brighter.
        LightLine(canvas, paint, style.Light, box, RadiusIn(style, box));
        if (style.Crest == "" || Pictures.Find(style.Crest) is not { } crest) return;
        var size = crest.Size;
        DrawSprite(canvas, paint, crest, SKRect.Create(box.MidX - size.X / 2, box.Top - size.Y / 2, size.X, size.Y));
    }

    static void Rays(SKCanvas canvas, SKPaint paint, SKRect box)
    {
        const int rays = 10;
        const float firstAngle = .1f, rayAngle = .3f; // in radians
        var middle = new SKPoint(box.MidX, box.Top + box.Height * .42f);
        float length = box.Width + box.Height;
        for (int i = 0; i < rays; i++)
        {
            float from = i * MathF.Tau / rays + firstAngle, to = from + rayAngle;
            Shape(canvas, paint, Color.White with { A = .2f },
                [middle, new(middle.X + length * MathF.Cos(from), middle.Y + length * MathF.Sin(from)),
                    new(middle.X + length * MathF.Cos(to), middle.Y + length * MathF.Sin(to))]);
        }
    }

    static void NamePlate(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        float scale = box.Width / kCardWidth, top = box.Bottom - style.Depth - kPlateHeight * scale;
        Fill(canvas, paint, style.Plate, new SKRect(box.Left, top, box.Right, box.Bottom));
        Line(canvas, paint, style.Ink, kPlateLineWidth, new(box.Left, top), new(box.Right, top));
        // A row of diamonds, centred on the card.
        const int studs = 6;
        const float studDistance = 17, studTop = 36;
        for (int i = 0; i < studs; i++)
        {
            float x = box.MidX + (i - (studs - 1) / 2f) * studDistance * scale, y = top + studTop * scale;
            float halfWidth = 6.5f * scale;
            float halfHeight = 7.5f * scale;
            Shape(canvas, paint, i < style.Studs ? style.Stud : sDarkStud,
                [new(x, y), new(x + halfWidth, y + halfHeight), new(x, y + 2 * halfHeight), new(x - halfWidth, y + halfHeight)]);
        }
    }

    // Draws only the lower end of a card, with the name plate. It covers the lower part of an image that lies on the card.
    static void Plate(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        float scale = box.Width / kCardWidth, radius = RadiusIn(style, box);
        float height = kPlateHeight * scale + style.Depth;
        // The card is so high that its round upper corners are clipped away.
        var card = box with { Top = box.Bottom - Math.Max(height * 2, radius * 3) };
        canvas.Save();
        float top = box.Bottom - height - kPlateLineWidth / 2;
        canvas.ClipRect(new SKRect(box.Left - kOutlineWidth, top, box.Right + kOutlineWidth, box.Bottom + kOutlineWidth));
        Solid(canvas, paint, style.Lip, card, radius);
        canvas.Save();
        canvas.ClipRound(card with { Bottom = card.Bottom - style.Depth }, radius);
        NamePlate(canvas, paint, style, box);
        canvas.Restore();
        Stroke(canvas, paint, style.Ink, kOutlineWidth, card, radius);
        canvas.Restore();
    }

    static void Flat(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        float radius = RadiusIn(style, box);
        Solid(canvas, paint, style.Top, box, radius);
        if (style.Dashes is { } dashes)
        {
            using var dash = SKPathEffect.CreateDash([13, 12], phase: 0); // lengths of a dash and a gap
            paint.PathEffect = dash;
            // The line runs inside the edge. Its corners are a little rounder than those of an exactly parallel line.
            Stroke(canvas, paint, dashes, width: 4, SKRect.Inflate(box, -13, -13), Math.Max(radius - 9, 0));
            paint.PathEffect = null;
        }
        if (style.Light.A > 0)
        {
            // The light line ends before the corners.
            float inset = box.Height * .42f;
            float left = box.Left + inset, right = Math.Max(left, box.Right - inset), y = box.Top + 7;
            Line(canvas, paint, style.Light, width: 3, new(left, y), new(right, y));
        }
        if (style.Outline > 0) Stroke(canvas, paint, style.Ink, style.Outline, box, radius);
    }

    static void Sunk(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        float radius = RadiusIn(style, box);
        canvas.Save();
        canvas.ClipRound(box, radius);
        Fill(canvas, paint, style.Bottom, box);
        // The face begins lower, so that the darker colour remains visible as a shadow along the upper edge.
        const float shadow = 9;
        Solid(canvas, paint, style.Top, SKRect.Create(box.Left, box.Top + shadow, box.Width, box.Height), radius);
        canvas.Restore();
        Stroke(canvas, paint, style.Ink, style.Outline, box, radius);
    }

    // The filled part of a progress bar: a dark tone, over it a lighter one, and a light line.
    static void ProgressFill(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        float height = box.Height;
        Solid(canvas, paint, style.Bottom, box, height / 2);
        float upperHeight = height * .64f;
        Solid(canvas, paint, style.Top, box with { Bottom = box.Top + upperHeight }, upperHeight / 2);
        if (box.Width <= height) return;
        float lineWidth = Math.Max(3, height * .13f), y = box.Top + height * .3f;
        Line(canvas, paint, style.Light, lineWidth, new(box.Left + height * .5f, y), new(box.Right - height * .5f, y));
    }

    static void Switch(SKCanvas canvas, SKPaint paint, SurfaceStyle style, SKRect box)
    {
        Solid(canvas, paint, style.Bottom, box, box.Height / 2);
        // The face leaves a part of the darker colour visible as an edge.
        const float edge = 8;
        float faceTop = style.EdgeAbove ? box.Top + edge : box.Top;
        var face = SKRect.Create(box.Left, faceTop, box.Width, box.Height - edge);
        Solid(canvas, paint, style.Top, face, face.Height / 2);
        Stroke(canvas, paint, style.Ink, style.Outline, box, box.Height / 2);
    }

    static Color Ink => Styles.Surface("panel").Ink;

    static float RadiusIn(SurfaceStyle style, SKRect box) => Math.Min(style.Radius, Math.Min(box.Width, box.Height) / 2);

    static void DrawSprite(SKCanvas canvas, SKPaint paint, Sprite sprite, SKRect box)
    {
        paint.Color = SKColors.White;
        float scaleX = box.Width / sprite.Full.Width;
        float scaleY = box.Height / sprite.Full.Height;
        // The texture lacks the sprite's transparent margins, so its image fills only a part of the box.
        var part = new SKRect(box.Left + (sprite.Box.Left - sprite.Full.Left) * scaleX, box.Top + (sprite.Box.Top - sprite.Full.Top) * scaleY,
            box.Left + (sprite.Box.Right - sprite.Full.Left) * scaleX, box.Top + (sprite.Box.Bottom - sprite.Full.Top) * scaleY);
        canvas.DrawImage(sprite.Texture.Image(context: null), sprite.Texture.PixelsOf(sprite.Area),
            part, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }

    /// <summary>Clips to a rounded rectangle. Disposes its native outline at once, since hundreds of them per second would pile up in memory.</summary>
    internal static void ClipRound(this SKCanvas canvas, SKRect box, float radius, SKClipOperation operation = SKClipOperation.Intersect)
    {
        using var outline = new SKRoundRect(box, radius);
        canvas.ClipRoundRect(outline, operation, antialias: true);
    }

    static void Solid(SKCanvas canvas, SKPaint paint, Color color, SKRect box, float radius)
    {
        radius = Math.Min(radius, Math.Min(box.Width, box.Height) / 2);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = color.ToSkia();
        canvas.DrawRoundRect(box, radius, radius, paint);
    }

    static void Stroke(SKCanvas canvas, SKPaint paint, Color color, float width, SKRect box, float radius)
    {
        radius = Math.Min(radius, Math.Min(box.Width, box.Height) / 2);
        paint.Style = SKPaintStyle.Stroke;
        paint.Color = color.ToSkia();
        paint.StrokeWidth = width;
        canvas.DrawRoundRect(box, radius, radius, paint);
    }

    static void Line(SKCanvas canvas, SKPaint paint, Color color, float width, SKPath path)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.Color = color.ToSkia();
        paint.StrokeWidth = width;
        canvas.DrawPath(path, paint);
    }

    static void Line(SKCanvas canvas, SKPaint paint, Color color, float width, SKPoint from, SKPoint to)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.Color = color.ToSkia();
        paint.StrokeWidth = width;
        canvas.DrawLine(from, to, paint);
    }

    static void Fill(SKCanvas canvas, SKPaint paint, Color color, SKRect box)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.Color = color.ToSkia();
        canvas.DrawRect(box, paint);
    }

    static void Fill(SKCanvas canvas, SKPaint paint, Color color, SKPath path)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.Color = color.ToSkia();
        canvas.DrawPath(path, paint);
    }

    static void Shape(SKCanvas canvas, SKPaint paint, Color color, SKPoint[] corners)
    {
        using var path = Polygon(corners);
        Fill(canvas, paint, color, path);
    }

    static SKPath Polygon(SKPoint[] corners)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, close: true);
        return builder.Detach();
    }
}
