using System.Text;

namespace Engine;

/// <summary>Where the game may write.</summary>
public static class Files
{
    const ulong kFullBelow = 1_000_000;
    const UnixFileMode kOwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static string Data { get; private set; } = "";

    /// <summary>What may be lost.</summary>
    public static string Cache => Path.Combine(Data, "cache");

    /// <summary>Where all of the user's programs keep what may be lost.</summary>
    internal static string MachineCache => Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache ? cache
        : OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData)
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache");

    /// <summary>Free bytes; without end where nobody can tell, as on Windows for a folder of another computer.</summary>
    public static ulong Free
    {
        get
        {
            try { return (ulong)new DriveInfo(Data).AvailableFreeSpace; }
            catch (Exception error) when (error is ArgumentException or IOException or UnauthorizedAccessException) { return ulong.MaxValue; }
        }
    }

    /// <summary>What is to be saved may have no room.</summary>
    public static bool IsFull => Directory.Exists(Data) && Free < kFullBelow;

    internal static bool IsOpenToOthers(string file) => !OperatingSystem.IsWindows() && (File.GetUnixFileMode(file) & ~kOwnerOnly) != 0;

    internal static void Open(string data)
    {
        Data = Path.GetFullPath(data);
        Directory.CreateDirectory(Cache);
        Prefs.Open(Path.Combine(Data, "prefs.json"));
        Device.Open(Data);
    }

    /// <summary>Whoever is killed meanwhile leaves the old file or the new one, never half of it. Only this user can read it.</summary>
    /// <param name="lasts">Also a power cut a moment later leaves it whole; the disk takes its time for that.</param>
    /// <returns>False when the disk is full or closed; the old file stays.</returns>
    public static bool TryWrite(string file, string text, bool lasts = false)
    {
        var fresh = file + ".new";
        try
        {
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = kOwnerOnly;
            using (var stream = new FileStream(fresh, options))
            {
                stream.Write(Encoding.UTF8.GetBytes(text));
                stream.Flush(lasts);
            }
            File.Move(fresh, file, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"{Path.GetFileName(file)} can't be saved: {error.Message}");
            return false;
        }
    }
}
