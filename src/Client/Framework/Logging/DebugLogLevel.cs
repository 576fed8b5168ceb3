namespace Tarsel.Logging;

/// <summary>Levels of the debug log.</summary>
public enum DebugLogLevel { None = 0, Error = 10, Debug = 20, All = 50 }
