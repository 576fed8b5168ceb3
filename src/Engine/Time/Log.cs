namespace Engine;

/// <summary>What a developer should know and a player need not: one line each on standard error.</summary>
public static class Log
{
    static readonly HashSet<string> sSaid = [];

    /// <summary>Hears every line too; tests look here.</summary>
    public static Action<string>? Written { get; set; }

    public static void Write(string line)
    {
        Print(line);
        Written?.Invoke(line);
    }

    /// <summary>For progress, which is nobody's fault.</summary>
    internal static void Print(string line)
    {
        // desktops write it to a file, and a full disk must not end the game
        try { Console.Error.WriteLine(line); }
        catch (IOException) { }
    }

    /// <summary>For what would come back every frame, such as a missing picture: says the same thing only once.</summary>
    public static void Once(string line)
    {
        lock (sSaid)
        {
            if (!sSaid.Add(line)) return;
        }
        Write(line);
    }

    /// <summary>A fault that ended one callback, handler, routine or task.</summary>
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
        lock (sSaid) sSaid.Clear();
    }
}
