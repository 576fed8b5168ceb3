using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Draws the SVG files of a content folder into pages, once for each version of a file.</summary>
sealed class PictureBuilder(PictureCache cache)
{
    const int kPage = 1024;

    // Things of a map are seen together by the hundred, so they share pages. All else is a picture of its own:
    // nobody wants six hundred icons in memory for the ten on a screen.
    internal const string kMaps = "maps";
    const int kSmallArea = 320 * 320;

    // finer than any window shows it
    const float kFinest = 2;

    // drawn for 64 units like all icons, but the player's own flag is hoisted
    const float kHoisted = 4;

    static readonly SKSamplingOptions sAsIs = new(SKFilterMode.Nearest);

    /// <summary>One folder with its files as they are now.</summary>
    sealed record Folder(string Path, string Name, FileInfo[] Files);

    sealed record Piece(string Name, string Part, SKBitmap Bitmap, SKRect Box, SKRect Full);

    static int sDone, sAll;

    int mTold;

    /// <summary>How much of what has to be drawn anew is done; 1 if there is nothing.</summary>
    internal static float Progress => sAll == 0 ? 1 : sDone / (float)sAll;

    /// <summary>Every picture below a folder, drawn if it was not yet.</summary>
    internal List<(string Folder, List<PictureEntry> Pictures)> Build(string art)
    {
        var folders = new DirectoryInfo(art).EnumerateDirectories("*", SearchOption.AllDirectories)
            .Select(d => new Folder(d.FullName, Path.GetRelativePath(art, d.FullName).Replace('\\', '/'),
                [.. d.EnumerateFiles("*.svg").OrderBy(f => f.Name, StringComparer.Ordinal)]))
            .Where(f => f.Files.Length > 0).OrderBy(f => f.Name, StringComparer.Ordinal).ToArray();
        var found = new List<PictureEntry>?[folders.Length];
        Parallel.For(0, folders.Length, i => found[i] = Find(folders[i]));
        var missing = Enumerable.Range(0, folders.Length).Where(i => found[i] == null).ToArray();
        if (missing.Length > 0)
        {
            using var _ = cache.Lock();
            sAll = missing.Sum(i => folders[i].Files.Length);
            Parallel.ForEach(missing, i => found[i] = Find(folders[i]) ?? Draw(folders[i]));
            cache.ForgetUnused();
        }
        return [.. folders.Select((f, i) => (f.Name, found[i]!))];
    }

    /// <summary>One picture, whole and without waiting for all the others; null if there is none of that name.</summary>
    internal SKImage? DrawOne(string art, string name, string file)
    {
        var folder = new Folder(Path.Combine(art, name), name, [new(Path.Combine(art, name, file + ".svg"))]);
        return folder.Files[0].Exists && PicturesOf(folder, folder.Files[0], []) is [var entry, ..] ? cache.ReadPage(entry.Page)?.Image : null;
    }

    // The stamp spares reading thousands of files at every start: same times and lengths, same content.
    List<PictureEntry>? Find(Folder folder)
    {
        var stamp = StampOf(folder);
        if (cache.Read(stamp) is { } key) return ReadIndex(Encoding.ASCII.GetString(key));
        var known = ReadIndex(KeyOf(folder));
        if (known != null) cache.Write(stamp, Encoding.ASCII.GetBytes(KeyOf(folder)));
        return known;
    }

    static string StampOf(Folder folder)
    {
        var text = new StringBuilder(folder.Path);
        foreach (var file in folder.Files) text.Append('\n').Append(file.Name).Append(' ').Append(file.Length).Append(' ').Append(file.LastWriteTimeUtc.Ticks);
        return PictureCache.KeyOf(text.ToString()) + ".stamp";
    }

    static string KeyOf(Folder folder)
    {
        var text = new StringBuilder(folder.Name);
        foreach (var file in folder.Files) text.Append('\n').Append(file.Name).Append(PictureCache.KeyOf(File.ReadAllText(file.FullName)));
        return PictureCache.KeyOf(text.ToString()) + ".index";
    }

    List<PictureEntry>? ReadIndex(string key)
    {
        if (cache.Read(key) is not { } file) return null;
        using var reader = new BinaryReader(new MemoryStream(file));
        var result = new List<PictureEntry>(reader.ReadInt32());
        for (int i = result.Capacity; i > 0; i--) result.Add(PictureEntry.Read(reader));
        // what nobody looked at for long is deleted
        return result.TrueForAll(e => cache.Has(e.Page)) ? result : null;
    }

    void WriteIndex(string key, List<PictureEntry> entries)
    {
        using var index = new MemoryStream();
        using (var writer = new BinaryWriter(index, Encoding.UTF8, true))
        {
            writer.Write(entries.Count);
            foreach (var entry in entries) entry.Write(writer);
        }
        cache.Write(key, index.ToArray());
    }

    List<PictureEntry> Draw(Folder folder)
    {
        var entries = new List<PictureEntry>();
        var small = new List<Piece>();
        Parallel.ForEach(folder.Files, file =>
        {
            var own = PicturesOf(folder, file, small);
            lock (entries) entries.AddRange(own);
            Tell();
        });
        DrawPages(folder, small, entries);

        entries.Sort((a, b) => string.CompareOrdinal(a.Name + a.Part, b.Name + b.Part));
        var key = KeyOf(folder);
        WriteIndex(key, entries);
        cache.Write(StampOf(folder), Encoding.ASCII.GetBytes(key));
        return entries;
    }

    /// <param name="small">Takes what shares its page with others.</param>
    List<PictureEntry> PicturesOf(Folder folder, FileInfo file, List<Piece> small)
    {
        bool onPages = folder.Name.StartsWith(kMaps, StringComparison.Ordinal);
        var source = PictureCache.KeyOf($"{folder.Name}/{file.Name} {PictureCache.KeyOf(File.ReadAllText(file.FullName))}");
        var own = onPages ? null : ReadIndex(source + ".picture");
        if (own != null) return own;
        own = [];
        foreach (var piece in PiecesOf(folder, file))
        {
            if (onPages && IsSmall(piece.Bitmap))
            {
                lock (small) small.Add(piece);
                continue;
            }
            own.Add(new(piece.Name, piece.Part, $"{source}{piece.Part}.webp", new(0, 0, piece.Bitmap.Width, piece.Bitmap.Height), piece.Box, piece.Full));
            if (!cache.Has(own[^1].Page)) cache.Write(own[^1].Page, Bitmaps.Encode(piece.Bitmap));
            piece.Bitmap.Dispose();
        }
        if (!onPages) WriteIndex(source + ".picture", own);
        return own;
    }

    static bool IsSmall(SKBitmap bitmap) => bitmap.Width * bitmap.Height <= kSmallArea && Math.Max(bitmap.Width, bitmap.Height) <= kPage / 2;

    static List<Piece> PiecesOf(Folder folder, FileInfo file)
    {
        var pieces = new List<Piece>();
        SvgArt? art;
        try { art = SvgArt.Read(File.ReadAllText(file.FullName)); }
        catch (System.Xml.XmlException error)
        {
            Log.Write($"{file.FullName}: {error.Message}");
            return pieces;
        }
        if (art == null) return pieces;
        float scale = ScaleOf(folder.Name);
        // maps and panels place a picture by its own 0,0, all else by its middle
        var full = art.Box;
        bool keepsPlaces = folder.Name.StartsWith(kMaps, StringComparison.Ordinal) || folder.Name.StartsWith("minigames", StringComparison.Ordinal);
        if (!keepsPlaces) full.Offset(-full.MidX, -full.MidY);
        foreach (var part in art.Parts)
        {
            using var whole = art.Draw(part, scale);
            var used = Bitmaps.UsedPart(whole);
            var box = new SKRect(full.Left + used.Left / scale, full.Top + used.Top / scale, full.Left + used.Right / scale, full.Top + used.Bottom / scale);
            pieces.Add(new(Path.GetFileNameWithoutExtension(file.Name), part, Bitmaps.Cut(whole, used), box, full));
        }
        return pieces;
    }

    void DrawPages(Folder folder, List<Piece> pieces, List<PictureEntry> entries)
    {
        if (pieces.Count == 0) return;
        pieces.Sort((a, b) => a.Bitmap.Height != b.Bitmap.Height ? b.Bitmap.Height - a.Bitmap.Height : string.CompareOrdinal(a.Name + a.Part, b.Name + b.Part));
        var layout = new PageLayout(kPage);
        var places = pieces.Select(p => layout.Add(p.Bitmap.Width, p.Bitmap.Height)).ToArray();
        var key = KeyOf(folder);
        Parallel.For(0, layout.Count, page =>
        {
            using var bitmap = new SKBitmap(layout.UsedOf(page));
            bitmap.Erase(SKColors.Transparent);
            using (var canvas = new SKCanvas(bitmap))
            {
                for (int i = 0; i < pieces.Count; i++)
                    if (places[i].Page == page) canvas.DrawBitmap(pieces[i].Bitmap, places[i].Place.X, places[i].Place.Y, sAsIs);
            }
            cache.Write(PageName(key, page), Bitmaps.Encode(bitmap));
        });
        for (int i = 0; i < pieces.Count; i++)
        {
            var (piece, (page, place)) = (pieces[i], places[i]);
            entries.Add(new(piece.Name, piece.Part, PageName(key, page),
                SKRectI.Create(place.X, place.Y, piece.Bitmap.Width, piece.Bitmap.Height), piece.Box, piece.Full));
            piece.Bitmap.Dispose();
        }
    }

    static string PageName(string key, int page) => $"{Path.GetFileNameWithoutExtension(key)}-{page}.webp";

    static float ScaleOf(string folder) => folder switch
    {
        "icons" => kFinest, // drawn for 64 units, shown up to twice as large
        "icons/flags" => kHoisted,
        "ui" => 1.5f,
        _ => 1,
    };

    void Tell()
    {
        int percent = Interlocked.Increment(ref sDone) * 100 / Math.Max(1, sAll) / 10 * 10;
        if (percent <= Volatile.Read(ref mTold) || Interlocked.Exchange(ref mTold, percent) == percent) return;
        Log.Print($"Drawing pictures: {percent} %");
    }
}
