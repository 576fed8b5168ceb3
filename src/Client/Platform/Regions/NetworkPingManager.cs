using Client;

namespace Tarsel.Networking;

/// <summary>Measures the ping to each region's servers, and finds the fastest region.</summary>
public sealed class NetworkPingManager
{
    readonly List<Region> availableRegions = [];

    public NetworkPingManager(List<GameRegionConfig> gameRegionConfigs) => UpdateRegions(gameRegionConfigs);

    public int PingsRunning { get; private set; }
    public bool Done => PingsRunning == 0;

    /// <summary>The region with the lowest ping; the first one if none has been measured.</summary>
    public Region? BestRegion =>
        availableRegions.Where(region => region.GetPingRate() > 0).MinBy(region => region.GetPingRate()) ?? availableRegions.FirstOrDefault();

    public void UpdateRegions(List<GameRegionConfig> gameRegionConfigs)
    {
        foreach (var config in gameRegionConfigs)
        {
            bool isKnown = availableRegions.Exists(region => region.RegionServerCode == config.DisplayNameAbbr);
            if (!isKnown) availableRegions.Add(new Region(config));
        }
    }

    public List<Region> GetRegions() => availableRegions;

    public Region? GetRegionForCountryCode(string countryCode) =>
        countryCode == "" ? null : availableRegions.Find(region => region.CountryCode == countryCode);

    public void PingAvailableRegions() => PingAll().Forget();

    async Task PingAll()
    {
        foreach (var region in availableRegions.ToArray()) await PingRegion(region);
    }

    /// <summary>Measures the ping to a region. If its server doesn't respond, the last value stays.</summary>
    public async Task PingRegion(Region region)
    {
        PingsRunning++;
        try
        {
            int time = await PingAddress(region.PingAddress);
            if (time >= 0) region.SetPingRate(time);
        }
        finally
        {
            PingsRunning--;
        }
    }

    /// <summary>Returns the ping in milliseconds, or -1 if there is no response.</summary>
    public static async Task<int> PingAddress(string address)
    {
        if (Device.Network == Network.None) return -1;
        return await Web.Ping(address) ?? -1;
    }
}
