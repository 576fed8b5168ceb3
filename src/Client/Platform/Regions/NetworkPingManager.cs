using Client;

namespace Tarsel.Networking;

/// <summary>Measures the way to each region's servers and knows the nearest.</summary>
public sealed class NetworkPingManager
{
    readonly List<Region> availableRegions = [];

    public NetworkPingManager(List<GameRegionConfig> gameRegionConfigs) => UpdateRegions(gameRegionConfigs);

    public int PingsRunning { get; private set; }
    public bool Done => PingsRunning == 0;

    /// <summary>The nearest that was measured; else the first.</summary>
    public Region? BestRegion =>
        availableRegions.Where(region => region.GetPingRate() > 0).MinBy(region => region.GetPingRate()) ?? availableRegions.FirstOrDefault();

    public void UpdateRegions(List<GameRegionConfig> gameRegionConfigs)
    {
        foreach (var config in gameRegionConfigs)
            if (!availableRegions.Exists(region => region.RegionServerCode == config.DisplayNameAbbr)) availableRegions.Add(new Region(config));
    }

    public List<Region> GetRegions() => availableRegions;

    public Region? GetRegionForCountryCode(string countryCode) =>
        countryCode == "" ? null : availableRegions.Find(region => region.CountryCode == countryCode);

    public void PingAvailableRegions() => PingAll().Forget();

    async Task PingAll()
    {
        foreach (var region in availableRegions.ToArray()) await PingRegion(region);
    }

    /// <summary>A region that does not answer keeps its last time.</summary>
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

    /// <summary>Milliseconds; -1 without an answer.</summary>
    public static async Task<int> PingAddress(string address) =>
        Device.Network == Network.None ? -1 : await Web.Ping(address) ?? -1;
}
