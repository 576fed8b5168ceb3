namespace Engine;

/// <summary>A pattern of nodes that copies are made from.</summary>
public class Template
{
    readonly Lazy<Pattern?> mPattern;

    /// <summary>As the node is now.</summary>
    public Template(Node pattern) : this(pattern.Name, Fixed(Capture.Of(pattern))) { }

    /// <summary>Read when first needed, so that templates may name each other.</summary>
    internal Template(string name, Func<Pattern?> read)
    {
        Name = name;
        mPattern = new Lazy<Pattern?>(read);
    }

    public string Name { get; }

    internal Pattern? Pattern => mPattern.Value;

    /// <summary>Makes a copy; without a parent it stands in the scene.</summary>
    public Node Make(Node? parent = null) => Pattern?.Make(parent)[0] ?? new Node(Name, parent);

    static Func<Pattern?> Fixed(Pattern pattern) => () => pattern;
}
