/*
 * Shows a picture, a logo and a progress bar while a task runs elsewhere. The constructor obtains
 * both images, either of which may be null. ShowDuring then handles window events, draws a frame
 * and waits briefly, in turn, until the task ends. Dispose releases the images, so it must come
 * after ShowDuring.
 */
using SkiaSharp;

namespace Engine;

/// <summary>The loading screen of the window until the engine can draw. The first start takes longer, since it renders all images from their files.</summary>
sealed class BootPicture : IDisposable
{
    const float kWidth = 1920, kHeight = 1080, kLogoTop = 70;
    const float kBandHeight = 154, kBarWidth = 1086, kBarHeight = 70, kBarBottom = 62, kBarInset = 12;

    static readonly SKColor sBandColor = new(0x38, 0x2A, 0x7E), sBarBackground = new(0x15, 0x0E, 0x33), sBarColor = new(0xFF, 0xD2, 0x3F);

    readonly SKImage? mPicture, mLogo;

    internal BootPicture(string content, AppOptions options)
    {
        var builder = new PictureBuilder(PictureCache.OfThisMachine());
        var art = Path.Combine(content, "art");
        mPicture = builder.DrawOne(art, "pictures", options.BootPicture);
        mLogo = builder.DrawOne(art, "pictures", options.BootLogo);
    }

    /// <summary>Shows the loading screen and keeps the window responsive until the work is done.</summary>
    internal void ShowDuring(Task work)
    {
        // Draws at least one frame, even if the work is already done. Wait also paces the loop,
        // and throws if the task failed.
        do
        {
            GameWindow.Pump();
            Draw(PictureBuilder.Progress);
        }
        while (!work.Wait(millisecondsTimeout: 30));
    }

    public void Dispose()
    {
        mPicture?.Dispose();
        mLogo?.Dispose();
    }

    void Draw(float progress)
    {
        // Pump may have closed the window, and a headless game has none. ShowDuring still waits
        // for the work.
        if (GameWindow.Surface is not { } surface) return;
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Black);
        canvas.Save();
        var size = Screen.Pixels;
        // The smaller ratio makes the 1920 x 1080 layout fit. A window of 2560 x 1080 gives scale
        // 1, width 2560 and height 1080, so only the width exceeds the layout.
        float scale = Math.Min(size.X / kWidth, size.Y / kHeight);
        canvas.Scale(scale);
        float width = size.X / scale;
        float height = size.Y / scale;
        if (mPicture != null)
        {
            // The larger ratio leaves no gaps. What sticks out is cut off equally on both sides.
            float cover = Math.Max(width / mPicture.Width, height / mPicture.Height);
            float pictureWidth = mPicture.Width * cover;
            float pictureHeight = mPicture.Height * cover;
            var place = SKRect.Create((width - pictureWidth) / 2, (height - pictureHeight) / 2, pictureWidth, pictureHeight);
            canvas.DrawImage(mPicture, place, new SKSamplingOptions(SKFilterMode.Linear));
        }
        if (mLogo != null)
        {
            var place = SKRect.Create((width - mLogo.Width) / 2, kLogoTop, mLogo.Width, mLogo.Height);
            canvas.DrawImage(mLogo, place, new SKSamplingOptions(SKFilterMode.Linear));
        }
        using var paint = new SKPaint { IsAntialias = true, Color = sBandColor };
        canvas.DrawRect(0, height - kBandHeight, width, kBandHeight, paint);
        if (progress < 1)
        {
            var bar = SKRect.Create((width - kBarWidth) / 2, height - kBarBottom - kBarHeight, kBarWidth, kBarHeight);
            paint.Color = sBarBackground;
            canvas.DrawRoundRect(bar, kBarHeight / 2, kBarHeight / 2, paint);
            // Shrinks the bar from 1086 x 70 to 1062 x 46, so at progress 0 the filled part is a
            // circle 46 wide.
            bar.Inflate(-kBarInset, -kBarInset);
            // The filled part is never narrower than high, so that both of its ends stay round.
            bar.Right = bar.Left + Math.Max(bar.Height, bar.Width * progress);
            paint.Color = sBarColor;
            canvas.DrawRoundRect(bar, bar.Height / 2, bar.Height / 2, paint);
        }
        // Otherwise the scale would multiply with that of the next frame.
        canvas.Restore();
        GameWindow.Present();
    }
}
