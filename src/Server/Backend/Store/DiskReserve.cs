namespace Server;

/// <summary>A file that only holds room on the disk, for the day when there is no other.</summary>
sealed class DiskReserve(string dataFolder)
{
    const int kBytes = 512 * 1024, kBlock = 4096;

    readonly string _path = Path.Combine(dataFolder, "reserve");

    /// <summary>Takes as much of its room as there is.</summary>
    public void Hold()
    {
        try
        {
            using var file = new FileStream(_path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            // Noise, because a disk that compresses would keep no room for zeros.
            var block = new byte[kBlock];
            while (file.Length < kBytes)
            {
                Random.Shared.NextBytes(block);
                file.Write(block);
            }
        }
        catch (IOException)
        {
            // The disk is full: what did fit stays held.
        }
    }

    public void Release() => File.Delete(_path);
}
