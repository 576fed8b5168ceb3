using Client;

namespace Tarsel.Networking;

/// <summary>A region of the world, with the ping to its servers.</summary>
public sealed class Region(GameRegionConfig gameRegionConfig)
{
    int pingRate;

    public string RegionServerCode => gameRegionConfig.DisplayNameAbbr;
    public string CountryCode => gameRegionConfig.CountryCode;
    public string RegionServerName => gameRegionConfig.DisplayName;
    public int RegionId => gameRegionConfig.Id;
    public string PingAddress => ServerAddress.ResolveLocalhost(gameRegionConfig.PingAddress);

    /// <summary>Ping in milliseconds; 0 until it has been measured.</summary>
    public int GetPingRate() => pingRate;

    public void SetPingRate(int pingRate)
    {
        this.pingRate = pingRate;
        GameSettingsManager.ConfigDetails.SetPingRate(RegionServerCode, pingRate);
        gameRegionConfig.PingRate = pingRate;
    }
}
