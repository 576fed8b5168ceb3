namespace Client;

/// <summary>Fixed values of the backend calls.</summary>
public static class VLConstants
{
    public const string ClientGameId = "zun";
    public const int PORT = 5001;
    public const float SESSION_TIMEOUT = 300f;

    /// <summary>Milliseconds until a call is given up.</summary>
    public const int RPC_TIMEOUT = 60_000;

    public static string ClientAPIVersion => TarselBuildInfo.CurrentVersionStr;

    /// <summary>Both hosts that the settings can choose from are played by the one configured server.</summary>
    public static string GetHost(bool enableGCP) => ServerAddress.Current.Host;
}
