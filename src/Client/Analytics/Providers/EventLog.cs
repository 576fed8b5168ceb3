using Protocol;

namespace Tarsel.Analytics.Providers;

/// <summary>A log file on this computer, with one line of JSON for each event.</summary>
public sealed class EventLog(string fileName)
{
    const int kMaxFileSize = 2_000_000, kBatchSize = 20;

    readonly List<string> mPending = [];

    public void Add(string userId, string eventName, Dictionary<string, object?>? parameters)
    {
        mPending.Add(Json.Write(new Dictionary<string, object?>
        {
            ["time"] = EventParameterMapping.GetDateAsString(Clock.Utc),
            ["user"] = userId,
            ["event"] = eventName,
            ["with"] = parameters,
        }));
        if (mPending.Count >= kBatchSize) Flush();
    }

    /// <summary>Writes the pending events. A file that has grown too large first gets the suffix ".old", and a new one is started.</summary>
    public void Flush()
    {
        if (mPending.Count == 0) return;
        string path = Path.Combine(Files.Data, fileName);
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > kMaxFileSize }) File.Move(path, path + ".old", overwrite: true);
            File.AppendAllLines(path, mPending);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"The events were not written: {error.Message}");
        }
        mPending.Clear();
    }
}
