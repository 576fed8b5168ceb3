using Protocol;

namespace Tarsel.Analytics.Providers;

/// <summary>Writes every event as a line into a file of this player; nothing leaves the machine.</summary>
public sealed class DeltaDNAProvider : IAnalyticsProvider
{
    const string kFile = "events.log";
    const int kLongest = 2_000_000, kAtOnce = 20;

    readonly List<string> mWaiting = [];
    string mUserId = "";

    public DeltaDNAProvider()
    {
        App.Quitting += ForceUpload;
        App.Paused += paused =>
        {
            if (paused) ForceUpload();
        };
    }

    public string ProviderName => "DeltaDNA";

    static string FilePath => Path.Combine(Files.Data, kFile);

    public void SetUserId(string userId) => mUserId = userId;

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object?> parameters)
    {
        mWaiting.Add(Json.Write(new Dictionary<string, object?>
        {
            ["time"] = EventParameterMapping.GetDateAsString(Clock.Utc), ["user"] = mUserId, ["event"] = eventName,
            ["with"] = parameters.ToDictionary(pair => pair.Key, pair => pair.Value),
        }));
        if (mWaiting.Count >= kAtOnce) ForceUpload();
    }

    /// <summary>Writes what waits. A log that grew too long begins anew, the last one is kept beside it.</summary>
    public void ForceUpload()
    {
        if (mWaiting.Count == 0) return;
        try
        {
            if (new FileInfo(FilePath) is { Exists: true, Length: > kLongest }) File.Move(FilePath, FilePath + ".old", overwrite: true);
            File.AppendAllLines(FilePath, mWaiting);
        }
        catch (IOException error)
        {
            Log.Write($"The events were not written: {error.Message}");
        }
        mWaiting.Clear();
    }
}
