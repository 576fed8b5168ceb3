using Api;

namespace Client;

/// <summary>Extensions for the remaining time of a task, in seconds.</summary>
public static class PlayerTaskExtensions
{
    public static long GetTimeRemaining(this PlayerTask task) => task.ExpiryTime - VLSDKManager.ServerTimestamp;
    public static bool IsExpired(this PlayerTask task) => task.GetTimeRemaining() < 1;
}
