using Protocol;

namespace Server;

/// <summary>The events that games hand in, a line each. A log that grew too long begins anew, the last one is kept beside it.</summary>
public sealed class EventLog(string dataFolder)
{
    const int kLongest = 5_000_000;

    /// <summary>Games of a whole crowd may hand in at once: threads that waited for the file would be missing elsewhere.</summary>
    readonly SemaphoreSlim _turn = new(1);
    readonly string _path = Path.Combine(dataFolder, "events.log");

    /// <summary>False if one of them is no event, or if there is no room for them.</summary>
    public async Task<bool> WriteAsync(Bill payer, string player, string type, IEnumerable<string> events, long now)
    {
        await _turn.WaitAsync();
        try
        {
            var isWritten = false;
            payer.Pay(() => isWritten = Write(player, type, events, now));
            return isWritten;
        }
        finally
        {
            _turn.Release();
        }
    }

    bool Write(string player, string type, IEnumerable<string> events, long now)
    {
        var lines = new List<string>();
        foreach (var text in events)
        {
            if (Json.ReadObject(text) is not { } told)
                return false;
            lines.Add(Json.Write(new Dictionary<string, object?> { ["time"] = now, ["player"] = player, ["event"] = type, ["with"] = told }));
        }
        try
        {
            if (new FileInfo(_path) is { Exists: true, Length: > kLongest })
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
