using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Cache of rendered images on disk. Files are named by a hash of their source, so that all copies of the project on a machine share them.</summary>
sealed class PictureCache(string folder)
{
    // Part of every hash. To be changed whenever images are to be rendered differently.
    const string kVersion = "4";

    /// <summary>File extension for parts of figures. Unlike pages, they can be deleted while the game runs, since missing ones are rendered again.</summary>
    internal const string kPartExtension = ".part";
    static readonly TimeSpan sMaxUnusedTime = TimeSpan.FromDays(30);

    // Files that couldn't be written because the disk is full or write-protected. The next start renders them again.
    readonly ConcurrentDictionary<string, byte[]> mUnsaved = [];
    bool mHasWriteFailed;

    internal static PictureCache OfThisMachine() => new(Path.Combine(Files.MachineCache, "drawn-pictures"));

    internal static string KeyOf(ReadOnlySpan<char> what) => KeyOf("", what);

    /// <summary>Hash of two texts, one after the other. Creates little garbage, since figures may change their outfit during a match.</summary>
    internal static string KeyOf(ReadOnlySpan<char> begin, ReadOnlySpan<char> what)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var encoder = Encoding.UTF8.GetEncoder();
        Add(kVersion);
        Add(begin);
        Add(what);
        Span<byte> sum = stackalloc byte[SHA256.HashSizeInBytes];
        hash.GetHashAndReset(sum);
        return Convert.ToHexStringLower(sum[..12]);

        void Add(ReadOnlySpan<char> text)
        {
            Span<byte> buffer = stackalloc byte[2048];
            while (text.Length > 0)
            {
                encoder.Convert(text, buffer, flush: false, out int read, out int written, out _);
                hash.AppendData(buffer[..written]);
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

    /// <summary>Whether a file exists and isn't empty. After a power failure, only the name of a new file may be left.</summary>
    static bool IsWhole(FileInfo file) => file is { Exists: true, Length: > 0 };

    /// <summary>Marks a file as still in use. Files that another user has written can be read, but not marked.</summary>
    static void Touch(FileInfo file)
    {
        try { file.LastWriteTimeUtc = DateTime.UtcNow; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>Writes a file completely or not at all, since other processes may be reading or writing the same one.</summary>
    internal void Write(string name, byte[] content)
    {
        var half = Path.Combine(folder, $"{name}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}.half");
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(half, content);
            File.Move(half, Path.Combine(folder, name), overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            mUnsaved[name] = content;
            if (File.Exists(half)) File.Delete(half);
            bool isFirstFailure = !Interlocked.Exchange(ref mHasWriteFailed, true);
            if (isFirstFailure)
                Log.Write($"{folder} is full or closed: until that changes, every start draws the pictures anew.");
        }
    }

    /// <summary>
    /// Waits until no other process is rendering. The others then have to wait until the result is disposed, since they would do the same work. Returns null if
    /// the folder can't be written to.
    /// </summary>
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

    /// <summary>Whether another process holds the file. Such a file can't even be read, unlike one that is merely write-protected.</summary>
    static bool IsHeld(string file)
    {
        try
        {
            File.OpenRead(file).Dispose();
            return false;
        }
        catch (UnauthorizedAccessException) { return false; }
        // The file may also be missing.
        catch (IOException) { return File.Exists(file); }
    }

    internal void ForgetUnused(string files = "*")
    {
        // After a failed write, the folder may be write-protected. Then nothing can be deleted either.
        if (mHasWriteFailed || !Directory.Exists(folder)) return;
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles(files))
        {
            if (DateTime.UtcNow - file.LastWriteTimeUtc < sMaxUnusedTime || file.Name == "lock") continue;
            try { file.Delete(); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { } // Another process is reading it. It is deleted next time.
        }
    }

    /// <summary>Reads a page; null if it is missing or damaged.</summary>
    /// <param name="fineness">Scale of the result, where 1 is the page's full size.</param>
    internal Texture.Page? ReadPage(string name, float fineness = 1)
    {
        // Not read into an array: a large one would stay in memory until the next full garbage collection.
        using var data = mUnsaved.TryGetValue(name, out var unsaved) ? SKData.CreateCopy(unsaved) : ReadFile(name, SKData.Create);
        return data is null ? null : Bitmaps.Decode(data, fineness);
    }
}
