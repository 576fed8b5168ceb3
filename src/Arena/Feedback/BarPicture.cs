using Engine;
using SkiaSharp;

namespace Arena;

/// <summary>Draws a bar in the rectangle of its node. If the node has none, the bar has a fixed size, as over the heads of figures.</summary>
sealed class BarPicture : Graphic
{
    const float kWidth = 168, kHeight = 27, kBorder = 6, kPartLineWidth = 3;

    /// <summary>Rate at which the white part shrinks, per second.</summary>
    const float kLossFadeRate = 1.6f;

    /// <summary>Length of the white part, as a share of the bar, below which it shrinks at a constant speed.</summary>
    const float kMinFadingLoss = 0.15f;

    /// <summary>Length of the white part, as a share of the bar, from which it is drawn.</summary>
    const float kMinVisibleLoss = 0.005f;

    static readonly SKPaint sPaint = new() { IsAntialias = true };
    static readonly SKRect sOverHead = SKRect.Create(-kWidth / 2, -kHeight / 2, kWidth, kHeight);
    static readonly SKColor sBorder = new(0x1B, 0x14, 0x30), sTrack = new(0x15, 0x0E, 0x33);

    /// <summary>End of the white part, as a share of the bar.</summary>
    float mWhiteEnd = 1;
    double mDrawnAt;

    public BarPicture()
    {
        SortLayer = "Top";
        Touchable = false;
    }

    public Bar? Of { get; set; }

    internal override SKRect Extent => Node.Rect is null ? sOverHead : base.Extent;

    public override void Draw(SKCanvas canvas)
    {
        if (!Of.IsAlive() || !Of.Shown) return;
        var value = Math.Clamp(Of.Value, 0, 1);
        ShrinkWhitePart(value);

        var frame = Extent;
        FillRounded(canvas, frame, sBorder);
        var track = SKRect.Inflate(frame, -kBorder, -kBorder);
        FillRounded(canvas, track, sTrack);
        if (mWhiteEnd > value + kMinVisibleLoss) FillRounded(canvas, Part(track, mWhiteEnd), SKColors.White);
        if (value > 0) DrawFilledPart(canvas, Part(track, value), ToSkia(Of.Color));
        for (int i = 1; i < Of.Parts; i++)
        {
            var middle = track.Left + track.Width * i / Of.Parts;
            sPaint.Color = sBorder;
            canvas.DrawRect(SKRect.Create(middle - kPartLineWidth / 2, track.Top, kPartLineWidth, track.Height), sPaint);
        }
    }

    /// <summary>Shrinks the white part, which shows for a moment what was just lost. It shrinks more slowly towards the end.</summary>
    void ShrinkWhitePart(float value)
    {
        var elapsed = (float)(Clock.Now - mDrawnAt);
        var faded = kLossFadeRate * elapsed * MathF.Max(kMinFadingLoss, mWhiteEnd - value);
        mWhiteEnd = MathF.Max(value, mWhiteEnd - faded);
        mDrawnAt = Clock.Now;
    }

    static void DrawFilledPart(SKCanvas canvas, SKRect box, SKColor color)
    {
        // The lower edge is darker, so that the bar looks round.
        FillRounded(canvas, box, Mix(color, sBorder, 0.28f));
        FillRounded(canvas, new SKRect(box.Left, box.Top, box.Right, box.Top + box.Height * 0.64f), color);
        bool hasRoomForShine = box.Width > box.Height * 1.5f;
        if (!hasRoomForShine) return;
        var margin = box.Height * 0.4f;
        var shine = SKRect.Create(box.Left + margin, box.Top + box.Height * 0.2f, box.Width - 2 * margin, box.Height * 0.14f);
        FillRounded(canvas, shine, Mix(color, SKColors.White, 0.7f));
    }

    /// <summary>The left part of a bar. Even a tiny share is wide enough to be seen.</summary>
    static SKRect Part(SKRect frame, float share) => SKRect.Create(frame.Left, frame.Top, MathF.Max(frame.Height * 0.6f, frame.Width * share), frame.Height);

    static void FillRounded(SKCanvas canvas, SKRect box, SKColor color)
    {
        sPaint.Color = color;
        var radius = MathF.Min(box.Height, box.Width) / 2;
        canvas.DrawRoundRect(box, radius, radius, sPaint);
    }

    static SKColor ToSkia(Color color) => new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255));

    static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share),
        (byte)(a.Green + (b.Green - a.Green) * share),
        (byte)(a.Blue + (b.Blue - a.Blue) * share));
}
