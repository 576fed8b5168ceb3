/*
 * Parses the event rules and reports text keys that Texts doesn't find and image names for which
 * IconManager has no sprite. FindProblems puts the path of the rules in front of what FindFaults
 * yields for each event.
 */
using System.Text.Json;

namespace Client;

/// <summary>Checks that the texts and images named in the rules of the game events exist.</summary>
sealed class EventCheck : IChecksContent
{
    const string kFile = "events";

    static readonly string[] sImageKeys = ["stile", "ltile", "det_img", "btn_img"];

    public IEnumerable<string> FindProblems()
    {
        using var table = JsonDocument.Parse(MatchRules.TextOf(kFile));
        // The list is filled before the method returns, because the lazy queries read from the
        // document, which is disposed on return.
        return [.. table.RootElement.GetProperty("events").EnumerateArray().SelectMany(FindFaults).Select(fault => $"content/rules/{kFile}.json: {fault}")];
    }

    static IEnumerable<string> FindFaults(JsonElement entry)
    {
        string id = TextOf(entry, "id");
        var lines = entry.GetProperty("description").EnumerateArray().Select(line => line.GetString()!);
        foreach (string text in lines.Prepend(TextOf(entry, "title")))
            if (Texts.Find(text) is null) yield return $"{id} says \"{text}\", which is no text";
        foreach (string image in sImageKeys.Select(key => TextOf(entry.GetProperty("data"), key)))
            if (image.Length > 0 && IconManager.Instance.GetIconSprite(image) is null) yield return $"{id} has no picture {image}";
    }

    /// <summary>
    /// A missing key and a JSON null both give "", which the image check skips.
    /// </summary>
    static string TextOf(JsonElement element, string key)
    {
        if (!element.TryGetProperty(key, out var text)) return "";
        return text.GetString() ?? "";
    }
}
