using SkiaSharp;

namespace Engine;

/// <summary>What the window shows until the game can draw by itself; at the very first start, while all pictures are made, that takes a while.</summary>
sealed class BootPicture : IDisposable
{
    const float kHeight = 1080, kBand = 154, kBarWidth = 1086, kBarHeight = 70, kBarLow = 62;

    static readonly SKColor sBandColor = new(0x38, 0x2A, 0x7E), sWell = new(0x15, 0x0E, 0x33), sBar = new(0xFF, 0xD2, 0x3F);

    readonly SKImage? mPicture, mLogo;

    internal BootPicture(string content, AppOptions options)
    {
        var builder = new PictureBuilder(PictureCache.OfThisMachine());
        var art = Path.Combine(content, "art");
        mPicture = builder.DrawOne(art, "pictures", options.BootPicture);
        mLogo = builder.DrawOne(art, "pictures", options.BootLogo);
    }

    /// <summary>Keeps the window alive while the work is done elsewhere.</summary>
    internal void ShowDuring(Task work)
    {
        do
        {
            GameWindow.Pump();
            Draw(PictureBuilder.Progress);
        }
        while (!work.Wait(30));
    }

    public void Dispose()
    {
        mPicture?.Dispose();
        mLogo?.Dispose();
    }

    void Draw(float progress)
    {
        if (GameWindow.Surface is not { } surface) return;
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Black);
        canvas.Save();
        var size = Screen.Pixels;
        float scale = Math.Min(size.X / 1920, size.Y / kHeight);
        canvas.Scale(scale);
        var (width, height) = (size.X / scale, size.Y / scale);
        if (mPicture != null)
        {
            float cover = Math.Max(width / mPicture.Width, height / mPicture.Height);
            canvas.DrawImage(mPicture,
                SKRect.Create((width - mPicture.Width * cover) / 2, (height - mPicture.Height * cover) / 2, mPicture.Width * cover, mPicture.Height * cover),
                new SKSamplingOptions(SKFilterMode.Linear));
        }
        if (mLogo != null) canvas.DrawImage(
            mLogo, SKRect.Create((width - mLogo.Width) / 2, 70, mLogo.Width, mLogo.Height), new SKSamplingOptions(SKFilterMode.Linear));
        using var paint = new SKPaint { IsAntialias = true, Color = sBandColor };
        canvas.DrawRect(0, height - kBand, width, kBand, paint);
        if (progress < 1)
        {
            var bar = SKRect.Create((width - kBarWidth) / 2, height - kBarLow - kBarHeight, kBarWidth, kBarHeight);
            paint.Color = sWell;
            canvas.DrawRoundRect(bar, kBarHeight / 2, kBarHeight / 2, paint);
            bar.Inflate(-12, -12);
            bar.Right = bar.Left + Math.Max(bar.Height, bar.Width * progress);
            paint.Color = sBar;
            canvas.DrawRoundRect(bar, bar.Height / 2, bar.Height / 2, paint);
        }
        canvas.Restore();
        GameWindow.Present();
    }
}
