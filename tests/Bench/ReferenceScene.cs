using Engine;
using SkiaSharp;

namespace Bench;

/// <summary>
/// The scene that all times of frames are compared with: 1,700 sprites, 60 panels and 80 texts, drawn without the engine. It must never change, so that
/// old results stay comparable.
/// </summary>
sealed class ReferenceScene : IDisposable
{
    const int kSprites = 1700, kPanels = 60, kTexts = 80;

    readonly SKImage mAtlas;
    readonly SKImage[] mPanels = new SKImage[kPanels], mTexts = new SKImage[kTexts];
    readonly SKRect[] mAreas = new SKRect[kSprites];
    readonly SKRotationScaleMatrix[] mPlaces = new SKRotationScaleMatrix[kSprites];
    readonly SKPaint mPaint = new();

    internal ReferenceScene(GRContext? context)
    {
        const int cell = 64, columns = 16;
        mAtlas = Paint(context, cell * columns, cell * columns, canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true };
            for (int i = 0; i < columns * columns; i++)
            {
                paint.Color = SKColor.FromHsl(i * 7 % 360, 70, 55);
                int column = i % columns, row = i / columns;
                canvas.DrawCircle(column * cell + cell / 2, row * cell + cell / 2, cell / 2 - 3, paint);
            }
        });
        for (int i = 0; i < kSprites; i++)
        {
            // There are more sprites than cells, so the cells are used again from the first row on.
            int column = i % columns, row = i / columns % columns;
            mAreas[i] = SKRect.Create(column * cell, row * cell, cell, cell);
        }
        for (int i = 0; i < kPanels; i++)
            mPanels[i] = Paint(context, width: 180, height: 90, canvas =>
            {
                using var paint = new SKPaint { IsAntialias = true, Color = SKColor.FromHsl(i * 6, 60, 40) };
                canvas.DrawRoundRect(new SKRect(2, 2, 178, 88), 20, 20, paint);
            });
        for (int i = 0; i < kTexts; i++)
            mTexts[i] = Paint(context, width: 120, height: 32, canvas =>
            {
                using var font = new SKFont(SKTypeface.Default, 24);
                using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
                canvas.DrawText($"Text {i}", 4, 24, SKTextAlign.Left, font, paint);
            });
    }

    internal void Draw(SKCanvas canvas, int frame)
    {
        canvas.Clear(SKColors.DarkSlateBlue);
        // The sprites are scattered over 1280 x 720 pixels, and each turns around its centre.
        for (int i = 0; i < kSprites; i++)
            mPlaces[i] = SKRotationScaleMatrix.Create(scale: .6f, radians: frame * .01f + i, tx: i * 37 % 1280, ty: i * 91 % 720, anchorX: 32, anchorY: 32);
        canvas.DrawAtlas(mAtlas, mAreas, mPlaces, new SKSamplingOptions(SKFilterMode.Linear), mPaint);
        // Panels and texts stand in rows of ten, and move a little in each frame.
        int shift = frame % 3;
        for (int i = 0; i < kPanels; i++)
            canvas.DrawImage(mPanels[i], i % 10 * 125, i / 10 * 115 + shift, new SKSamplingOptions(SKFilterMode.Linear), mPaint);
        for (int i = 0; i < kTexts; i++)
            canvas.DrawImage(mTexts[i], i % 10 * 125 + 10, i / 10 * 88 + shift, new SKSamplingOptions(SKFilterMode.Linear), mPaint);
    }

    public void Dispose()
    {
        mAtlas.Dispose();
        foreach (var image in (ReadOnlySpan<SKImage>)[.. mPanels, .. mTexts]) image.Dispose();
        mPaint.Dispose();
    }

    static SKImage Paint(GRContext? context, int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        draw(surface.Canvas);
        var image = surface.Snapshot();
        return context == null ? image : image.ToTextureImage(context);
    }
}
