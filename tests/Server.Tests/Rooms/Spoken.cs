using System.Text.Json;
using System.Text.RegularExpressions;

namespace Server.Tests.Rooms;

/// <summary>The meaning of a bot's message, whichever of several phrases was chosen for it.</summary>
/// <param name="Meaning">Name of the meaning in `content/rules/speech.json`.</param>
/// <param name="Whom">Name of the player whom the message is about.</param>
/// <param name="Room">The place in the message, such as "in the kitchen".</param>
sealed record MessageMeaning(string Meaning, string Whom, string Room)
{
    static readonly (string Meaning, Regex Line)[] sLines = [.. ReadLines()];

    public static IEnumerable<MessageMeaning> Of(string line) =>
        sLines.Select(known => (known.Meaning, Match: known.Line.Match(line))).Where(known => known.Match.Success)
        .Select(known => new MessageMeaning(known.Meaning, known.Match.Groups["A"].Value, known.Match.Groups["R"].Value));

    public static bool Means(string line, string meaning, string whom = "") =>
        Of(line).Any(spoken => spoken.Meaning == meaning && (whom.Length == 0 || spoken.Whom == whom));

    static IEnumerable<(string Meaning, Regex Line)> ReadLines()
    {
        using JsonDocument speech = JsonDocument.Parse(File.ReadAllText(Path.Combine(GameFolders.Content, "rules", "speech.json")));
        foreach (JsonProperty meaning in speech.RootElement.GetProperty("lines").EnumerateObject())
            foreach (JsonElement line in meaning.Value.EnumerateArray())
            {
                string pattern = Regex.Escape(line.GetString()!);
                foreach (string blank in new[] { "A", "B", "R" })
                {
                    // If a blank occurs twice, both stand for the same.
                    int first = pattern.IndexOf($@"\({blank}\)", StringComparison.Ordinal);
                    if (first < 0) continue;
                    string known = blank == "R" ? "(?<R>[io]n .+)" : $"(?<{blank}>[^ ]+)";
                    pattern = pattern[..first] + known + pattern[(first + 5)..].Replace($@"\({blank}\)", $@"\k<{blank}>", StringComparison.Ordinal);
                }
                yield return (meaning.Name, new Regex($"^{pattern}$", RegexOptions.IgnoreCase));
            }
    }
}
