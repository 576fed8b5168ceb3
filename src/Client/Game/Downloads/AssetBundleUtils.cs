namespace Client;

/// <summary>What a download needs of the device.</summary>
public static class AssetBundleUtils
{
    public static bool InternetReachability() => Device.Network != Network.None;

    /// <summary>Over a line that may cost the player money.</summary>
    public static bool InternetReachabilityViaMobileData() => Device.Network == Network.Carrier;

    /// <summary>In bytes.</summary>
    public static ulong GetAvailableSpace() => Files.Free;
}
