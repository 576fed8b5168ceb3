using Api;

namespace Client;

/// <summary>Announced maintenance of the server. Times are in seconds since 1970; 0 if not set.</summary>
public sealed class VLMaintenanceInfo(MaintenanceActivity activity)
{
    public string gameId { get; } = activity.GameId;
    public long startTime { get; } = activity.StartTime;
    public long endTime { get; } = activity.EndTime;

    /// <summary>True if the alert with the message has a button that quits the game. Otherwise it has no button.</summary>
    public bool quitGame { get; } = activity.QuitGame;
    public string message { get; } = activity.Message;
    public string dataAsJson { get; } = activity.DataAsJson;
}
