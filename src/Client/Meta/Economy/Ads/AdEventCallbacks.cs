namespace Client;

/// <summary>Tells the buttons that offer clips when one can be had, or no longer.</summary>
public static class AdEventCallbacks
{
    public static Action<AdFormatType, string, bool>? OnAdAvailable;
}
