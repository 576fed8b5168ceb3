namespace Server;

/// <summary>Tells players that the server is under maintenance.</summary>
public sealed record MaintenanceNotice
{
    public string Message { get; init; } = "SERVER_MAINTENANCE";

    /// <summary>True if the notice's only button closes the game.</summary>
    public bool QuitGame { get; init; }

    public DateTimeOffset? Until { get; init; }
}
