using SkiaSharp;

namespace Client;

/// <summary>The storm on the ground: a wall of cloud round the safe circle, dashes round the next one.</summary>
public sealed class Storm : Graphic
{
    const float kUnit = 100, kFar = 30000;

    static readonly SKPaint sCloud = new() { Color = new SKColor(0x3A, 0x1F, 0xA0, 168), IsStroke = true };
    static readonly SKPaint sRim = new() { Color = new SKColor(0x7A, 0x4F, 0xE0), IsStroke = true, StrokeWidth = 70, IsAntialias = true };
    static readonly SKPaint sInk = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsStroke = true, StrokeWidth = 9, IsAntialias = true };
    static readonly SKPaint sNext = new()
    {
        Color = SKColors.White, IsStroke = true, StrokeWidth = 14, IsAntialias = true, PathEffect = SKPathEffect.CreateDash([70, 50], 0),
    };

    const float kNearest = 4, kFaceOut = 1.6f;

    [Field] Node? mFace;

    Vector2 mCenter, mNextCenter;
    float mRadius, mNextRadius;

    public Storm() => Touchable = false;

    public void Show(Vector2 center, float radius, Vector2 nextCenter, float nextRadius) =>
        (mCenter, mRadius, mNextCenter, mNextRadius) = (center, radius, nextCenter, nextRadius);

    protected override void OnFrame()
    {
        if (!mFace.IsAlive() || Camera.Main is not { } camera) return;
        // it stares at who is nearest, but never sits on him
        var way = camera.Node.WorldPosition - mCenter;
        float distance = way.Length();
        bool shown = mRadius > 2 && distance > 0.1f && mRadius - distance > kNearest;
        if (mFace.Active != shown) mFace.Active = shown;
        if (shown) mFace.WorldPosition = mCenter + way / distance * (mRadius + kFaceOut);
    }

    public override void Draw(SKCanvas canvas)
    {
        if (mRadius <= 0) return;
        var (middle, radius) = (Place(mCenter), mRadius * kUnit);
        // a ring so thick that nobody sees its other edge
        sCloud.StrokeWidth = kFar;
        canvas.DrawCircle(middle, radius + kFar / 2, sCloud);
        canvas.DrawCircle(middle, radius + 30, sRim);
        canvas.DrawCircle(middle, radius - 5, sInk);
        if (mNextRadius > 0 && mNextRadius < mRadius - 0.5f) canvas.DrawCircle(Place(mNextCenter), mNextRadius * kUnit, sNext);
    }

    SKPoint Place(Vector2 world)
    {
        var at = Node.ToLocal(world);
        return new(at.X * kUnit, -at.Y * kUnit);
    }
}
