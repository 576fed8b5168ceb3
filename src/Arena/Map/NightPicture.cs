using System.Numerics;
using Engine;
using SkiaSharp;

namespace Arena;

/// <summary>Darkens a map except around <see cref="MapView.Me"/> and the lamps. If the player's sight is limited, darkens only what is out of sight.</summary>
sealed class NightPicture : Graphic
{
    // The night has soft edges, so a low resolution is enough.
    const int kWidth = 240, kHeight = 135;
    /// <summary>Greatest opacity beyond the player's sight. With 1, all steps of <see cref="BeyondSight"/> would be equally dark.</summary>
    const float kDarkest = 0.99f;

    static readonly SKPaint sCut = new() { BlendMode = SKBlendMode.DstOut };
    static readonly SKSamplingOptions sSoft = new(SKFilterMode.Linear);

    readonly BeyondSight mBeyond = new();
    SKSurface? mSurface;
    SKImage? mHole;

    public NightPicture()
    {
        SortLayer = "Dark";
        Touchable = false;
    }

    /// <summary>The map. Its layout always has a `Dark`, since other maps don't get this graphic.</summary>
    public MapView? Of { get; set; }
    public Color Tint { get; set; }

    public override void Draw(SKCanvas canvas)
    {
        if (!Of.IsAlive() || Of.Layout is not { } layout || Of.Darkness <= 0) return;
        if (Camera.Main is not { } camera) return;
        var view = camera.View;
        var place = Node.WorldPosition;
        float left = view.X - place.X;
        float right = view.X + view.Width - place.X;
        float bottom = view.Y - place.Y;
        float top = view.Y + view.Height - place.Y;
        var frame = new SKRect(left * kUnit, -top * kUnit, right * kUnit, -bottom * kUnit);
        // A scene has one sight at most. Its outline is empty while the player sees everything.
        var sight = Sight.All.Count > 0 ? Sight.All[0] : null;
        if (sight is { Points.Length: > 2 })
        {
            mBeyond.Draw(canvas, frame, sight, place, Tint, MathF.Min(kDarkest, Of.Darkness));
            return;
        }
        // A map without any light is only dark beyond the player's sight.
        bool hasLight = layout.Dark!.Player > 0 || layout.Lights.Length > 0;
        if (hasLight) DrawWithHoles(canvas, frame, view, place);
    }

    protected override void OnDestroyed()
    {
        mSurface?.Dispose();
        mHole?.Dispose();
    }

    void DrawWithHoles(SKCanvas canvas, SKRect frame, Box view, Vector2 place)
    {
        mSurface ??= SKSurface.Create(new SKImageInfo(kWidth, kHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
        mHole ??= MakeHole();
        var night = mSurface.Canvas;
        night.Clear((Tint with { A = Of!.Darkness }).ToSkia());
        if (Of.Me.IsAlive() && Of.Layout!.Dark!.Player > 0) Cut(Of.Me.WorldPosition, Of.Layout.Dark.Player);
        foreach (var light in Of.Layout!.Lights) Cut(place + light.At, light.R);
        foreach (var light in Light.All) Cut(light.Node.WorldPosition, light.Radius);
        using var image = mSurface.Snapshot();
        canvas.DrawImage(image, frame, sSoft);

        void Cut(Vector2 at, float radius)
        {
            bool isBeside = at.X + radius < view.X || at.X - radius > view.X + view.Width;
            bool isAboveOrBelow = at.Y + radius < view.Y || at.Y - radius > view.Y + view.Height;
            if (isBeside || isAboveOrBelow) return;
            float scaleX = kWidth / view.Width;
            float scaleY = kHeight / view.Height;
            float left = at.X - radius - view.X;
            float top = view.Y + view.Height - at.Y - radius;
            var hole = SKRect.Create(left * scaleX, top * scaleY, 2 * radius * scaleX, 2 * radius * scaleY);
            night.DrawImage(mHole, hole, sSoft, sCut);
        }
    }

    /// <summary>Draws the hole that a lamp makes: it removes all of the night in its middle, 78 % at 0.45 of the radius, and nothing at the rim.</summary>
    static SKImage MakeHole()
    {
        const int size = 128;
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        using var paint = new SKPaint();
        paint.Shader = SKShader.CreateRadialGradient(new SKPoint(size / 2f, size / 2f), size / 2f,
            [SKColors.Black, SKColors.Black.WithAlpha(199), SKColors.Black.WithAlpha(0)], [0, 0.45f, 1], SKShaderTileMode.Clamp);
        surface.Canvas.DrawRect(0, 0, size, size, paint);
        return surface.Snapshot();
    }
}
