/*
 * Flattens a chat's topics from its JSON config into one dictionary at construction, which both
 * lookups then read.
 */
using System.Text.Json;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The messages of a quick chat, by their ids and by those of their topics.</summary>
sealed class Phrases
{
    /// <summary>
    /// Message and topic ids share these keys, so a later entry replaces an earlier one with the
    /// same id.
    /// </summary>
    readonly Dictionary<string, string[]> mLines = [];

    public Phrases(GameContent content, string chat)
    {
        foreach (JsonElement topic in content.Config($"jsons/{chat}").GetProperty(chat).EnumerateArray())
        {
            JsonElement lines = topic.GetProperty("subcat");
            foreach (JsonElement line in lines.EnumerateArray()) mLines[line.GetProperty("sid").GetString()!] = [TextOf(line)];
            mLines[topic.GetProperty("id").GetString()!] = [.. lines.EnumerateArray().Select(TextOf)];
        }
    }

    /// <summary>
    /// A topic id gives that topic's first message; an unknown id or an empty topic throws.
    /// </summary>
    public string this[string id] => mLines[id][0];

    public string[] Of(string idOrTopic) => mLines[idOrTopic];

    static string TextOf(JsonElement line) => line.GetProperty("msg").GetString()!;
}
