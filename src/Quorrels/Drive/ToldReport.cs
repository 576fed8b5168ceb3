using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>What the game has made of a screen: each node that looks different from its template, from back to front, and each row that was added.</summary>
static class ToldReport
{
    sealed record Origin(string Name, JsonObject Look, bool Active, bool IsCopy);

    static readonly ConditionalWeakTable<Node, Origin> sOrigins = [];

    /// <summary>From now on it is known how nodes were made.</summary>
    internal static void Begin() => Pattern.Made = Remember;

    internal static JsonObject Of(string screen)
    {
        var root = Elements.Find(screen);
        // some close by themselves
        if (root is null && screen != SampleScreen.Name) throw new DriveException($"there is no visible {screen}");
        var told = new JsonArray();
        foreach (var child in root?.ChildList ?? []) Tell(child, told);
        return new JsonObject { ["told"] = told };
    }

    static void Remember(Node[] nodes)
    {
        foreach (var node in nodes) sOrigins.AddOrUpdate(node, new(node.Name, Appearance.Of(node), node.Active, !nodes.Contains(node.Parent)));
    }

    static void Tell(Node node, JsonArray told)
    {
        sOrigins.TryGetValue(node, out var origin);
        if (!Elements.IsShown(node))
        {
            if (origin is { Active: true, IsCopy: false }) told.Add($"no {node.Name}");
            return;
        }
        // what a widget lays on itself it has told already
        if (origin is null && node.Parent?.ComponentList.Exists(component => component is Button or InputField) == true) return;
        var news = Changes(origin?.Look ?? [], Appearance.Of(node));
        // of a numbered row it matters what kind it is
        string name = origin is { IsCopy: true } && origin.Name != node.Name ? $"{node.Name} ({origin.Name})" : node.Name;
        if (news.Count > 0) told.Add($"{name}: {string.Join(", ", news)}");
        else if (origin is { Active: false } or { IsCopy: true }) told.Add(name);
        foreach (var child in node.ChildList) Tell(child, told);
    }

    static List<string> Changes(JsonObject before, JsonObject now)
    {
        var changes = now.Where(part => !JsonNode.DeepEquals(part.Value, before[part.Key])).Select(part => InWords(part.Key, part.Value!)).ToList();
        changes.AddRange(before.Where(part => !now.ContainsKey(part.Key)).Select(part => $"no {part.Key}"));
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
