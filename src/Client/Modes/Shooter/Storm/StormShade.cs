using SkiaSharp;

namespace Client;

/// <summary>The gloom over all that lies outside the safe zone, and the lightning in it.</summary>
public sealed class StormShade : SafeZonePicture
{
    const float kFar = 30000, kBetweenFlashes = 0.18f;

    static readonly SKPaint sGloom = new() { Color = new SKColor(0x3A, 0x1F, 0xA0, 128), IsStroke = true, StrokeWidth = kFar };

    [Field] Particles mLightning = null!;
    double mNextFlash;

    /// <summary>A line so thick that nobody sees its other edge.</summary>
    public override void Draw(SKCanvas canvas) => Outline(canvas, kFar / 2, sGloom);

    protected override void OnFrame()
    {
        if (Clock.Now < mNextFlash || Reach.X <= 0 || Camera.Main?.View is not { } view) return;
        mNextFlash = Clock.Now + kBetweenFlashes;
        var at = new Vector2(view.X + Random.Shared.NextSingle() * view.Width, view.Y + Random.Shared.NextSingle() * view.Height);
        if (IsSafe(at)) return;
        mLightning.Node.WorldPosition = at;
        mLightning.Play();
    }
}
