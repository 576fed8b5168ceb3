using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// What screens make of their samples, as `shown.json` has it: behind a node's name its words or pictures, in their order. Others may stand between them.
/// What is meant to be told differently from now on is changed there.
/// </summary>
static class ToldBySamples
{
    static readonly JsonObject sTold = JsonNode.Parse(File.ReadAllText(Path.Combine(GameFolders.Content, "../tests/Play/shown.json")))!.AsObject();

    /// <summary>With that screen in front.</summary>
    public static async Task<IEnumerable<string>> MissingOn(PlayedGame game, string screen)
    {
        if (sTold[screen] is not JsonObject told) return [];
        var texts = (await game.Do("texts"))["texts"]!.AsArray().Select(text => (Path: (string)text!["path"]!, Shows: (string?)text["text"]));
        var pictures = (await game.Do("tree"))["nodes"]!.AsArray().Select(node => (Path: (string)node!["path"]!, Shows: (string?)node["shows"]));
        var shown = texts.Concat(pictures).Where(node => node.Shows is not null && node.Path.Contains($"/{screen}/", StringComparison.Ordinal))
            .ToLookup(node => node.Path[(node.Path.LastIndexOf('/') + 1)..], node => node.Shows!);
        return told.Where(node => !StandsIn(node.Value!.AsArray().GetValues<string>(), shown[node.Key]))
            .Select(node => $"{screen}: {node.Key} shows [{string.Join(", ", shown[node.Key])}], not {node.Value!.ToJsonString()}");
    }

    static bool StandsIn(IEnumerable<string> told, IEnumerable<string> shown)
    {
        using var next = shown.GetEnumerator();
        return told.All(word =>
        {
            while (next.MoveNext())
                if (next.Current == word) return true;
            return false;
        });
    }
}
