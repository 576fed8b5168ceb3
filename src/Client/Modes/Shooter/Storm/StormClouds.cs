using SkiaSharp;

namespace Client;

/// <summary>The clouds that roll along the edge of the safe zone, as far as it is in view.</summary>
public sealed class StormClouds : Graphic
{
    const float kUnit = 100, kApart = 1.25f, kPuff = 0.8f, kSwell = 0.16f, kInk = 0.08f, kBeyondView = 2;
    /// <summary>Units a second along the edge.</summary>
    const float kDrifts = 0.5f;

    static readonly SKPaint sInk = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsAntialias = true };
    static readonly SKPaint sCloud = new() { Color = new SKColor(0x7A, 0x4F, 0xE0), IsAntialias = true };
    static readonly SKPaint sLight = new() { Color = new SKColor(0xA9, 0x86, 0xFF), IsAntialias = true };

    [Field] SafeZonePicture mZone = null!;
    readonly List<(Vector2 At, float Radius)> mPuffs = [];
    Box mView;
    float mTurned;

    public StormClouds() => Touchable = false;

    public override void Draw(SKCanvas canvas)
    {
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X, -at.Y, radius + kInk * kUnit, sInk);
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X, -at.Y, radius, sCloud);
        foreach (var (at, radius) in mPuffs) canvas.DrawCircle(at.X - radius / 5, -at.Y - radius / 4, radius / 2, sLight);
    }

    protected override void OnLateFrame()
    {
        mPuffs.Clear();
        if (mZone.Reach.X <= 0 || Camera.Main?.View is not { } view) return;
        mView = new(view.X - kBeyondView, view.Y - kBeyondView, view.Width + 2 * kBeyondView, view.Height + 2 * kBeyondView);
        // the clouds lie outside: who touches none is safe
        var reach = mZone.Reach + new Vector2(kPuff);
        if (mZone.IsSquare) LineSquare(reach);
        else LineCircle(reach.X);
    }

    /// <summary>Their number is only ever halved, so that they keep their places while the circle shrinks.</summary>
    void LineCircle(float radius)
    {
        int count = (int)BitOperations.RoundUpToPowerOf2((uint)(MathF.Tau * radius / kApart));
        mTurned += kDrifts * Clock.Delta / radius;
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(mTurned + MathF.Tau * i / count);
            Add(new Vector2(cos, sin) * radius, i);
        }
    }

    void LineSquare(Vector2 reach)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            LineSide(new(0, side * reach.Y), new(-side, 0), reach.X);
            LineSide(new(side * reach.X, 0), new(0, side), reach.Y);
        }
    }

    void LineSide(Vector2 middle, Vector2 along, float reach)
    {
        double drifted = kDrifts * Clock.Now;
        Add(middle + along * reach, 0);
        for (int i = (int)Math.Ceiling((-reach - drifted) / kApart); i * kApart + drifted < reach; i++) Add(middle + along * (float)(i * kApart + drifted), i);
    }

    void Add(Vector2 fromCenter, int number)
    {
        var at = mZone.Center + fromCenter;
        if (mView.Contains(at)) mPuffs.Add((Node.ToLocal(at) * kUnit, (kPuff + kSwell * (float)Math.Sin(2.2f * Clock.Now + 2.4f * number)) * kUnit));
    }
}
