namespace Tarsel.Utils;

/// <summary>Reasons to report a player by mail.</summary>
public enum PlayerReportReason { Harassment, SuspectedHacker, Spam, BadName, AbusiveLanguage, Other }
