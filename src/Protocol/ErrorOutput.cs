namespace Protocol;

/// <summary>Standard error for what runs on beside the game.</summary>
public static class ErrorOutput
{
    public static void WriteLine(string line)
    {
        // it may go to a file, and a full disk must not end the server
        try { Console.Error.WriteLine(line); }
        catch (IOException) { }
    }
}
