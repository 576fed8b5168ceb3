using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Writes attribution events to a local log, since no service receives them.</summary>
public static class SingularManager
{
    static readonly EventLog sLog = new("attribution.log");

    public static bool IsInitialized { get; private set; }

    public static void Init() => IsInitialized = true;

    /// <summary>Logs an event. If the manager isn't initialised yet, this only initialises it, and the event is lost.</summary>
    public static void LogEvent(string evtName)
    {
        if (!IsInitialized)
        {
            Init();
            return;
        }
        sLog.Add(userId: "", evtName, null);
        sLog.Flush();
    }
}
