namespace Client;

/// <summary>How fetching content ended.</summary>
public enum AssetDownloadStatus
{
    NONE = 0,
    SUCCESS = 1,
    FAILED = 2,
    CANCELLED = 3,
}
