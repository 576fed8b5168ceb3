namespace QZ.Core;

/// <summary>How often a login calendar opens a reward.</summary>
public enum CalendarType { Daily, Hourly }
