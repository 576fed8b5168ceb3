using System.Text.Json;

namespace Client;

/// <summary>Follows each event to its words and its pictures.</summary>
sealed class EventCheck : IChecksContent
{
    const string kTable = "events";

    static readonly string[] sPictures = ["stile", "ltile", "det_img", "btn_img"];

    public IEnumerable<string> FindProblems()
    {
        using var table = JsonDocument.Parse(MatchRules.TextOf(kTable));
        return [.. table.RootElement.GetProperty("events").EnumerateArray().SelectMany(FindFaults).Select(fault => $"content/rules/{kTable}.json: {fault}")];
    }

    static IEnumerable<string> FindFaults(JsonElement entry)
    {
        string id = TextOf(entry, "id");
        foreach (string words in entry.GetProperty("description").EnumerateArray().Select(line => line.GetString()!).Prepend(TextOf(entry, "title")))
            if (Texts.Find(words) is null) yield return $"{id} says \"{words}\", which is no text";
        foreach (string picture in sPictures.Select(key => TextOf(entry.GetProperty("data"), key)))
            if (picture.Length > 0 && IconManager.Instance.GetIconSprite(picture) is null) yield return $"{id} has no picture {picture}";
    }

    static string TextOf(JsonElement of, string key) => of.TryGetProperty(key, out var text) ? text.GetString() ?? "" : "";
}
