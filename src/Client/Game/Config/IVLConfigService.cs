namespace Client;

/// <summary>Brings configuration files up to date. A run is true if the server knows at least one of its files.</summary>
public interface IVLConfigService
{
    Task<bool> SyncPlatformConfigs(string playerId, VLConfigService.SyncedFile? callback);
    Task<bool> SyncGameConfigs(string playerId, string directory, IReadOnlyDictionary<string, string> versions, VLConfigService.SyncedFile? callback);
    Task<VLAPIResponse<string>> FetchConfig(string playerId, string name, string label);
}
