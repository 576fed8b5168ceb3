namespace Protocol;

/// <summary>Standard error for what runs on beside the game. Whoever causes faults on purpose can't fill the disk with them.</summary>
public static class ErrorOutput
{
    /// <summary>So many that begin with the same word are told in a minute, and the others counted.</summary>
    const int kMostOfAKind = 10;
    const long kMinute = 60_000;

    static readonly Lock sGate = new();
    static readonly Dictionary<string, (long Since, int Count)> sTold = [];

    public static void WriteLine(string line) => WriteLine(line.Split(' ', 2)[0], () => line);

    /// <param name="kind">The line's first word.</param>
    /// <param name="tell">Not asked for what nobody will read: to describe a fault takes longer than to cause it.</param>
    public static void WriteLine(string kind, Func<string> tell)
    {
        if (!IsNews(kind, out int untold)) return;
        string line = tell();
        if (untold > 0) line += $" (and {untold} more before)";
        // it may go to a file, and a full disk must not end the server
        try { Console.Error.WriteLine(line); }
        catch (IOException) { }
    }

    static bool IsNews(string kind, out int untold)
    {
        long now = Environment.TickCount64;
        lock (sGate)
        {
            var (since, count) = sTold.GetValueOrDefault(kind, (now, 0));
            untold = now - since >= kMinute ? Math.Max(0, count - kMostOfAKind) : 0;
            if (now - since >= kMinute) (since, count) = (now, 0);
            sTold[kind] = (since, count + 1);
            return count < kMostOfAKind;
        }
    }
}
