namespace Client;

/// <summary>Checks whether there is an update and whether maintenance is announced.</summary>
public interface IVLStatusService
{
    VLVersion CurrentVersion { get; }

    /// <summary>Returns the update for this game; null if there is none or the server doesn't answer.</summary>
    Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId, string currentVersion);

    /// <summary>Returns the update for the running version; null if there is none or the server doesn't answer.</summary>
    Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId);

    /// <summary>Returns the announced maintenance; null if the server doesn't answer.</summary>
    Task<List<VLMaintenanceInfo>?> CheckMaintenance(string playerId);
    Task<VLMaintenanceInfo?> CheckMaintenance(string gameId, string playerId);
}
