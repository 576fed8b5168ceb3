using SkiaSharp;

namespace Client;

/// <summary>Darkens everything outside the safe zone, and shows lightning there.</summary>
public sealed class StormShade : SafeZonePicture
{
    const float kShadeWidth = 30000, kFlashInterval = 0.18f;

    static readonly SKPaint sShade = new() { Color = new SKColor(0x3A, 0x1F, 0xA0, 128), IsStroke = true, StrokeWidth = kShadeWidth };

    [Field] Particles mLightning = null!;
    double mNextFlash;

    /// <summary>Draws the shade as a line around the zone, so thick that its outer edge is never in view.</summary>
    public override void Draw(SKCanvas canvas) => Outline(canvas, outside: kShadeWidth / 2, sShade);

    protected override void OnFrame()
    {
        bool hasZone = Reach.X > 0;
        if (Clock.Now < mNextFlash || !hasZone || Camera.Main?.View is not { } view) return;
        mNextFlash = Clock.Now + kFlashInterval;
        var at = new Vector2(view.X + Random.Shared.NextSingle() * view.Width, view.Y + Random.Shared.NextSingle() * view.Height);
        if (IsSafe(at)) return;
        mLightning.Node.WorldPosition = at;
        mLightning.Play();
    }
}
