namespace Client;

/// <summary>Reports that ads may have become available or unavailable.</summary>
public static class AdEventCallbacks
{
    /// <summary>Called with the kind of ad, the provider's id (empty for all providers), and whether ads are available.</summary>
    public static Action<AdFormatType, string, bool>? OnAdAvailable;
}
