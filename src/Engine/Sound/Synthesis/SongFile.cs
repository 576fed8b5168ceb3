using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>The samples of a song in a temporary file. In memory, a song would take many megabytes.</summary>
sealed class SongFile : IDisposable
{
    readonly SafeFileHandle file;

    SongFile(SafeFileHandle file) => this.file = file;

    /// <summary>Number of samples; 0 after the file has been closed.</summary>
    public int Length { get; private set; }

    /// <summary>Creates a file for that many samples; null if the disk is full or can't be written to.</summary>
    public static SongFile? TryMake(int length)
    {
        var path = Path.Combine(Files.Cache, $"song-{Guid.NewGuid():N}");
        // Systems other than Windows can delete an open file at once, so that it disappears with the game, even after a crash.
        var options = OperatingSystem.IsWindows() ? FileOptions.DeleteOnClose : FileOptions.None;
        try
        {
            var file = File.OpenHandle(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.Delete, options, (long)length * sizeof(short));
            if (!OperatingSystem.IsWindows()) File.Delete(path);
            return new SongFile(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"music stays in memory: {error.Message}");
            return null;
        }
    }

    public void Add(ReadOnlySpan<short> samples)
    {
        RandomAccess.Write(file, MemoryMarshal.AsBytes(samples), (long)Length * sizeof(short));
        Length += samples.Length;
    }

    public void Read(int from, Span<short> samples) => RandomAccess.Read(file, MemoryMarshal.AsBytes(samples), (long)from * sizeof(short));

    public void Dispose()
    {
        Length = 0;
        file.Dispose();
    }
}
