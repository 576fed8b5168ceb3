using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Where the marks for attribution end: in a local log, since no service stands behind it.</summary>
public static class SingularManager
{
    static readonly EventLog sLog = new("attribution.log");

    public static bool IsInitialized { get; private set; }

    public static void Init() => IsInitialized = true;

    /// <summary>A mark that comes before the start only starts it.</summary>
    public static void LogEvent(string evtName)
    {
        if (!IsInitialized)
        {
            Init();
            return;
        }
        sLog.Add("", evtName, null);
        sLog.Flush();
    }
}
