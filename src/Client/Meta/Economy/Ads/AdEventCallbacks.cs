namespace Client;

/// <summary>Notifies the buttons that offer ads when ads become available or unavailable.</summary>
public static class AdEventCallbacks
{
    public static Action<AdFormatType, string, bool>? OnAdAvailable;
}
