using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// What screens make of their samples, as `shown.json` has it: all that looks different from their templates, from back to front, and what has changed
/// a little later. What is meant to be told differently from now on is recorded again, see CONTRIBUTING.md.
/// </summary>
sealed class ToldBySamples(PlayedGame game)
{
    /// <summary>Seconds between the two looks.</summary>
    const int kBetween = 2;

    const string kHidden = "no ";

    /// <summary>Each new account has another.</summary>
    const string kRandom = "PlayerId: ";

    static readonly string sFile = Path.Combine(GameFolders.Content, "../tests/Play/shown.json");
    static readonly JsonSerializerOptions sReadable = new() { WriteIndented = true, IndentSize = 1, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly JsonObject mRecorded = JsonNode.Parse(File.ReadAllText(sFile))!.AsObject();
    readonly JsonObject mTold = [];

    /// <returns>What the screen in front tells otherwise than it was recorded; nothing if it tells the same.</returns>
    public async Task<string?> ChangesOn(string screen)
    {
        var told = await Look(screen);
        await game.Do($"run {kBetween}");
        var later = await Look(screen);
        List<string> all = [.. told, .. NewsIn(later, told).Select(line => $"later {line}")];
        mTold[screen] = new JsonArray([.. all.Select(line => JsonValue.Create(line))]);
        return Differences(screen, [.. mRecorded[screen]?.AsArray().GetValues<string>() ?? []], all);
    }

    /// <summary>In place of a comparison, when somebody asks for it.</summary>
    /// <returns>False if nobody does.</returns>
    public bool Record()
    {
        if (Environment.GetEnvironmentVariable("QUORRELS_RECORD") is not "1") return false;
        File.WriteAllText(sFile, mTold.ToJsonString(sReadable) + "\n");
        return true;
    }

    async Task<List<string>> Look(string screen) =>
        [.. (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>().Where(line => !line.StartsWith(kRandom, StringComparison.Ordinal))];

    /// <summary>Also of nodes that look like their templates again, and so are told no longer.</summary>
    static IEnumerable<string> NewsIn(List<string> later, List<string> before)
    {
        var news = Without(later, before);
        var plain = Without(before, later).Where(line => !news.Exists(next => NodeOf(next) == NodeOf(line)));
        return news.Concat(plain.Select(line => line.StartsWith(kHidden, StringComparison.Ordinal) ? NodeOf(line) : $"plain {NodeOf(line)}"));
    }

    static string NodeOf(string line) => (line.StartsWith(kHidden, StringComparison.Ordinal) ? line[kHidden.Length..] : line).Split(':')[0];

    static string? Differences(string screen, List<string> recorded, List<string> told)
    {
        if (recorded.SequenceEqual(told)) return null;
        var (missing, added) = (Without(recorded, told), Without(told, recorded));
        int first = recorded.Zip(told).TakeWhile(pair => pair.First == pair.Second).Count();
        string place = first == 0 ? "at the top" : $"behind \"{told[first - 1]}\"";
        string what = $"recorded [{string.Join(" | ", missing)}], told [{string.Join(" | ", added)}]";
        return $"{screen}, {place}: {(missing.Count + added.Count == 0 ? "the order is another" : what)}";
    }

    /// <summary>What the first list has more often than the second, in its order.</summary>
    static List<string> Without(List<string> lines, List<string> others)
    {
        var left = new List<string>(others);
        return lines.FindAll(line => !left.Remove(line));
    }
}
