namespace Tarsel.Logging;

/// <summary>How much the log tells.</summary>
public enum DebugLogLevel { None = 0, Error = 10, Debug = 20, All = 50 }
