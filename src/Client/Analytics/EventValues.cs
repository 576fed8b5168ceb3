namespace Tarsel.Analytics;

/// <summary>Adds parameters to those of an event.</summary>
static class EventValues
{
    /// <summary>Adds a text, unless it is empty.</summary>
    public static Dictionary<string, object?> WithText(this Dictionary<string, object?> parameters, string key, string? text)
    {
        if (!string.IsNullOrEmpty(text)) parameters[key] = text;
        return parameters;
    }

    public static Dictionary<string, object?> WithAll(this Dictionary<string, object?> parameters, Dictionary<string, object?>? more)
    {
        foreach (var (key, value) in more ?? []) parameters[key] = value;
        return parameters;
    }
}
