namespace Server;

/// <summary>Everything that the operator of the server has announced, and the bans.</summary>
public sealed record Notices
{
    public MaintenanceNotice? Maintenance { get; init; }
    public UpdateNotice? Update { get; init; }
    public IReadOnlyList<Ban> Bans { get; init; } = [];
}
