namespace Engine;

/// <summary>A tree of nodes with components, from which copies are made.</summary>
public class Template
{
    readonly Lazy<Pattern?> mPattern;

    /// <summary>Makes a template of a node as it is now.</summary>
    public Template(Node pattern) : this(pattern.Name, Fixed(Capture.Of(pattern))) { }

    /// <summary>The template is read only when it is first needed, so that templates may refer to each other.</summary>
    internal Template(string name, Func<Pattern?> read)
    {
        Name = name;
        mPattern = new Lazy<Pattern?>(read);
    }

    public string Name { get; }

    internal Pattern? Pattern => mPattern.Value;

    /// <summary>Makes a copy. Without a parent, it becomes a root node. If the template can't be read, the copy is an empty node.</summary>
    public Node Make(Node? parent = null)
    {
        // Unlike a scene, a template has only one root node.
        return Pattern?.Make(parent)[0] ?? new Node(Name, parent);
    }

    static Func<Pattern?> Fixed(Pattern pattern) => () => pattern;
}
