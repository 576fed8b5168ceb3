using Api;

namespace Client;

/// <summary>A reason for which a player can be reported, with its text on the report screen.</summary>
public readonly record struct PlayerReportReason(ReportReason reportReason, string reasonDisplayName);
