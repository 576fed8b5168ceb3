namespace Client;

/// <summary>Knows whether this version may still play and whether the server is being worked on.</summary>
public interface IVLStatusService
{
    VLVersion CurrentVersion { get; }

    /// <summary>Null: no update, or no answer.</summary>
    Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId, string currentVersion);

    /// <summary>The same for the version that runs.</summary>
    Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId);

    /// <summary>Null: no answer.</summary>
    Task<List<VLMaintenanceInfo>?> CheckMaintenance(string playerId);
    Task<VLMaintenanceInfo?> CheckMaintenance(string gameId, string playerId);
}
