namespace Tarsel.Utils;

/// <summary>Why a player is reported by mail.</summary>
public enum PlayerReportReason { Harassment, SuspectedHacker, Spam, BadName, AbusiveLanguage, Other }
