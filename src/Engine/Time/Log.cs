namespace Engine;

/// <summary>Writes messages for developers to standard error.</summary>
public static class Log
{
    static readonly HashSet<string> sLoggedOnce = [];

    /// <summary>Called with every logged line. For tests.</summary>
    public static Action<string>? Written { get; set; }

    public static void Write(string line)
    {
        Print(line);
        Written?.Invoke(line);
    }

    /// <summary>Prints a line without reporting it to <see cref="Written"/>. For progress messages, which aren't errors.</summary>
    internal static void Print(string line)
    {
        // Desktops may write this to a file, and a full disk must not end the game.
        try { Console.Error.WriteLine(line); }
        catch (IOException) { }
    }

    /// <summary>Logs a line only once, for problems that would come back every frame, such as a missing image.</summary>
    public static void Once(string line)
    {
        lock (sLoggedOnce)
        {
            if (!sLoggedOnce.Add(line)) return;
        }
        Write(line);
    }

    /// <summary>Logs an exception.</summary>
    /// <param name="where">The component or node where it happened, or a text that names the place.</param>
    public static void Error(Exception fault, object? where = null)
    {
        var place = where switch
        {
            Component component => $"{component.GetType().Name} on {component.Node?.Path}: ",
            Node node => $"{node.Path}: ",
            string text => $"{text}: ",
            _ => "",
        };
        Write(place + fault);
    }

    internal static void Clear()
    {
        lock (sLoggedOnce) sLoggedOnce.Clear();
    }
}
