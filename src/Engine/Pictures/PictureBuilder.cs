using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Renders the SVG files of a content folder into images, and caches them.</summary>
sealed class PictureBuilder(PictureCache cache)
{
    const int kPageSize = 1024;

    // Maps show hundreds of objects at once, so their small images share pages. Every other image has a page of its own:
    // a screen that shows ten icons shouldn't need six hundred in memory.
    internal const string kMaps = "maps";
    const int kMaxSharedArea = 320 * 320;

    // Icons are drawn for 64 units, but often shown larger.
    const float kIconScale = 2;

    // Flags are drawn for 64 units too, but the player's own one is shown much larger.
    const float kFlagScale = 4;

    // The interface is drawn in units of the canvas. In a large window, each of them takes more than a pixel.
    const float kInterfaceScale = 1.5f;

    static readonly SKSamplingOptions sAsIs = new(SKFilterMode.Nearest);

    /// <summary>A folder with its current files.</summary>
    sealed record Folder(string Path, string Name, FileInfo[] Files);

    /// <summary>A rendered image, or a part of one, before it is put on a page.</summary>
    /// <param name="Box">Area that the bitmap covers, relative to the image's origin.</param>
    /// <param name="Full">Area of the whole drawing, empty margins included.</param>
    sealed record Piece(string Name, string Part, SKBitmap Bitmap, SKRect Box, SKRect Full);

    static int sRenderedFiles, sFilesToRender;

    int mReportedPercent;

    /// <summary>Progress of rendering new and changed images, from 0 to 1; 1 if there is nothing to render.</summary>
    internal static float Progress => sFilesToRender == 0 ? 1 : sRenderedFiles / (float)sFilesToRender;

    /// <summary>Returns all images below a folder, and renders those that aren't cached yet.</summary>
    internal List<(string Folder, List<PictureEntry> Pictures)> Build(string art)
    {
        var folders = new DirectoryInfo(art).EnumerateDirectories("*", SearchOption.AllDirectories)
            .Select(directory => FolderAt(directory, art))
            .Where(f => f.Files.Length > 0)
            .OrderBy(f => f.Name, StringComparer.Ordinal)
            .ToArray();
        var found = new List<PictureEntry>?[folders.Length];
        Parallel.For(0, folders.Length, i => found[i] = Find(folders[i]));
        var missing = Enumerable.Range(0, folders.Length).Where(i => found[i] == null).ToArray();
        if (missing.Length > 0)
        {
            using var _ = cache.Lock();
            sFilesToRender = missing.Sum(i => folders[i].Files.Length);
            // Another process may have rendered some of them meanwhile.
            Parallel.ForEach(missing, i => found[i] = Find(folders[i]) ?? Draw(folders[i]));
            cache.ForgetUnused();
        }
        return [.. folders.Select((f, i) => (f.Name, found[i]!))];
    }

    static Folder FolderAt(DirectoryInfo directory, string art)
    {
        var name = Path.GetRelativePath(art, directory.FullName).Replace('\\', '/');
        return new(directory.FullName, name, [.. directory.EnumerateFiles("*.svg").OrderBy(file => file.Name, StringComparer.Ordinal)]);
    }

    /// <summary>
    /// Returns a single image without waiting for all others to be rendered; null if there is none of that name. Not for maps, whose small images have no
    /// page of their own.
    /// </summary>
    internal SKImage? DrawOne(string art, string folderName, string file)
    {
        var folder = new Folder(Path.Combine(art, folderName), folderName, [new(Path.Combine(art, folderName, file + ".svg"))]);
        if (!folder.Files[0].Exists) return null;
        return PicturesOf(folder, folder.Files[0], small: []) is [var entry, ..] ? cache.ReadPage(entry.Page)?.Image : null;
    }

    // Finds the cached images of a folder; null if they must be rendered. The stamp avoids reading thousands of files at every start: while their times and
    // lengths stay the same, so does their content.
    List<PictureEntry>? Find(Folder folder)
    {
        var stamp = StampOf(folder);
        // The stamp's file contains the key of the folder's index.
        if (cache.Read(stamp) is { } indexKey) return ReadIndex(Encoding.ASCII.GetString(indexKey));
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
        int count = reader.ReadInt32();
        var result = new List<PictureEntry>(count);
        for (int i = 0; i < count; i++) result.Add(PictureEntry.Read(reader));
        // Pages that were not used for a long time are deleted, and their index is then useless.
        return result.TrueForAll(e => cache.Has(e.Page)) ? result : null;
    }

    void WriteIndex(string key, List<PictureEntry> entries)
    {
        using var index = new MemoryStream();
        using (var writer = new BinaryWriter(index, Encoding.UTF8, leaveOpen: true))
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
            ReportProgress();
        });
        DrawPages(folder, small, entries);

        entries.Sort((a, b) => string.CompareOrdinal(a.Name + a.Part, b.Name + b.Part));
        var key = KeyOf(folder);
        WriteIndex(key, entries);
        cache.Write(StampOf(folder), Encoding.ASCII.GetBytes(key));
        return entries;
    }

    /// <summary>Returns the images of a file, and renders those that aren't cached yet.</summary>
    /// <param name="small">Receives the images that will share a page with others. They aren't returned.</param>
    List<PictureEntry> PicturesOf(Folder folder, FileInfo file, List<Piece> small)
    {
        bool maySharePages = folder.Name.StartsWith(kMaps, StringComparison.Ordinal);
        var source = PictureCache.KeyOf($"{folder.Name}/{file.Name} {PictureCache.KeyOf(File.ReadAllText(file.FullName))}");
        // Files whose images may share pages have no index of their own, only that of their folder.
        if (!maySharePages && ReadIndex(source + ".picture") is { } cached) return cached;
        var own = new List<PictureEntry>();
        foreach (var piece in PiecesOf(folder, file))
        {
            if (maySharePages && IsSmall(piece.Bitmap))
            {
                lock (small) small.Add(piece);
                continue;
            }
            var page = $"{source}{piece.Part}.webp";
            own.Add(new(piece.Name, piece.Part, page, new(0, 0, piece.Bitmap.Width, piece.Bitmap.Height), piece.Box, piece.Full));
            if (!cache.Has(page)) cache.Write(page, Bitmaps.Encode(piece.Bitmap));
            piece.Bitmap.Dispose();
        }
        if (!maySharePages) WriteIndex(source + ".picture", own);
        return own;
    }

    static bool IsSmall(SKBitmap bitmap) => bitmap.Width * bitmap.Height <= kMaxSharedArea && Math.Max(bitmap.Width, bitmap.Height) <= kPageSize / 2;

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
        // Maps and mini-games place an image by its own origin, all others by its centre.
        var full = art.Box;
        bool keepsOrigin = folder.Name.StartsWith(kMaps, StringComparison.Ordinal) || folder.Name.StartsWith("minigames", StringComparison.Ordinal);
        if (!keepsOrigin) full.Offset(-full.MidX, -full.MidY);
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
        pieces.Sort(TallestFirst);
        var layout = new PageLayout(kPageSize);
        var places = pieces.Select(p => layout.Add(p.Bitmap.Width, p.Bitmap.Height)).ToArray();
        var key = KeyOf(folder);
        Parallel.For(0, layout.Count, page =>
        {
            using var bitmap = new SKBitmap(layout.BitmapFormatOf(page));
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
            var piece = pieces[i];
            var (page, place) = places[i];
            entries.Add(new(piece.Name, piece.Part, PageName(key, page),
                SKRectI.Create(place.X, place.Y, piece.Bitmap.Width, piece.Bitmap.Height), piece.Box, piece.Full));
            piece.Bitmap.Dispose();
        }
    }

    static int TallestFirst(Piece a, Piece b)
    {
        if (a.Bitmap.Height != b.Bitmap.Height) return b.Bitmap.Height - a.Bitmap.Height;
        return string.CompareOrdinal(a.Name + a.Part, b.Name + b.Part);
    }

    static string PageName(string key, int page) => $"{Path.GetFileNameWithoutExtension(key)}-{page}.webp";

    static float ScaleOf(string folder) => folder switch
    {
        "icons" => kIconScale,
        "icons/flags" => kFlagScale,
        "ui" => kInterfaceScale,
        _ => 1,
    };

    void ReportProgress()
    {
        int rendered = Interlocked.Increment(ref sRenderedFiles);
        int tenths = rendered * 10 / Math.Max(1, sFilesToRender);
        int percent = tenths * 10;
        if (percent <= Volatile.Read(ref mReportedPercent)) return;
        // Several threads may get here at once, but only the first one reports.
        int before = Interlocked.Exchange(ref mReportedPercent, percent);
        if (before != percent) Log.Print($"Drawing pictures: {percent} %");
    }
}
