using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>The samples of a long sound on disk, where they wait to be heard: in memory each song would take as much as all figures of a match.</summary>
sealed class SongFile : IDisposable
{
    readonly SafeFileHandle file;

    SongFile(SafeFileHandle file) => this.file = file;

    /// <summary>0 once it has ended.</summary>
    public int Length { get; private set; }

    /// <summary>Null if the disk is closed or has no room for so many samples.</summary>
    public static SongFile? TryMake(int length)
    {
        var path = Path.Combine(Files.Cache, $"song-{Guid.NewGuid():N}");
        // elsewhere it can lose its name at once, so that it ends with the game however that ends
        var ends = OperatingSystem.IsWindows() ? FileOptions.DeleteOnClose : FileOptions.None;
        try
        {
            var file = File.OpenHandle(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.Delete, ends, (long)length * sizeof(short));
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
