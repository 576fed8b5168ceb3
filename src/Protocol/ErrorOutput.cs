namespace Protocol;

/// <summary>Writes errors to standard error. Similar ones are limited, so that nobody can fill the disk by causing them on purpose.</summary>
public static class ErrorOutput
{
    /// <summary>Lines with the same first word that are written in a minute. Further ones are only counted.</summary>
    const int kMaxPerMinute = 10;
    const long kMinuteInMs = 60_000;

    static readonly Lock sLock = new();
    static readonly Dictionary<string, (long Since, int Count)> sWritten = [];

    public static void WriteLine(string line)
    {
        string firstWord = line.Split(' ', 2)[0];
        WriteLine(firstWord, () => line);
    }

    /// <param name="kind">First word of the line. Lines that share it are limited together.</param>
    /// <param name="describe">Returns the line. Only called if the line is written, since describing an error takes longer than causing it.</param>
    public static void WriteLine(string kind, Func<string> describe)
    {
        if (!MayWrite(kind, out int skipped)) return;
        string line = describe();
        if (skipped > 0) line += $" (and {skipped} more before)";
        // Standard error may go to a file, and a full disk must not end the server.
        try { Console.Error.WriteLine(line); }
        catch (IOException) { }
    }

    /// <summary>Counts a line. Returns false if there have been too many of its kind in this minute.</summary>
    /// <param name="skipped">Number of lines that were left out before, if this line begins a new minute; otherwise 0.</param>
    static bool MayWrite(string kind, out int skipped)
    {
        long now = Environment.TickCount64;
        lock (sLock)
        {
            var (since, count) = sWritten.GetValueOrDefault(kind, (now, 0));
            skipped = 0;
            if (now - since >= kMinuteInMs)
            {
                skipped = Math.Max(0, count - kMaxPerMinute);
                since = now;
                count = 0;
            }
            sWritten[kind] = (since, count + 1);
            return count < kMaxPerMinute;
        }
    }
}
