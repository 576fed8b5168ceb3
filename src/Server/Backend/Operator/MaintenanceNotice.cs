namespace Server;

/// <summary>The server is being worked on.</summary>
public sealed record MaintenanceNotice
{
    public string Message { get; init; } = "SERVER_MAINTENANCE";
    public bool QuitGame { get; init; }
    public DateTimeOffset? Until { get; init; }
}
