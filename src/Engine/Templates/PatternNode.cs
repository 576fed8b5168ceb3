using System.Numerics;

namespace Engine;

/// <summary>A node of a pattern, read from a file or taken from an existing node.</summary>
sealed class PatternNode(string name, PatternNode? parent)
{
    internal readonly List<PatternNode> Children = [];
    internal readonly List<PatternComponent> Components = [];
    internal PatternNode? Parent = parent;
    internal string Name = name;
    internal string Tag = "";
    internal string Layer = "";
    internal bool Active = true;

    /// <summary>True to keep the node when the scene changes.</summary>
    internal bool Lasts;

    /// <summary>Position of the node; null if it isn't given, or follows from <see cref="Rect"/>.</summary>
    internal Vector2? At;
    internal Vector2 Scale = Vector2.One;
    internal float Z;
    internal float Angle;
    internal Rect? Rect;

    /// <summary>Index of the node in its <see cref="Pattern"/>, and of its copy among the copied nodes.</summary>
    internal int Number;

    /// <summary>Finds the nearest descendant with that name. The path <c>A/B</c> finds a B at any depth below an A.</summary>
    internal PatternNode? Find(string path)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path : path[..slash];
        var rest = slash < 0 ? null : path[(slash + 1)..];
        // Searches level by level, so that the nearest node is found first.
        var waiting = new Queue<PatternNode>(Children);
        while (waiting.TryDequeue(out var node))
        {
            if (node.Name == first)
            {
                if (rest is null) return node;
                if (node.Find(rest) is { } found) return found;
            }
            foreach (var child in node.Children) waiting.Enqueue(child);
        }
        return null;
    }
}
