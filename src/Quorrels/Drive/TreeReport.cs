/*
 * Answers the texts and tree commands from the nodes that Elements.Visible yields, and keeps their
 * order. Texts lists only what can be read, while Tree describes whole nodes through Describe,
 * optionally limited to one branch.
 */
using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>Reports the texts and nodes on the screen.</summary>
static class TreeReport
{
    internal static JsonObject Texts()
    {
        var texts = new JsonArray();
        foreach (var node in Elements.Visible())
        {
            foreach (var component in node.ComponentList)
            {
                // A label that is fully transparent counts as having no text. Each component is
                // looked at separately, so a node with two texts gives two entries with the same
                // path.
                var text = component switch
                {
                    Label { IsLive: true, Alpha: > 0 } label => label.Text,
                    Button { IsLive: true } button => button.Text,
                    _ => "",
                };
                if (text != "") texts.Add(new JsonObject { ["text"] = text, ["path"] = node.Path });
            }
        }
        return new JsonObject { ["texts"] = texts };
    }

    /// <param name="name">Node to report, with everything below it; empty for the whole screen.</param>
    internal static JsonObject Tree(string name)
    {
        var nodes = new JsonArray();
        // Null stands for the whole screen here; a name that isn't found throws instead of
        // widening the report.
        var root = name == "" ? null : Elements.Find(name) ?? throw new DriveException($"there is no visible {name}");
        foreach (var node in Elements.Visible())
            if (root is null || Elements.IsAtOrBelow(node, root)) nodes.Add(Describe(node));
        return new JsonObject { ["nodes"] = nodes };
    }

    static JsonObject Describe(Node node)
    {
        var components = node.ComponentList.Select(component => component.GetType().Name);
        var entry = new JsonObject { ["path"] = node.Path, ["is"] = string.Join(' ', components) };
        // Nodes with a rectangle get a box in whole numbers, others a world position with two
        // decimals.
        if (node.Rect is { } rect)
        {
            var box = rect.Box;
            entry["box"] = new JsonArray(MathF.Round(box.X), MathF.Round(box.Y), MathF.Round(box.Width), MathF.Round(box.Height));
        }
        else entry["at"] = new JsonArray(MathF.Round(node.WorldPosition.X, 2), MathF.Round(node.WorldPosition.Y, 2));
        if (Elements.Answers(node)) entry["taps"] = true;
        if (node.Get<InputField>() is { IsLive: true }) entry["writes"] = true;
        // A JSON node can have only one parent, so adding the value without cloning it would
        // throw.
        foreach (var (what, value) in Appearance.Of(node)) entry[what] = value?.DeepClone();
        return entry;
    }
}
