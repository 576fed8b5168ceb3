using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>
/// Reports how the game has changed a screen: each node that looks different from its template, from back to front, and each row that was added.
/// </summary>
static class ScreenChanges
{
    sealed record Origin(string Name, JsonObject Look, bool Active, bool IsCopy);

    static readonly ConditionalWeakTable<Node, Origin> sOrigins = [];

    /// <summary>Starts to remember how nodes look when they are created.</summary>
    internal static void Begin() => Pattern.Made = Remember;

    internal static JsonObject Of(string screen)
    {
        var root = Elements.Find(screen);
        // The sample screen may already have closed by itself. That is no error.
        if (root is null && screen != SampleScreen.Name) throw new DriveException($"there is no visible {screen}");
        var report = new JsonArray();
        foreach (var child in root?.ChildList ?? []) AddChanges(child, report);
        return new JsonObject { ["told"] = report };
    }

    static void Remember(Node[] nodes)
    {
        foreach (var node in nodes)
        {
            // Of a copied template, only the root counts as a copy.
            bool isCopy = !nodes.Contains(node.Parent);
            sOrigins.AddOrUpdate(node, new(node.Name, Appearance.Of(node), node.Active, isCopy));
        }
    }

    static void AddChanges(Node node, JsonArray report)
    {
        sOrigins.TryGetValue(node, out var origin);
        if (!Elements.IsShown(node))
        {
            if (origin is { Active: true, IsCopy: false }) report.Add($"no {node.Name}");
            return;
        }
        // Nodes that a widget adds to itself are already described by the widget.
        bool isPartOfWidget = origin is null && node.Parent?.ComponentList.Exists(component => component is Button or InputField) == true;
        if (isPartOfWidget) return;
        var differences = Changes(origin?.Look ?? [], Appearance.Of(node));
        // For a copied row with a name of its own, the name of the template is added.
        string name = origin is { IsCopy: true } && origin.Name != node.Name ? $"{node.Name} ({origin.Name})" : node.Name;
        bool hasAppeared = origin is { Active: false } or { IsCopy: true };
        if (differences.Count > 0) report.Add($"{name}: {string.Join(", ", differences)}");
        else if (hasAppeared) report.Add(name);
        foreach (var child in node.ChildList) AddChanges(child, report);
    }

    static List<string> Changes(JsonObject before, JsonObject now)
    {
        var changes = new List<string>();
        foreach (var (what, value) in now)
            if (!JsonNode.DeepEquals(value, before[what])) changes.Add(InWords(what, value!));
        foreach (var (what, _) in before)
            if (!now.ContainsKey(what)) changes.Add($"no {what}");
        return changes;
    }

    static string InWords(string what, JsonNode value) => what switch
    {
        "text" or "shows" => $"{value}",
        "on" => (bool)value ? "on" : "not on",
        "off" or "mirrored" => what,
        _ => $"{what} {value}",
    };
}
