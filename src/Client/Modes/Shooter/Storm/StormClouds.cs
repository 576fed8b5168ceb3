using SkiaSharp;

namespace Client;

/// <summary>Draws clouds along the edge of the safe zone, where it is in view.</summary>
public sealed class StormClouds : Graphic
{
    const float kPixelsPerUnit = 100, kSpacing = 1.25f, kPuffRadius = 0.8f, kSwellSize = 0.16f, kOutlineWidth = 0.08f, kViewMargin = 2;
    /// <summary>Speed of the clouds along the edge, in units per second.</summary>
    const float kDriftSpeed = 0.5f;
    /// <summary>Speed at which each cloud swells and shrinks, in radians per second, and its lead on the cloud before it, in radians.</summary>
    const float kSwellSpeed = 2.2f, kSwellLead = 2.4f;

    static readonly SKPaint sOutline = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsAntialias = true };
    static readonly SKPaint sCloud = new() { Color = new SKColor(0x7A, 0x4F, 0xE0), IsAntialias = true };
    static readonly SKPaint sLight = new() { Color = new SKColor(0xA9, 0x86, 0xFF), IsAntialias = true };

    [Field] SafeZonePicture mZone = null!;
    readonly List<(Vector2 At, float Radius)> mPuffs = [];
    Box mView;
    float mAngle;

    public StormClouds() => Touchable = false;

    public override void Draw(SKCanvas canvas)
    {
        // All outlines lie behind all clouds, so that only the bank of clouds as a whole has an outline.
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X, -at.Y, radius + kOutlineWidth * kPixelsPerUnit, sOutline);
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X, -at.Y, radius, sCloud);
        // A light spot at the upper left of each cloud.
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X - radius / 5, -at.Y - radius / 4, radius / 2, sLight);
    }

    protected override void OnLateFrame()
    {
        mPuffs.Clear();
        bool isZoneEmpty = mZone.Reach.X <= 0;
        if (isZoneEmpty || Camera.Main?.View is not { } view) return;
        mView = new(view.X - kViewMargin, view.Y - kViewMargin, view.Width + 2 * kViewMargin, view.Height + 2 * kViewMargin);
        // The clouds lie just outside the zone, so that they hardly cover it.
        var reach = mZone.Reach + new Vector2(kPuffRadius);
        if (mZone.IsSquare) PlaceAlongSquare(reach);
        else PlaceAlongCircle(reach.X);
    }

    /// <summary>Places clouds along a circle. Their number is a power of two: when it halves, every second cloud disappears and the others stay.</summary>
    void PlaceAlongCircle(float radius)
    {
        int count = (int)BitOperations.RoundUpToPowerOf2((uint)(MathF.Tau * radius / kSpacing));
        mAngle += kDriftSpeed * Clock.Delta / radius;
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(mAngle + MathF.Tau * i / count);
            Add(new Vector2(cos, sin) * radius, i);
        }
    }

    /// <summary>Places clouds along a rectangle, around which they drift anticlockwise.</summary>
    void PlaceAlongSquare(Vector2 reach)
    {
        PlaceAlongSide(middle: new(0, -reach.Y), direction: new(1, 0), halfLength: reach.X);
        PlaceAlongSide(middle: new(-reach.X, 0), direction: new(0, -1), halfLength: reach.Y);
        PlaceAlongSide(middle: new(0, reach.Y), direction: new(-1, 0), halfLength: reach.X);
        PlaceAlongSide(middle: new(reach.X, 0), direction: new(0, 1), halfLength: reach.Y);
    }

    /// <summary>Places clouds along one side of a rectangle: a row that drifts towards one corner, and one cloud in that corner.</summary>
    void PlaceAlongSide(Vector2 middle, Vector2 direction, float halfLength)
    {
        Add(middle + direction * halfLength, number: 0);
        double drifted = kDriftSpeed * Clock.Now;
        // Each cloud keeps its number while it drifts.
        double PlaceOf(int number) => number * kSpacing + drifted;
        // The lowest number of a cloud that has already reached this side.
        int firstNumber = (int)Math.Ceiling((-halfLength - drifted) / kSpacing);
        for (int number = firstNumber; PlaceOf(number) < halfLength; number++)
            Add(middle + direction * (float)PlaceOf(number), number);
    }

    void Add(Vector2 fromCenter, int number)
    {
        var at = mZone.Center + fromCenter;
        if (!mView.Contains(at)) return;
        // The number is part of the phase, so that neighbouring clouds don't swell in step.
        float swell = kSwellSize * (float)Math.Sin(kSwellSpeed * Clock.Now + kSwellLead * number);
        float radius = kPuffRadius + swell;
        mPuffs.Add((Node.ToLocal(at) * kPixelsPerUnit, radius * kPixelsPerUnit));
    }
}
