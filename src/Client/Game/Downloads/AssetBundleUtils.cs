namespace Client;

/// <summary>Checks network and storage before a download.</summary>
public static class AssetBundleUtils
{
    public static bool InternetReachability() => Device.Network != Network.None;

    /// <summary>Whether the device is online through mobile data, which may cost the player money.</summary>
    public static bool InternetReachabilityViaMobileData() => Device.Network == Network.Carrier;

    /// <summary>Free storage in bytes.</summary>
    public static ulong GetAvailableSpace() => Files.Free;
}
