using Protocol;

namespace Tarsel.Analytics.Providers;

/// <summary>A file of this player with one line of JSON an event; nothing leaves the machine.</summary>
public sealed class EventLog(string fileName)
{
    const int kLongest = 2_000_000, kAtOnce = 20;

    readonly List<string> mWaiting = [];

    public void Add(string userId, string eventName, Dictionary<string, object?>? parameters)
    {
        mWaiting.Add(Json.Write(new Dictionary<string, object?>
        {
            ["time"] = EventParameterMapping.GetDateAsString(Clock.Utc),
            ["user"] = userId,
            ["event"] = eventName,
            ["with"] = parameters,
        }));
        if (mWaiting.Count >= kAtOnce) Flush();
    }

    /// <summary>Writes what waits. A log that grew too long begins anew, the last one is kept beside it.</summary>
    public void Flush()
    {
        if (mWaiting.Count == 0) return;
        string path = Path.Combine(Files.Data, fileName);
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > kLongest }) File.Move(path, path + ".old", overwrite: true);
            File.AppendAllLines(path, mWaiting);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"The events were not written: {error.Message}");
        }
        mWaiting.Clear();
    }
}
