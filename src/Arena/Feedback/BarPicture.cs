using Engine;
using SkiaSharp;

namespace Arena;

/// <summary>Draws a bar in the rectangle of its node. If the node has none, the bar has a fixed size, as over the heads of figures.</summary>
sealed class BarPicture : Graphic
{
    const float kWidth = 168, kHeight = 27, kBorder = 6, kPartLineWidth = 3;

    /// <summary>Rate at which the white part shrinks, per second.</summary>
    const float kLossFadeRate = 1.6f;

    /// <summary>Length of the white part, as a share of the bar, below which it no longer shrinks more slowly.</summary>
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
        var frame = Extent;
        var value = Math.Clamp(Of.Value, 0, 1);
        // A share that was just lost stays white for a moment. The white part shrinks more slowly towards the end.
        var elapsed = (float)(Clock.Now - mDrawnAt);
        var faded = kLossFadeRate * elapsed * MathF.Max(kMinFadingLoss, mWhiteEnd - value);
        mWhiteEnd = MathF.Max(value, mWhiteEnd - faded);
        mDrawnAt = Clock.Now;

        FillRounded(canvas, frame, sBorder);
        frame.Inflate(-kBorder, -kBorder);
        FillRounded(canvas, frame, sTrack);
        if (mWhiteEnd > value + kMinVisibleLoss) FillRounded(canvas, Part(frame, mWhiteEnd), SKColors.White);
        if (value > 0)
        {
            var full = Part(frame, value);
            var color = ToSkia(Of.Color);
            // The lower edge is darker, so that the bar looks round.
            FillRounded(canvas, full, Mix(color, sBorder, 0.28f));
            FillRounded(canvas, new SKRect(full.Left, full.Top, full.Right, full.Top + full.Height * 0.64f), color);
            bool hasRoomForShine = full.Width > full.Height * 1.5f;
            if (hasRoomForShine)
            {
                var margin = full.Height * 0.4f;
                var shine = SKRect.Create(full.Left + margin, full.Top + full.Height * 0.2f, full.Width - 2 * margin, full.Height * 0.14f);
                FillRounded(canvas, shine, Mix(color, SKColors.White, 0.7f));
            }
        }
        for (int i = 1; i < Of.Parts; i++)
        {
            var middle = frame.Left + frame.Width * i / Of.Parts;
            sPaint.Color = sBorder;
            canvas.DrawRect(SKRect.Create(middle - kPartLineWidth / 2, frame.Top, kPartLineWidth, frame.Height), sPaint);
        }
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
