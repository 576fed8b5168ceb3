namespace Client;

/// <summary>Updates configuration files from the server. The sync methods return true if the server knows at least one of the files.</summary>
public interface IVLConfigService
{
    Task<bool> SyncPlatformConfigs(string playerId, VLConfigService.SyncedFile? callback);
    Task<bool> SyncGameConfigs(string playerId, string directory, IReadOnlyDictionary<string, string> versions, VLConfigService.SyncedFile? callback);
    Task<VLAPIResponse<string>> FetchConfig(string playerId, string name, string label);
}
