namespace Client;

/// <summary>Number of resources in a download, and how many of them are left.</summary>
public struct DownloadProgress
{
    public ulong totalStart { get; private set; }
    public ulong totalRemaining { get; private set; }
    public ulong currentFileDownloaded { get; private set; }

    public void Init(ulong nTotalStart)
    {
        totalStart = nTotalStart;
        totalRemaining = nTotalStart;
        currentFileDownloaded = 0;
    }

    internal void CountOne()
    {
        if (totalRemaining > 0)
            totalRemaining--;
    }
}
