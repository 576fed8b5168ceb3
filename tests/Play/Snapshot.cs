using System.Runtime.CompilerServices;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Compares what a test has noted, such as what a screen shows or the server has stored, with a recorded file, or records it anew.</summary>
sealed class Snapshot(string file)
{
    /// <summary>How lines about hidden nodes begin.</summary>
    const string kHidden = "no ";

    static readonly JsonSerializerOptions sReadable = new() { WriteIndented = true, IndentSize = 1, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly string mFile = Path.Combine(GameFolders.Content, "../tests/Play", file);
    readonly JsonObject mRecorded = JsonNode.Parse(File.ReadAllText(Path.Combine(GameFolders.Content, "../tests/Play", file)))!.AsObject();
    readonly JsonObject mFound = [];
    readonly List<string> mChanges = [];

    public bool Has(string place) => mFound.ContainsKey(place);

    public void Compare(string place, IReadOnlyList<string> lines)
    {
        mFound[place] = new JsonArray([.. lines.Select(line => JsonValue.Create(line))]);
        List<string> recorded = [.. mRecorded[place]?.AsArray().GetValues<string>() ?? []];
        if (recorded.SequenceEqual(lines)) return;
        var missing = Without(recorded, lines);
        var added = Without(lines, recorded);
        int equalLines = recorded.Zip(lines).TakeWhile(pair => pair.First == pair.Second).Count();
        string where = equalLines == 0 ? "at the top" : $"behind \"{lines[equalLines - 1]}\"";
        bool isOnlyOrder = missing.Count + added.Count == 0;
        string what = isOnlyOrder ? "the order is another" : $"recorded [{string.Join(" | ", missing)}], found [{string.Join(" | ", added)}]";
        mChanges.Add($"{place}, {where}: {what}");
    }

    /// <summary>Fails if anything differs from the recorded file. With QUORRELS_RECORD=1 it writes the file anew instead.</summary>
    /// <param name="test">Name of the test, for the command that records the file anew.</param>
    public void AssertUnchangedOrRecord([CallerMemberName] string test = "")
    {
        if (Environment.GetEnvironmentVariable("QUORRELS_RECORD") is "1")
        {
            File.WriteAllText(mFile, mFound.ToJsonString(sReadable) + "\n");
            return;
        }
        var silent = mRecorded.Where(place => !mFound.ContainsKey(place.Key))
            .Select(place => $"{place.Key} no longer shows any of [{string.Join(" | ", place.Value!.AsArray())}]");
        List<string> changes = [.. mChanges, .. silent];
        Assert.True(changes.Count == 0, $"{string.Join('\n', changes)}\nIf that is meant: ./test --record {test}");
    }

    /// <summary>Returns the new lines, followed by the nodes that are no longer mentioned.</summary>
    public static IEnumerable<string> NewsIn(IReadOnlyList<string> later, IReadOnlyList<string> before)
    {
        var news = Without(later, before);
        var noLongerMentioned = Without(before, later).Where(line => !news.Exists(next => NodeOf(next) == NodeOf(line)));
        return news.Concat(noLongerMentioned.Select(Describe));

        // Without a line, the node looks like its template again, or it is gone or hidden together with its parent.
        static string Describe(string line)
        {
            bool wasHidden = line.StartsWith(kHidden, StringComparison.Ordinal);
            return wasHidden ? NodeOf(line) : $"plain {NodeOf(line)}";
        }
    }

    static string NodeOf(string line)
    {
        string shown = line.StartsWith(kHidden, StringComparison.Ordinal) ? line[kHidden.Length..] : line;
        return shown.Split(':')[0];
    }

    /// <summary>The lines that the first list contains more often than the second, in their order.</summary>
    static List<string> Without(IReadOnlyList<string> lines, IReadOnlyList<string> others)
    {
        List<string> left = [.. others];
        List<string> missing = [];
        foreach (string line in lines)
        {
            bool isInOthers = left.Remove(line);
            if (!isInOthers) missing.Add(line);
        }
        return missing;
    }
}
