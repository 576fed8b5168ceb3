using System.Text.Json;
using System.Text.RegularExpressions;

namespace Server.Tests.Rooms;

/// <summary>The meaning of a bot's message, whichever of several phrases was chosen for it.</summary>
/// <param name="Meaning">Name of the meaning in `content/rules/speech.json`.</param>
/// <param name="Whom">Name of the player whom the message is about, "(A)" in `speech.json`; empty if the phrase has no "(A)".</param>
/// <param name="Room">The place in the message, such as "in the kitchen"; empty if there is none.</param>
sealed record MessageMeaning(string Meaning, string Whom, string Room)
{
    static readonly (string Meaning, Regex Line)[] sLines = [.. ReadLines()];

    /// <summary>Returns all meanings that the message can have.</summary>
    public static IEnumerable<MessageMeaning> Of(string line)
    {
        foreach (var (meaning, pattern) in sLines)
        {
            Match match = pattern.Match(line);
            if (match.Success) yield return new MessageMeaning(meaning, match.Groups["A"].Value, match.Groups["R"].Value);
        }
    }

    public static bool Means(string line, string meaning, string whom = "") =>
        Of(line).Any(spoken => spoken.Meaning == meaning && (whom.Length == 0 || spoken.Whom == whom));

    /// <summary>Reads the bots' phrases, and turns each into a pattern for the messages that are made from it.</summary>
    static IEnumerable<(string Meaning, Regex Line)> ReadLines()
    {
        using JsonDocument speech = JsonDocument.Parse(File.ReadAllText(Path.Combine(GameFolders.Content, "rules", "speech.json")));
        foreach (JsonProperty meaning in speech.RootElement.GetProperty("lines").EnumerateObject())
            foreach (JsonElement line in meaning.Value.EnumerateArray())
            {
                string pattern = Regex.Escape(line.GetString()!);
                pattern = WithGroup(pattern, "A", "[^ ]+");
                pattern = WithGroup(pattern, "B", "[^ ]+");
                pattern = WithGroup(pattern, "R", "[io]n .+");
                yield return (meaning.Name, new Regex($"^{pattern}$", RegexOptions.IgnoreCase));
            }
    }

    /// <summary>Replaces a placeholder such as "(A)" by a group of that name. If it occurs again, the same text must stand there.</summary>
    static string WithGroup(string pattern, string name, string content)
    {
        string placeholder = $@"\({name}\)";
        int first = pattern.IndexOf(placeholder, StringComparison.Ordinal);
        if (first < 0) return pattern;
        string before = pattern[..first];
        string after = pattern[(first + placeholder.Length)..];
        string sameText = $@"\k<{name}>";
        return $"{before}(?<{name}>{content})" + after.Replace(placeholder, sameText, StringComparison.Ordinal);
    }
}
