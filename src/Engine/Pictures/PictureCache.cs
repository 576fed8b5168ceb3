using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Drawn pictures on disk. Files are named after what they were drawn from, so that all copies of the project on a machine share them.</summary>
sealed class PictureCache(string folder)
{
    // also changes whenever pictures are to be drawn in another way
    const string kVersion = "4";

    /// <summary>Parts of figures. Unlike pages they are drawn whenever one is missing, so that old ones may go at any time.</summary>
    internal const string kParts = ".part";
    static readonly TimeSpan sUnused = TimeSpan.FromDays(30);

    // what a full or closed disk did not take; the next start draws it again
    readonly ConcurrentDictionary<string, byte[]> mUnsaved = [];
    bool mHasComplained;

    internal static PictureCache OfThisMachine() => new(Path.Combine(Files.MachineCache, "drawn-pictures"));

    internal static string KeyOf(ReadOnlySpan<char> what) => KeyOf("", what);

    /// <summary>That of both texts in a row. Drawings are long and figures change clothes in the middle of a fight, so they are read piece by piece.</summary>
    internal static string KeyOf(ReadOnlySpan<char> begin, ReadOnlySpan<char> what)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var encoder = Encoding.UTF8.GetEncoder();
        Span<byte> bytes = stackalloc byte[2048];
        Add(kVersion, bytes);
        Add(begin, bytes);
        Add(what, bytes);
        Span<byte> sum = stackalloc byte[SHA256.HashSizeInBytes];
        hash.GetHashAndReset(sum);
        return Convert.ToHexStringLower(sum[..12]);

        void Add(ReadOnlySpan<char> text, Span<byte> bytes)
        {
            while (text.Length > 0)
            {
                encoder.Convert(text, bytes, flush: false, out int read, out int written, out _);
                hash.AppendData(bytes[..written]);
                text = text[read..];
            }
        }
    }

    internal bool Has(string name) => mUnsaved.ContainsKey(name) || IsWhole(new FileInfo(Path.Combine(folder, name)));

    internal byte[]? Read(string name) => mUnsaved.TryGetValue(name, out var unsaved) ? unsaved : ReadFile(name, File.ReadAllBytes);

    T? ReadFile<T>(string name, Func<string, T?> read) where T : class
    {
        var file = new FileInfo(Path.Combine(folder, name));
        if (!IsWhole(file)) return null;
        try
        {
            if (DateTime.UtcNow - file.LastWriteTimeUtc > TimeSpan.FromDays(1)) Touch(file);
            return read(file.FullName);
        }
        catch (IOException) { return null; }
        catch (UnauthorizedAccessException) { return null; }
    }

    /// <summary>Of what was written just before the power went, nothing but the name may be left.</summary>
    static bool IsWhole(FileInfo file) => file is { Exists: true, Length: > 0 };

    /// <summary>Says that it is still in use. One that another user has drawn can't be changed, but it can be read.</summary>
    static void Touch(FileInfo file)
    {
        try { file.LastWriteTimeUtc = DateTime.UtcNow; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>Whole or not at all: others may be reading, or writing the same.</summary>
    internal void Write(string name, byte[] content)
    {
        var half = Path.Combine(folder, $"{name}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}.half");
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(half, content);
            File.Move(half, Path.Combine(folder, name), true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            mUnsaved[name] = content;
            if (File.Exists(half)) File.Delete(half);
            if (!Interlocked.Exchange(ref mHasComplained, true))
                Log.Write($"{folder} is full or closed: until that changes, every start draws the pictures anew.");
        }
    }

    /// <summary>Waits until no other process is drawing; two would only do the same work. Null where nothing can be written.</summary>
    internal IDisposable? Lock()
    {
        var file = Path.Combine(folder, "lock");
        while (true)
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (IsHeld(file)) { Thread.Sleep(50); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return null; }
        }
    }

    /// <summary>A file that can't even be read is somebody's; one that merely can't be written is not.</summary>
    static bool IsHeld(string file)
    {
        try
        {
            File.OpenRead(file).Dispose();
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return error is IOException && File.Exists(file); }
    }

    internal void ForgetUnused(string files = "*")
    {
        if (mHasComplained || !Directory.Exists(folder)) return;
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles(files))
        {
            if (DateTime.UtcNow - file.LastWriteTimeUtc < sUnused || file.Name == "lock") continue;
            try { file.Delete(); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { } // another process reads it; next time
        }
    }

    /// <summary>Reads a page back into memory.</summary>
    /// <param name="fineness">Pixels to one that was drawn.</param>
    internal Texture.Page? ReadPage(string name, float fineness = 1)
    {
        // its file is large: as an array it would lie about until the next great collection
        using var data = mUnsaved.TryGetValue(name, out var unsaved) ? SKData.CreateCopy(unsaved) : ReadFile(name, SKData.Create);
        return data is null ? null : Bitmaps.Decode(data, fineness);
    }
}
