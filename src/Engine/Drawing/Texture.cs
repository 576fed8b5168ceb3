using System.Buffers.Binary;
using SkiaSharp;

namespace Engine;

/// <summary>A picture as a grid of pixels: read from a file, written by code or drawn by a camera.</summary>
public class Texture
{
    // of whole pixels something is always left over
    const float kSlightly = .01f;

    readonly Func<float, Page>? mLoad;
    readonly Func<float>? mNeededFineness;
    readonly bool mMipmaps;
    readonly Lock mLoading = new();
    int mWidth, mHeight, mIsAsked;
    uint[]? mPixels; // rows from the bottom, RRGGBBAA
    SKBitmap? mBitmap; // what mPixels looks like to the renderer
    SKImage? mImage;
    SKImage? mUploaded;
    SKShader? mShader;
    Filling? mFilling;
    SKSize mFineness = new(1, 1);

    public Texture(int width, int height)
    {
        (mWidth, mHeight) = (width, height);
        mPixels = new uint[width * height];
    }

    internal Texture(SKImage image, bool mipmaps = false)
    {
        (mImage, mWidth, mHeight, mMipmaps) = (image, image.Width, image.Height, mipmaps);
        if (mipmaps) mFilling = Filling.Of(image);
    }

    /// <summary>A page of pictures: read when first shown, and again after it gave its memory back.</summary>
    /// <param name="load">Reads it with so many pixels to one that was drawn.</param>
    /// <param name="fineness">Asked at each reading: how many of them the window can show.</param>
    internal Texture(Func<float, Page> load, bool mipmaps, Func<float> fineness) => (mLoad, mMipmaps, mNeededFineness) = (load, mipmaps, fineness);

    /// <summary>What was read of a page, and how large the whole one is.</summary>
    internal readonly record struct Page(SKImage Image, int Width, int Height);

    public int Width { get { Prepare(); return mWidth; } }
    public int Height { get { Prepare(); return mHeight; } }

    /// <summary>Rows from the bottom, RRGGBBAA. Tell <see cref="Changed"/> which part you wrote.</summary>
    public Span<uint> Pixels => mPixels ??= ReadPixels();

    /// <summary>Prints and what code writes: nobody needs to wait for them.</summary>
    bool IsSmall => mLoad == null && !mMipmaps;

    /// <summary>The frame in which it was last drawn.</summary>
    internal int LastUsed { get; set; }

    internal long LoadedPixels => mImage == null ? 0 : (long)(mWidth * mFineness.Width * mHeight * mFineness.Height);

    /// <summary>The window has grown and would show more of it than was read.</summary>
    internal bool IsTooCoarse => mImage != null && mFineness.Width < 1 && mNeededFineness!() > mFineness.Width + kSlightly;

    /// <summary>Where an area lies on its <see cref="Image"/>: places on it count as if it were whole.</summary>
    internal SKRect PixelsOf(in SKRect area) => mFineness.Width == 1
        ? area
        : new(area.Left * mFineness.Width, area.Top * mFineness.Height, area.Right * mFineness.Width, area.Bottom * mFineness.Height);

    /// <summary>The parts of an area that hold anything; null: draw all of it.</summary>
    internal SKRect[]? FilledPartsOf(in SKRect area) => mFilling?.PartsOf(area);

    /// <summary>Reads PNG, JPEG or WebP; null if it is none of them.</summary>
    public static Texture? Read(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var encoded = SKImage.FromEncodedData(data);
        return encoded?.ToRasterImage(true) is { } image ? new(image) : null;
    }

    public byte[] ToPng()
    {
        using var file = Raster().Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    internal byte[] ToPng(SKRect area)
    {
        // a small window has read it smaller
        using var whole = mLoad?.Invoke(1).Image;
        using var part = (whole ?? Raster()).Subset(SKRectI.Round(area));
        using var file = part.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    /// <summary>Shows what code wrote into a part of <see cref="Pixels"/>, counted from the lower left corner.</summary>
    public void Changed(int x, int y, int width, int height)
    {
        var pixels = Pixels;
        bool isNew = mBitmap == null;
        mBitmap ??= new(new SKImageInfo(mWidth, mHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (isNew) (x, y, width, height) = (0, 0, mWidth, mHeight);
        int right = Math.Min(x + width, mWidth), top = Math.Min(y + height, mHeight);
        (x, y) = (Math.Max(x, 0), Math.Max(y, 0));
        if (x >= right) return;
        unsafe
        {
            for (; y < top; y++)
            {
                var row = new Span<uint>((uint*)mBitmap.GetPixels() + (mHeight - 1 - y) * mWidth, mWidth);
                BinaryPrimitives.ReverseEndianness(pixels.Slice(y * mWidth + x, right - x), row[x..right]);
            }
        }
        Show(SKImage.FromBitmap(mBitmap));
    }

    /// <summary>Shows all that code wrote, and keeps nothing for writing more: that would be three times the memory.</summary>
    public void Finish()
    {
        Changed(0, 0, mWidth, mHeight);
        mBitmap!.Dispose();
        (mBitmap, mPixels) = (null, null);
    }

    /// <summary>Makes sure that it is in memory; any thread may do this.</summary>
    internal void Prepare()
    {
        if (mLoad == null || mImage != null) return;
        lock (mLoading)
        {
            if (mImage != null) return;
            var (image, width, height) = Read(mLoad, mNeededFineness!);
            (mWidth, mHeight) = (width, height);
            mFineness = new((float)image.Width / width, (float)image.Height / height);
            LastUsed = Renderer.Frame;
            mFilling ??= Filling.Of(image, mFineness.Width);
            mImage = image;
        }
    }

    static Page Read(Func<float, Page> load, Func<float> needed)
    {
        float fineness = needed();
        var page = load(fineness);
        if (needed() <= fineness) return page;
        // the window has grown meanwhile
        page.Image.Dispose();
        return Read(load, needed);
    }

    /// <summary>The same on a worker, before somebody draws it; without a window nobody will.</summary>
    internal void PrepareLater()
    {
        if (!GameWindow.IsOpen || mLoad == null || mImage != null || Interlocked.Exchange(ref mIsAsked, 1) == 1) return;
        Task.Run(() =>
        {
            try { Prepare(); }
            finally { Volatile.Write(ref mIsAsked, 0); }
            Renderer.UploadLater(this);
        }).Forget();
    }

    /// <summary>Whether it can be drawn without holding up the frame; if not, it soon can.</summary>
    internal bool IsReady(GRContext? context)
    {
        if (IsSmall || mUploaded != null) return true;
        if (mImage != null) return context == null || Renderer.MayUpload;
        PrepareLater();
        return false;
    }

    /// <summary>Whether drawing it costs nothing any more; if not, it is on its way.</summary>
    internal bool IsThere(GRContext? context)
    {
        if (IsSmall || mUploaded != null) return true;
        if (mImage == null) PrepareLater();
        else if (context == null) return true;
        else Renderer.UploadLater(this);
        return false;
    }

    /// <summary>Takes it to the graphics card before somebody draws it.</summary>
    internal void Upload(GRContext context)
    {
        if (mImage == null) return;
        LastUsed = Renderer.Frame;
        Image(context);
    }

    /// <summary>The picture as the renderer wants it: on the graphics card where there is one.</summary>
    internal SKImage Image(GRContext? context)
    {
        if (context == null) return Raster();
        if (mUploaded != null) return mUploaded;
        var raster = Raster(keep: false);
        Renderer.Uploading.Start();
        mUploaded = raster.IsTextureBacked ? raster : raster.ToTextureImage(context, mMipmaps) ?? raster;
        Renderer.Uploading.Stop();
        if (mBitmap != null || mUploaded == raster) return mUploaded;
        // code seldom reads it again, and it is twice the memory
        raster.Dispose();
        return mImage = mUploaded;
    }

    /// <summary>Pages are shown much smaller than drawn, all else about as it is.</summary>
    internal SKSamplingOptions Sampling => new(SKFilterMode.Linear, mMipmaps ? SKMipmapMode.Linear : SKMipmapMode.None);

    internal SKShader Shader(GRContext? context) =>
        mShader ??= Image(context).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp,
            Sampling, SKMatrix.CreateScale(1 / mFineness.Width, 1 / mFineness.Height));

    /// <summary>Takes over a new picture of the same size.</summary>
    internal void Show(SKImage image)
    {
        Forget();
        mImage = image;
    }

    /// <summary>Gives the memory back. Only a page can be drawn again.</summary>
    internal void Forget()
    {
        mShader?.Dispose();
        if (mUploaded != mImage) mUploaded?.Dispose();
        mImage?.Dispose();
        (mShader, mUploaded, mImage) = (null, null, null);
    }

    SKImage Raster(bool keep = true)
    {
        Prepare();
        if (mImage == null) Changed(0, 0, mWidth, mHeight);
        return keep && mImage is { IsTextureBacked: true } ? mImage.ToRasterImage(true) : mImage!;
    }

    uint[] ReadPixels()
    {
        Prepare();
        var info = new SKImageInfo(mWidth, mHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        Raster().ReadPixels(info, bitmap.GetPixels(), info.RowBytes, 0, 0);
        var pixels = new uint[mWidth * mHeight];
        unsafe
        {
            for (int y = 0; y < mHeight; y++)
                BinaryPrimitives.ReverseEndianness(new ReadOnlySpan<uint>((uint*)bitmap.GetPixels() + (mHeight - 1 - y) * mWidth, mWidth),
                    pixels.AsSpan(y * mWidth, mWidth));
        }
        return pixels;
    }
}
