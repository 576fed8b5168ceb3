namespace Client;

/// <summary>State of the game's content. The states of a download have the same values as in <see cref="DownloadProgressStatus"/>.</summary>
public enum ABManagerState
{
    NONE = 0,
    AWAKE_STARTED = 11,
    AWAKE_ERROR = 12,
    AWAKE_COMPLETE = 13,
    READY_TO_USE = 100,
    IDLE = 200,
    BUNDLES_DOWNLOAD_START = 400,
    BUNDLES_DOWNLOAD_IN_PROGRESS = 410,
    BUNDLES_DOWNLOAD_ERROR = 421,
    BUNDLES_DOWNLOAD_DISK_SPACE_ERROR = 422,
    BUNDLES_DOWNLOAD_MOBILE_DATA_WARNING = 423,
    BUNDLES_DOWNLOAD_NO_INTERNET_ERROR = 426,
    BUNDLES_DOWNLOAD_DONE = 499,
}
