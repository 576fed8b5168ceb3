namespace Tarsel.Analytics;

/// <summary>Adds parameters to those of an event.</summary>
static class EventValues
{
    /// <summary>Adds a text, unless it is empty.</summary>
    public static Dictionary<string, object?> WithText(this Dictionary<string, object?> told, string key, string? text)
    {
        if (!string.IsNullOrEmpty(text)) told[key] = text;
        return told;
    }

    public static Dictionary<string, object?> WithAll(this Dictionary<string, object?> told, Dictionary<string, object?>? more)
    {
        foreach (var (key, value) in more ?? []) told[key] = value;
        return told;
    }
}
