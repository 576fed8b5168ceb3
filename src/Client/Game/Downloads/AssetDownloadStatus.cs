namespace Client;

/// <summary>Result of a download; NONE while it is running.</summary>
public enum AssetDownloadStatus
{
    NONE = 0,
    SUCCESS = 1,
    FAILED = 2,
    CANCELLED = 3,
}
