namespace Engine;

/// <summary>What a developer should know and a player need not: one line each on standard error.</summary>
public static class Log
{
    static readonly HashSet<string> sSaid = [];

    public static void Write(string line) => Console.Error.WriteLine(line);

    /// <summary>Says the same thing only once.</summary>
    public static void Once(string line)
    {
        lock (sSaid)
        {
            if (!sSaid.Add(line)) return;
        }
        Write(line);
    }
}
