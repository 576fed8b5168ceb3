using System.Text;

namespace Engine;

/// <summary>The folders that the game may write to.</summary>
public static class Files
{
    /// <summary>Free bytes below which the disk counts as full.</summary>
    const ulong kMinFreeSpace = 1_000_000;
    const int kReadAttempts = 20;
    const UnixFileMode kOwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    static readonly TimeSpan sReadRetryDelay = TimeSpan.FromMilliseconds(100);

    /// <summary>Folder for the player's data.</summary>
    public static string Data { get; private set; } = "";

    /// <summary>Folder for files that may be deleted at any time.</summary>
    public static string Cache => Path.Combine(Data, "cache");

    /// <summary>The user's folder for pictures. If there is none, or the game runs without a window, as in tests: the folder for the player's data.</summary>
    public static string Pictures
    {
        get
        {
            string pictures = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
            return App.Options.Headless || !Directory.Exists(pictures) ? Data : pictures;
        }
    }

    /// <summary>Cache folder of the user, which all programs share.</summary>
    internal static string MachineCache
    {
        get
        {
            if (Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache) return cache;
            if (OperatingSystem.IsWindows()) return Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData);
            return Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache");
        }
    }

    /// <summary>Free bytes on the disk; <see cref="ulong.MaxValue"/> if unknown, for example for a network folder on Windows.</summary>
    public static ulong Free
    {
        get
        {
            try { return (ulong)new DriveInfo(Data).AvailableFreeSpace; }
            catch (Exception error) when (error is ArgumentException or IOException or UnauthorizedAccessException) { return ulong.MaxValue; }
        }
    }

    /// <summary>True if the disk is almost full, so that saving may fail.</summary>
    public static bool IsFull => Directory.Exists(Data) && Free < kMinFreeSpace;

    internal static bool IsOpenToOthers(string file) => !OperatingSystem.IsWindows() && (File.GetUnixFileMode(file) & ~kOwnerOnly) != 0;

    internal static void Open(string data)
    {
        Data = Path.GetFullPath(data);
        Directory.CreateDirectory(Cache);
        Prefs.Open(Path.Combine(Data, "prefs.json"));
        Device.Open(Data);
    }

    /// <summary>Reads a text of the player's data. If another program, such as a virus scanner, locks the file, waits for up to two seconds.</summary>
    public static string Read(string file)
    {
        for (int attempt = 1; attempt < kReadAttempts; attempt++)
        {
            try { return File.ReadAllText(file); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { Thread.Sleep(sReadRetryDelay); }
        }
        // If the last attempt fails, too, the caller gets the error.
        return File.ReadAllText(file);
    }

    /// <summary>
    /// Replaces a file as a whole: if the game is killed meanwhile, either the old or the new text remains. Except on Windows, only the current user can read
    /// the file.
    /// </summary>
    /// <param name="lasts">True to wait until the disk has stored the text, so that it survives a power cut. This takes longer.</param>
    /// <returns>False if the disk is full or can't be written to. The old file remains.</returns>
    public static bool TryWrite(string file, string text, bool lasts = false)
    {
        var newFile = file + ".new";
        try
        {
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = kOwnerOnly;
            using (var stream = new FileStream(newFile, options))
            {
                stream.Write(Encoding.UTF8.GetBytes(text));
                stream.Flush(flushToDisk: lasts);
            }
            File.Move(newFile, file, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"{Path.GetFileName(file)} can't be saved: {error.Message}");
            return false;
        }
    }
}
