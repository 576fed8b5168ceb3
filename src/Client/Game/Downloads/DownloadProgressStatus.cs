/*
 * Tells the progress callbacks of AssetDLCManager how a download stands; ERROR need not be the
 * last report.
 */
namespace Client;

/// <summary>State of a download.</summary>
public enum DownloadProgressStatus
{
    START = 400,
    IN_PROGRESS = 410,
    ERROR = 421,
    DISK_SPACE_ERROR = 422,
    MOBILE_DATA_WARNING = 423,
    NO_INTERNET_ERROR = 426,
    DONE = 499,
}
