/*
 * Filters messages through one shared threshold: the other logging methods all end in Log, which
 * drops a message whose level is above it.
 */
namespace Tarsel.Logging;

/// <summary>Writes debug messages to the engine's log, if the log level allows it.</summary>
public static class DebugLogger
{
    const int kError = (int)DebugLogLevel.Error, kDebug = (int)DebugLogLevel.Debug;

    static int _logLevel = kDebug;

    /// <summary>True if normal debug messages are logged.</summary>
    public static bool IsOn => _logLevel >= kDebug;

    public static void SetLogLevel(int level) => _logLevel = level;
    public static void SetLogLevel(DebugLogLevel level) => SetLogLevel((int)level);

    public static void Log(string message, int logLevel = kDebug)
    {
        // A higher number means more detail. At Error (10), LogError passes since 10 >= 10, but a
        // plain Log with 20 is dropped.
        if (_logLevel >= logLevel) Engine.Log.Write(message);
    }

    public static void LogError(string message, int logLevel = kError) => Log(message, logLevel);
    public static void GreenLog(string message, int logLevel = kDebug) => Log($"<color=green>{message}</color>", logLevel);
    /// <summary>
    /// Red is only a colour: by default this has the Debug level, unlike LogError.
    /// </summary>
    public static void RedLog(string message, int logLevel = kDebug) => Log($"<color=red>{message}</color>", logLevel);
    public static void YellowLog(string message, int logLevel = kDebug) => Log($"<color=yellow>{message}</color>", logLevel);
}
