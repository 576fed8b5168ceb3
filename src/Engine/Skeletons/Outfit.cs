using System.Globalization;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>The look of figures with the same skeleton, skins, colours and size. Its parts are rendered on a worker thread when they are needed.</summary>
sealed class Outfit
{
    internal readonly record struct Key(SkeletonData Data, string Skins, Color? Base, Color? Shadow, Color? Highlight, float Scale);

    /// <summary>A rendered part on a page.</summary>
    internal sealed record Part(Texture Page, SKRect Area, SKRect Box);

    /// <summary>A rendered part before it is put on a page.</summary>
    readonly record struct Piece((SkinFile File, string Part) Source, SKBitmap Bitmap, SKRect Box);

    const int kPageSize = 1024, kMaxPageSize = 4096;

    /// <summary>Pixels that even the largest part leaves free on its page, for the gaps of the <see cref="PageLayout"/>.</summary>
    const int kPageMargin = 16;

    /// <summary>Free space around a part while it is rendered, in units of its drawing. Smooth edges need it.</summary>
    const float kPartMargin = 2;

    static readonly PictureCache sCache = PictureCache.OfThisMachine();

    readonly Key mKey;
    readonly SkinFile[] mFiles; // topmost skin first
    readonly Dictionary<(SkinFile File, string Part), Part?> mDrawn = [];
    readonly HashSet<(SkinFile File, string Part)> mWanted = [];
    readonly SkinFile.Place?[] mPlaces;
    readonly List<Texture> mPages = [];
    Task<Dictionary<(SkinFile, string), Part?>>? mWork;

    internal Outfit(Key key)
    {
        mKey = key;
        mFiles = FilesOf(key.Data, key.Skins);
        mPlaces = new SkinFile.Place?[key.Data.Bones.Length];
        foreach (var file in mFiles)
            foreach (var (bone, place) in file.Places)
            {
                int index = key.Data.BoneAt(bone);
                if (index >= 0) mPlaces[index] ??= place;
            }
    }

    /// <summary>Number of the last frame in which a figure used the outfit.</summary>
    internal int LastUsed { get; set; }

    /// <summary>Rises when the rendered parts change, so that figures look them up only then.</summary>
    internal int Version { get; private set; } = 1;

    /// <summary>True if all requested parts are rendered.</summary>
    internal bool IsReady => mWanted.Count == 0 && !IsBeingDrawn;

    internal bool IsBeingDrawn => mWork != null;

    /// <summary>Starts to upload pages that aren't ready to be drawn. Returns whether all requested parts are rendered and uploaded.</summary>
    internal bool RequestUpload(GRContext? context)
    {
        bool canBeShown = IsReady;
        // Asks every page, even after a "no", since each has to start its own upload.
        foreach (var page in mPages) canBeShown &= page.RequestUpload(context);
        return canBeShown;
    }

    /// <summary>Whether this outfit can stand in for the other one: some of its parts are rendered, and it shows the same except for the size.</summary>
    internal bool LooksLike(Outfit other) => mDrawn.Count > 0 && mKey with { Scale = other.mKey.Scale } == other.mKey;

    /// <summary>Rest position that the worn skins give to a bone; null if it keeps that of the skeleton.</summary>
    internal SkinFile.Place? PlaceOf(int bone) => mPlaces[bone];

    /// <summary>Requests the image for a slot for the next <see cref="Draw"/>, unless it is rendered already or the slot shows nothing.</summary>
    internal void Request(int slot, string part) => FindOrRequest(slot, part);

    /// <summary>
    /// Finds the image for a slot; null if the slot shows nothing. If the part isn't rendered yet, requests it for the next <see cref="Draw"/>. Until then,
    /// returns <paramref name="before"/> or the slot's usual part.
    /// </summary>
    internal Part? FindOrRequest(int slot, string part, Part? before = null)
    {
        var data = mKey.Data.SlotList[slot];
        if (Resolve(data, part) is not { } source || source.File.IsEmpty(source.Part)) return null;
        if (mDrawn.TryGetValue(source, out var drawn)) return drawn;
        mWanted.Add(source);
        // The earlier part may belong to an outfit that the figure no longer wears, or may have been released.
        if (before != null && mPages.Contains(before.Page)) return before;
        return Resolve(data, data.Part) is { } usual ? mDrawn.GetValueOrDefault(usual) : null;
    }

    /// <summary>Whether a slot's usual part takes the player's colour in this tone.</summary>
    internal bool IsDyed(int slot, int tone)
    {
        var data = mKey.Data.SlotList[slot];
        // If the slot is usually empty, the part with the slot's own name counts.
        string part = data.Part == "" ? data.Name : data.Part;
        return Resolve(data, part) is { } source && source.File.IsDyed(source.Part, tone);
    }

    /// <summary>Renders missing parts on a worker thread, and waits for them if <paramref name="wait"/> is set.</summary>
    internal void Draw(bool wait)
    {
        if (mWork is { } begun)
        {
            if (!wait) return;
            // Parts that were requested after this work had begun are still missing. They are rendered below.
            Take(begun);
        }
        if (mWanted.Count == 0) return;
        var wanted = mWanted.ToArray();
        var work = Task.Run(() => DrawAll(wanted));
        mWork = work;
        if (wait) Take(work);
        else work.ContinueWith(_ => App.Post(() => Take(work)), TaskScheduler.Default);
    }

    internal void Forget()
    {
        foreach (var page in mPages) page.Forget();
        mPages.Clear();
        mDrawn.Clear();
        Version++;
    }

    /// <summary>Adds the rendered parts to the outfit. Waits for them if they aren't finished.</summary>
    void Take(Task<Dictionary<(SkinFile, string), Part?>> work)
    {
        if (mWork != work) return; // A call that waited has taken the result already.
        mWork = null;
        foreach (var (source, part) in work.Result)
        {
            mDrawn[source] = part;
            mWanted.Remove(source);
            if (part == null || mPages.Contains(part.Page)) continue;
            mPages.Add(part.Page);
            Renderer.UploadLater(part.Page);
        }
        Version++;
    }

    Dictionary<(SkinFile, string), Part?> DrawAll((SkinFile File, string Part)[] wanted)
    {
        var pieces = new List<Piece>();
        var result = new Dictionary<(SkinFile, string), Part?>();
        foreach (var source in wanted)
        {
            (SKBitmap Bitmap, SKRect Box)? drawn = null;
            try { drawn = DrawPart(source.File, source.Part); }
            catch (Exception error) { Log.Once($"{source.File.Path}: {source.Part} can't be drawn: {error.Message}"); }
            if (drawn is { } part) pieces.Add(new(source, part.Bitmap, part.Box));
            else result[source] = null;
        }
        if (pieces.Count > 0) PutOnPages(pieces, result);
        return result;
    }

    /// <summary>Draws the pieces on pages that they share, and adds the parts to the result.</summary>
    static void PutOnPages(List<Piece> pieces, Dictionary<(SkinFile, string), Part?> result)
    {
        // The tallest parts come first, so that the rows of a page waste little space.
        pieces.Sort((a, b) => b.Bitmap.Height - a.Bitmap.Height);
        int minPageSize = pieces.Max(p => Math.Max(p.Bitmap.Width, p.Bitmap.Height)) + kPageMargin;
        int pageSize = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)minPageSize);
        var layout = new PageLayout(Math.Clamp(pageSize, kPageSize, kMaxPageSize));
        var places = pieces.Select(p => layout.Add(p.Bitmap.Width, p.Bitmap.Height)).ToArray();
        var pages = new Texture[layout.Count];
        for (int page = 0; page < pages.Length; page++)
        {
            using var surface = SKSurface.Create(layout.BitmapFormatOf(page));
            for (int i = 0; i < places.Length; i++)
                if (places[i].Page == page)
                    surface.Canvas.DrawBitmap(pieces[i].Bitmap, places[i].Place.X, places[i].Place.Y, new SKSamplingOptions(SKFilterMode.Nearest));
            pages[page] = new(surface.Snapshot(), mipmaps: true);
        }
        for (int i = 0; i < places.Length; i++)
        {
            var (source, bitmap, box) = pieces[i];
            var place = places[i].Place;
            result[source] = new(pages[places[i].Page], SKRect.Create(place.X, place.Y, bitmap.Width, bitmap.Height), box);
            bitmap.Dispose();
        }
    }

    (SKBitmap Bitmap, SKRect Box)? DrawPart(SkinFile file, string part)
    {
        var text = file.TextOf(part);
        // The player's colours, in the order of SkinFile.ToneNames.
        ReadOnlySpan<Color?> dyes = [mKey.Base, mKey.Shadow, mKey.Highlight];
        for (int tone = 0; tone < dyes.Length; tone++)
            if (dyes[tone] is { } dye) text = text.Replace(file.Tones[tone], Hex(dye), StringComparison.OrdinalIgnoreCase);
        var fileName = PictureCache.KeyOf(string.Create(CultureInfo.InvariantCulture, $"{mKey.Scale} "), text) + PictureCache.kPartExtension;
        if (sCache.Read(fileName) is { } kept && TryRead(kept, out var read)) return read;
        var drawn = Render(text);
        sCache.Write(fileName, ToBytes(drawn));
        return drawn;
    }

    /// <summary>Converts a part to the form in which it is cached: its box, followed by its image. An empty part is a single byte.</summary>
    static byte[] ToBytes((SKBitmap Bitmap, SKRect Box)? part)
    {
        if (part is not { } piece) return [0];
        return [.. MemoryMarshal.AsBytes<SKRect>([piece.Box]), .. Bitmaps.Encode(piece.Bitmap)];
    }

    /// <summary>Reads a part that was cached by <see cref="ToBytes"/>. Returns false if the file is damaged.</summary>
    static unsafe bool TryRead(byte[] kept, out (SKBitmap Bitmap, SKRect Box)? part)
    {
        part = null;
        if (kept.Length == 1) return true;
        if (kept.Length <= sizeof(SKRect) || Bitmaps.Decode(kept.AsSpan(sizeof(SKRect))) is not { } bitmap) return false;
        part = (bitmap, MemoryMarshal.Read<SKRect>(kept));
        return true;
    }

    (SKBitmap Bitmap, SKRect Box)? Render(string text)
    {
        using var svg = SvgArt.Load($"<svg xmlns=\"http://www.w3.org/2000/svg\">{text}</svg>");
        if (svg.Picture is not { } picture || picture.CullRect.IsEmpty) return null;
        var box = SKRect.Inflate(picture.CullRect, kPartMargin, kPartMargin);
        // A part that would be larger than any page is rendered at a smaller scale.
        float scale = Math.Min(mKey.Scale, (kMaxPageSize - kPageMargin) / Math.Max(box.Width, box.Height));
        var info = new SKImageInfo((int)MathF.Ceiling(box.Width * scale), (int)MathF.Ceiling(box.Height * scale), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var whole = new SKBitmap(info);
        whole.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(whole))
        {
            canvas.Scale(scale);
            canvas.Translate(-box.Left, -box.Top);
            canvas.DrawPicture(picture);
        }
        var used = Bitmaps.UsedPart(whole);
        var usedBox = new SKRect(box.Left + used.Left / scale, box.Top + used.Top / scale, box.Left + used.Right / scale, box.Top + used.Bottom / scale);
        return (Bitmaps.Cut(whole, used), usedBox);
    }

    /// <summary>Finds the skin file whose drawing a slot shows, and the name of the drawing in that file; null if no skin has one.</summary>
    (SkinFile File, string Part)? Resolve(SkeletonData.SlotData slot, string part)
    {
        if (part == "") return null;
        if (FindFile(slot, part) is { } file) return (file, part);
        // A skin may have one drawing for all variants of a part: a single mouth instead of mouth_glee and mouth_sad.
        bool isVariant = part.Length > slot.Name.Length && part.StartsWith(slot.Name, StringComparison.Ordinal) && part[slot.Name.Length] == '_';
        if (isVariant && FindFile(slot, slot.Name) is { } common) return (common, slot.Name);
        return null;
    }

    /// <summary>Finds the skin file from which a slot takes a drawing; null if there is none.</summary>
    SkinFile? FindFile(SkeletonData.SlotData slot, string drawing)
    {
        if (slot.With == "") return TopmostWith(drawing);
        // A slot that belongs to another part must come from the same skin: a new hat brings its own shadow or none.
        var file = TopmostWith(slot.With);
        return file?.Has(drawing) == true ? file : null;
    }

    SkinFile? TopmostWith(string drawing)
    {
        foreach (var file in mFiles)
            if (file.Has(drawing)) return file;
        return null;
    }

    // The files of the worn skins, topmost first. Later skins lie above earlier ones. Each file is followed by those beneath it (SkinFile.Over), and the
    // default skin is at the bottom.
    static SkinFile[] FilesOf(SkeletonData data, string skins)
    {
        var files = new List<SkinFile>();
        var topmostFirst = skins.Split('\n').Reverse().Select(data.SkinFile).Append("default");
        foreach (var skin in topmostFirst)
            // If a skin is in the list already, so are those beneath it.
            for (var file = FileOf(skin); file != null && !files.Contains(file); file = FileOf(file.Over)) files.Add(file);
        return [.. files];

        SkinFile? FileOf(string name) => name == "" ? null : SkinFile.Find(data.Folder, name);
    }

    static string Hex(Color color)
    {
        var c = color.ToSkia();
        return $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
    }
}
