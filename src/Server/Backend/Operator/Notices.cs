namespace Server;

/// <summary>What whoever runs the server has announced.</summary>
public sealed record Notices
{
    public MaintenanceNotice? Maintenance { get; init; }
    public UpdateNotice? Update { get; init; }
    public IReadOnlyList<Ban> Bans { get; init; } = [];
}
