using System.Buffers.Binary;
using SkiaSharp;

namespace Engine;

/// <summary>An image in memory: read from a file, written by code or drawn by a camera.</summary>
public class Texture
{
    // Tolerance for scales, since sizes are rounded to whole pixels.
    const float kScaleTolerance = .01f;

    readonly Func<float, Page>? mLoad;
    readonly Func<float>? mNeededFineness;
    readonly bool mMipmaps;
    readonly Lock mLoading = new();
    int mWidth, mHeight;
    int mIsRequested; // 1 until the worker thread that was asked to load the image has done so
    uint[]? mPixels; // rows from the bottom, RRGGBBAA
    SKBitmap? mBitmap; // copy of mPixels in the format of the renderer
    SKImage? mImage;
    SKImage? mImageToDraw; // used with a graphics card: the uploaded image, or mImage if the upload failed; null until it is needed
    SKShader? mShader;
    Filling? mFilling;
    SKSize mFineness = new(1, 1); // scale at which the image was loaded

    public Texture(int width, int height)
    {
        mWidth = width;
        mHeight = height;
        mPixels = new uint[width * height];
    }

    internal Texture(SKImage image, bool mipmaps = false)
    {
        mImage = image;
        mWidth = image.Width;
        mHeight = image.Height;
        mMipmaps = mipmaps;
        if (mipmaps) mFilling = Filling.Of(image);
    }

    /// <summary>A page of images, which is read when it is first needed, and again after its memory was released.</summary>
    /// <param name="load">Reads the page at a scale, where 1 is its full size.</param>
    /// <param name="fineness">Returns the scale that the window needs at the moment.</param>
    internal Texture(Func<float, Page> load, bool mipmaps, Func<float> fineness)
    {
        mLoad = load;
        mMipmaps = mipmaps;
        mNeededFineness = fineness;
    }

    /// <summary>The image of a page, which may be scaled down, and the page's full size.</summary>
    internal readonly record struct Page(SKImage Image, int Width, int Height);

    public int Width { get { Prepare(); return mWidth; } }
    public int Height { get { Prepare(); return mHeight; } }

    /// <summary>The pixels as RRGGBBAA, from the bottom row up. After writing, call <see cref="Changed"/>.</summary>
    public Span<uint> Pixels => mPixels ??= ReadPixels();

    /// <summary>True if the texture has neither a file to load nor mipmaps, so that it can be drawn at any time.</summary>
    bool NeedsNoLoading => mLoad == null && !mMipmaps;

    /// <summary>Number of the frame in which the texture was last loaded, uploaded or drawn.</summary>
    internal int LastUsed { get; set; }

    internal long LoadedPixels => mImage == null ? 0 : (long)(mWidth * mFineness.Width * mHeight * mFineness.Height);

    /// <summary>True if the texture was loaded scaled down, and the window has grown since and needs more pixels.</summary>
    internal bool IsTooCoarse => mImage != null && mFineness.Width < 1 && mNeededFineness!() > mFineness.Width + kScaleTolerance;

    /// <summary>Converts an area of the full-size texture to pixels of its <see cref="Image"/>, which may be scaled down.</summary>
    internal SKRect PixelsOf(in SKRect area) => mFineness.Width == 1
        ? area
        : new(area.Left * mFineness.Width, area.Top * mFineness.Height, area.Right * mFineness.Width, area.Bottom * mFineness.Height);

    /// <summary>The parts of an area that aren't empty; null if all of it should be drawn.</summary>
    internal SKRect[]? FilledPartsOf(in SKRect area) => mFilling?.PartsOf(area);

    /// <summary>Reads an image file, such as PNG, JPEG or WebP; null if it can't be decoded.</summary>
    public static Texture? Read(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var encoded = SKImage.FromEncodedData(data);
        return encoded?.ToRasterImage(ensurePixelData: true) is { } image ? new(image) : null;
    }

    public byte[] ToPng()
    {
        using var file = Raster().Encode(SKEncodedImageFormat.Png, quality: 100);
        return file.ToArray();
    }

    internal byte[] ToPng(SKRect area)
    {
        // The page may have been loaded scaled down, so it is read again in full size.
        using var whole = mLoad?.Invoke(1).Image;
        using var part = (whole ?? Raster()).Subset(SKRectI.Round(area));
        using var file = part.Encode(SKEncodedImageFormat.Png, quality: 100);
        return file.ToArray();
    }

    /// <summary>
    /// Must be called after writing into <see cref="Pixels"/>, so that the changed area is drawn. Its position is counted from the lower left corner.
    /// </summary>
    public void Changed(int x, int y, int width, int height)
    {
        mPixels ??= ReadPixels();
        if (mBitmap == null) ShowAllPixels(mPixels);
        else ShowPixels(mPixels, mBitmap, x, y, width, height);
    }

    void ShowAllPixels(uint[] pixels)
    {
        mBitmap ??= new(new SKImageInfo(mWidth, mHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        ShowPixels(pixels, mBitmap, x: 0, y: 0, mWidth, mHeight);
    }

    /// <summary>Copies an area of the pixels to the bitmap, and shows the bitmap.</summary>
    void ShowPixels(uint[] pixels, SKBitmap bitmap, int x, int y, int width, int height)
    {
        int left = Math.Max(x, 0), right = Math.Min(x + width, mWidth);
        int bottom = Math.Max(y, 0), top = Math.Min(y + height, mHeight);
        // An area beside the texture has no pixels, and its rows would get a negative length.
        if (left >= right) return;
        for (int row = bottom; row < top; row++)
        {
            ReadOnlySpan<uint> source = pixels.AsSpan(row * mWidth, mWidth);
            // In memory, the bytes of a number lie in reverse order: AABBGGRR.
            BinaryPrimitives.ReverseEndianness(source[left..right], RowOf(bitmap, row)[left..right]);
        }
        // The image gets its own copy of the pixels.
        Show(SKImage.FromBitmap(bitmap));
    }

    /// <summary>The pixels of a row, counted from the bottom. In memory, the top row comes first.</summary>
    static unsafe Span<uint> RowOf(SKBitmap bitmap, int row)
    {
        int rowInMemory = bitmap.Height - 1 - row;
        return new((uint*)bitmap.GetPixels() + rowInMemory * bitmap.Width, bitmap.Width);
    }

    /// <summary>Shows everything that code wrote, and releases the copies for further writing, which triple the memory use.</summary>
    public void Finish()
    {
        Changed(0, 0, mWidth, mHeight);
        mBitmap!.Dispose();
        mBitmap = null;
        mPixels = null;
    }

    /// <summary>Loads the texture unless it is in memory already. May be called from any thread.</summary>
    internal void Prepare()
    {
        if (mLoad == null || mImage != null) return;
        lock (mLoading)
        {
            if (mImage != null) return;
            var (image, width, height) = Read(mLoad, mNeededFineness!);
            mWidth = width;
            mHeight = height;
            mFineness = new((float)image.Width / width, (float)image.Height / height);
            LastUsed = Renderer.Frame;
            mFilling ??= Filling.Of(image, mFineness.Width);
            // Set last, since other threads take it as the sign that everything is loaded.
            mImage = image;
        }
    }

    static Page Read(Func<float, Page> load, Func<float> needed)
    {
        float fineness = needed();
        var page = load(fineness);
        if (needed() <= fineness) return page;
        // The window has grown in the meantime.
        page.Image.Dispose();
        return Read(load, needed);
    }

    /// <summary>Loads the texture on a worker thread before it is drawn. Does nothing without a window.</summary>
    internal void PrepareLater()
    {
        if (!GameWindow.IsOpen || mLoad == null || mImage != null) return;
        if (Interlocked.Exchange(ref mIsRequested, 1) == 1) return;
        Task.Run(() =>
        {
            try { Prepare(); }
            finally { Volatile.Write(ref mIsRequested, 0); }
            Renderer.UploadLater(this);
        }).Forget();
    }

    /// <summary>Starts loading the texture if it isn't in memory. Returns whether it can be drawn now without delaying the frame.</summary>
    internal bool RequestLoad(GRContext? context)
    {
        if (NeedsNoLoading || mImageToDraw != null) return true;
        if (mImage != null) return context == null || Renderer.MayUpload;
        PrepareLater();
        return false;
    }

    /// <summary>
    /// Starts to load the texture or, once it is loaded, to upload it to the graphics card, if there is one. Returns whether nothing is left to do.
    /// </summary>
    internal bool RequestUpload(GRContext? context)
    {
        if (NeedsNoLoading || mImageToDraw != null) return true;
        if (mImage == null)
        {
            PrepareLater();
            return false;
        }
        // Without a graphics card, a loaded texture needs no upload.
        if (context == null) return true;
        Renderer.UploadLater(this);
        return false;
    }

    /// <summary>Uploads the texture to the graphics card before it is drawn. Does nothing if it isn't loaded.</summary>
    internal void Upload(GRContext context)
    {
        if (mImage == null) return;
        LastUsed = Renderer.Frame;
        UploadIfNeeded(context);
    }

    /// <summary>The image: on the graphics card if there is a context, else in main memory. Loads and uploads it if necessary.</summary>
    internal SKImage Image(GRContext? context)
    {
        if (context == null) return Raster();
        UploadIfNeeded(context);
        return mImageToDraw!;
    }

    /// <summary>Sets <see cref="mImageToDraw"/> unless it is set already. Loads the image first if necessary.</summary>
    void UploadIfNeeded(GRContext context)
    {
        if (mImageToDraw != null) return;
        var loaded = Raster(inMainMemory: false);
        if (loaded.IsTextureBacked)
        {
            // The image is on the graphics card already.
            mImageToDraw = loaded;
            return;
        }
        Renderer.Uploading.Start();
        var uploaded = loaded.ToTextureImage(context, mMipmaps);
        Renderer.Uploading.Stop();
        if (uploaded == null)
        {
            // The upload has failed, so the image in main memory is drawn.
            mImageToDraw = loaded;
            return;
        }
        mImageToDraw = uploaded;
        // While code still writes the texture, both copies are soon replaced anyway.
        bool isStillWritten = mBitmap != null;
        if (isStillWritten) return;
        // Code hardly ever reads the copy in main memory, which would double the memory use.
        loaded.Dispose();
        mImage = uploaded;
    }

    /// <summary>How pixels are interpolated. Only textures with mipmaps are shown much smaller than their own size.</summary>
    internal SKSamplingOptions Sampling => new(SKFilterMode.Linear, mMipmaps ? SKMipmapMode.Linear : SKMipmapMode.None);

    internal SKShader Shader(GRContext? context) =>
        mShader ??= Image(context).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp,
            Sampling, SKMatrix.CreateScale(1 / mFineness.Width, 1 / mFineness.Height));

    /// <summary>Replaces the image by a new one of the same size.</summary>
    internal void Show(SKImage image)
    {
        Forget();
        mImage = image;
    }

    /// <summary>Releases the image from memory. If it was read from a file, it is loaded again when it is needed.</summary>
    internal void Forget()
    {
        mShader?.Dispose();
        // Both may be the same image.
        if (mImageToDraw != mImage) mImageToDraw?.Dispose();
        mImage?.Dispose();
        mShader = null;
        mImageToDraw = null;
        mImage = null;
    }

    /// <param name="inMainMemory">False if the image may also be on the graphics card.</param>
    SKImage Raster(bool inMainMemory = true)
    {
        Prepare();
        // A texture made by code has no image before the first call of Changed.
        if (mImage == null) ShowAllPixels(mPixels!);
        return inMainMemory && mImage is { IsTextureBacked: true } ? mImage.ToRasterImage(ensurePixelData: true) : mImage!;
    }

    uint[] ReadPixels()
    {
        Prepare();
        var info = new SKImageInfo(mWidth, mHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        Raster().ReadPixels(info, bitmap.GetPixels(), info.RowBytes, srcX: 0, srcY: 0);
        var pixels = new uint[mWidth * mHeight];
        for (int row = 0; row < mHeight; row++) BinaryPrimitives.ReverseEndianness(RowOf(bitmap, row), pixels.AsSpan(row * mWidth, mWidth));
        return pixels;
    }
}
