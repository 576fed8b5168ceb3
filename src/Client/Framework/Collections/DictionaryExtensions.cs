namespace Client;

/// <summary>Extensions for dictionaries with text keys.</summary>
public static class DictionaryExtensions
{
    /// <summary>Copies all entries of the second dictionary into the first. Does nothing if the first is null or empty.</summary>
    public static void Append<T>(this Dictionary<string, T>? parameters, Dictionary<string, T>? commonParameters)
    {
        if (parameters is not { Count: > 0 } || commonParameters == null) return;
        foreach (var (key, value) in commonParameters) parameters[key] = value;
    }

    public static void Print<T>(this Dictionary<string, T> parameters)
    {
        foreach (var (key, value) in parameters) DebugLogger.Log($"Key: {key}, Value: {value}");
    }
}
