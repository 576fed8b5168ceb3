using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// What screens make of their samples, as `shown.json` has it: nodes from back to front with their words or pictures. Others may stand between them.
/// What is meant to be told differently from now on is changed there.
/// </summary>
static class ToldBySamples
{
    static readonly JsonObject sTold = JsonNode.Parse(File.ReadAllText(Path.Combine(GameFolders.Content, "../tests/Play/shown.json")))!.AsObject();

    /// <summary>The first thing that the screen in front does not tell; nothing if it tells all.</summary>
    public static async Task<string?> MissingOn(PlayedGame game, string screen)
    {
        if (sTold[screen] is not JsonArray told) return null;
        var texts = (await game.Do("texts"))["texts"]!.AsArray().ToLookup(text => (string)text!["path"]!, text => (string?)text!["text"]);
        var nodes = (await game.Do("tree"))["nodes"]!.AsArray().Where(node => ((string)node!["path"]!).Contains($"/{screen}/", StringComparison.Ordinal));
        var seen = new Dictionary<string, int>();
        using var next = told.GetValues<string>().GetEnumerator();
        bool isLeft = next.MoveNext();
        foreach (var node in nodes)
        {
            if (!isLeft) return null;
            string path = (string)node!["path"]!, name = path[(path.LastIndexOf('/') + 1)..];
            int place = seen[path] = seen.GetValueOrDefault(path) + 1;
            if (next.Current == name || next.Current == $"{name}={texts[path].ElementAtOrDefault(place - 1)}" || next.Current == $"{name}={node["shows"]}")
                isLeft = next.MoveNext();
        }
        return isLeft ? $"{screen} does not tell {next.Current}, or not behind what stands before it in shown.json" : null;
    }
}
