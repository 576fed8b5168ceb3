using Api;

namespace Client;

/// <summary>Questions about a counted task.</summary>
public static class PlayerTaskExtensions
{
    public static bool IsExpired(this PlayerTask task) => task.ExpiryTime - VLSDKManager.ServerTimestamp < 1;
}
