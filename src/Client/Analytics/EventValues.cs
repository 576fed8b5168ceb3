namespace Tarsel.Analytics;

/// <summary>Adds parameters to those of an event. Each method returns the same dictionary, so that calls can be chained.</summary>
static class EventValues
{
    /// <summary>Adds a text, unless it is empty.</summary>
    public static Dictionary<string, object?> AddText(this Dictionary<string, object?> parameters, string key, string? text)
    {
        if (!string.IsNullOrEmpty(text)) parameters[key] = text;
        return parameters;
    }

    /// <summary>Adds more parameters. They replace those with the same keys.</summary>
    public static Dictionary<string, object?> AddAll(this Dictionary<string, object?> parameters, Dictionary<string, object?>? more)
    {
        foreach (var (key, value) in more ?? []) parameters[key] = value;
        return parameters;
    }
}
