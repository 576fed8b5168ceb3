namespace Client;

/// <summary>Constants of the backend calls.</summary>
public static class VLConstants
{
    public const string ClientGameId = "zun";
    public const int PORT = 5001;

    /// <summary>In seconds. Not in use.</summary>
    public const float SESSION_TIMEOUT = 300f;

    /// <summary>Milliseconds after which a call is cancelled.</summary>
    public const int RPC_TIMEOUT = 60_000;

    public static string ClientAPIVersion => TarselBuildInfo.CurrentVersionStr;

    /// <summary>Host of the backend. There is only one, so <paramref name="enableGCP"/> has no effect.</summary>
    public static string GetHost(bool enableGCP) => ServerAddress.Current.Host;
}
