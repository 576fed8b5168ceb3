using Protocol;

namespace Server;

/// <summary>Logs the analytics events that clients send, one per line. A log that gets too long is renamed to end in ".old", and a new one begins.</summary>
public sealed class EventLog(string dataFolder)
{
    const int kMaxBytes = 5_000_000;

    /// <summary>
    /// Lets one caller write at a time. The others wait without blocking a thread, since the clients of a whole crowd may send events at once.
    /// </summary>
    readonly SemaphoreSlim _writeLock = new(1);
    readonly string _path = Path.Combine(dataFolder, "events.log");

    /// <summary>Writes the events. Returns false if one of them isn't a JSON object, or if the file can't be written.</summary>
    /// <param name="payer">Bill of the player, who is charged for the time that writing takes.</param>
    public async Task<bool> WriteAsync(Bill payer, string player, string type, IEnumerable<string> events, long now)
    {
        await _writeLock.WaitAsync();
        try
        {
            return payer.RunAndCharge(() => Write(player, type, events, now));
        }
        finally
        {
            _writeLock.Release();
        }
    }

    bool Write(string player, string type, IEnumerable<string> events, long now)
    {
        var lines = new List<string>();
        foreach (var text in events)
        {
            if (Json.ReadObject(text) is not { } details)
                return false;
            lines.Add(Json.Write(new Dictionary<string, object?> { ["time"] = now, ["player"] = player, ["event"] = type, ["with"] = details }));
        }
        try
        {
            if (new FileInfo(_path) is { Exists: true, Length: > kMaxBytes })
                File.Move(_path, _path + ".old", overwrite: true);
            File.AppendAllLines(_path, lines);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
