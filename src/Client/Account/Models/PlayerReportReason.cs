using Api;

namespace Client;

/// <summary>A reason for which a player can be reported, as the report screen words it.</summary>
public readonly record struct PlayerReportReason(ReportReason reportReason, string reasonDisplayName);
