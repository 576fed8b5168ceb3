namespace Server;

/// <summary>A file that only reserves space, to be released when the disk is full.</summary>
sealed class DiskReserve(string dataFolder)
{
    const int kReservedBytes = 512 * 1024, kBlockBytes = 4096;

    readonly string _path = Path.Combine(dataFolder, "reserve");

    /// <summary>Fills the file, as far as there is space.</summary>
    public void Hold()
    {
        try
        {
            using var file = new FileStream(_path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            // The content is random, since a disk with compression would reserve no space for zeros.
            var block = new byte[kBlockBytes];
            while (file.Length < kReservedBytes)
            {
                Random.Shared.NextBytes(block);
                file.Write(block);
            }
        }
        catch (IOException)
        {
            // The disk is full. What has been written stays reserved.
        }
    }

    public void Release() => File.Delete(_path);
}
