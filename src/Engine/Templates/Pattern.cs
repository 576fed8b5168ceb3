namespace Engine;

/// <summary>The nodes from which copies are made, with their components and field values.</summary>
sealed class Pattern
{
    readonly List<PatternNode> mNodes = [];
    readonly List<PatternComponent> mComponents = [];

    internal Pattern(params ReadOnlySpan<PatternNode> roots)
    {
        Roots = [.. roots];
        foreach (var root in roots) AddNumbers(root);
    }

    /// <summary>Called with the nodes of each copy before their first callback, when they are still as the template describes them.</summary>
    internal static Action<Node[]>? Made { get; set; }

    /// <summary>The root nodes: one for a template, any number for a scene.</summary>
    internal readonly PatternNode[] Roots;

    internal bool Has(PatternNode node) => node.Number < mNodes.Count && mNodes[node.Number] == node;

    /// <summary>Compiles the game's component classes in advance, so that the first copy is made about as fast as later ones.</summary>
    internal void CompileClasses()
    {
        foreach (var type in mComponents.Select(component => component.Type).Distinct()) ClassCompiler.Compile(type);
    }

    /// <summary>Starts to load images that the copies will show.</summary>
    internal void ReadPictures()
    {
        foreach (var component in mComponents)
            foreach (var (_, value) in component.Fields)
                if (value is FieldValue.Shared { Value: Sprite picture }) picture.Texture.PrepareLater();
    }

    /// <summary>Makes a copy. All its fields are set before its first callback.</summary>
    /// <param name="index">Position among the siblings; null for the last.</param>
    /// <returns>The root nodes of the copy.</returns>
    internal Node[] Make(Node? parent, int? index = null)
    {
        var nodes = new Node[mNodes.Count];
        var components = new Component[mComponents.Count];
        foreach (var root in Roots) MakeNode(root, parent, nodes, components);
        var making = new CopyInProgress(this, nodes, components);
        SetFields(making, components, late: false);
        // The late fields may refer to nodes that are made here.
        foreach (var component in components)
            if (component is IMakesNodes maker) Guard(component, maker.MakeNodes);
        SetFields(making, components, late: true);

        Made?.Invoke(nodes);
        var roots = Roots.Select(root => nodes[root.Number]).ToArray();
        if (index is { } place) roots[0].Index = place;
        // Until here the roots were kept inactive. This runs the first callbacks.
        foreach (var root in roots) root.Release();
        return roots;
    }

    /// <summary>Makes a node with its components and children, and enters them into the arrays by their numbers.</summary>
    static void MakeNode(PatternNode pattern, Node? parent, Node[] nodes, Component[] components)
    {
        var node = new Node(pattern.Name, parent, isHeld: pattern.Parent is null, pattern.Active)
        {
            Tag = pattern.Tag,
            Layer = pattern.Layer,
            Z = pattern.Z,
            Angle = pattern.Angle,
            Scale = pattern.Scale,
            Lasts = pattern.Lasts,
        };
        if (pattern.Rect is not null) node.TakeRect(pattern.Rect);
        if (pattern.At is { } at) node.Position = at;
        nodes[pattern.Number] = node;
        foreach (var component in pattern.Components)
        {
            var made = (Component)Activator.CreateInstance(component.Type, nonPublic: true)!;
            made.Enabled = component.Enabled;
            components[component.Number] = made;
            node.Attach(made);
        }
        foreach (var child in pattern.Children) MakeNode(child, node, nodes, components);
    }

    void SetFields(CopyInProgress making, Component[] components, bool late)
    {
        for (var i = 0; i < components.Length; i++)
        {
            foreach (var (member, value) in mComponents[i].Fields)
            {
                if (value.IsLate != late) continue;
                try { member.Set(components[i], value.Make(making)); }
                catch (Exception error) { Log.Error(error, components[i]); }
            }
        }
    }

    void AddNumbers(PatternNode node)
    {
        node.Number = mNodes.Count;
        mNodes.Add(node);
        foreach (var component in node.Components)
        {
            component.Number = mComponents.Count;
            mComponents.Add(component);
        }
        foreach (var child in node.Children) AddNumbers(child);
    }

    static void Guard(Component component, Action call)
    {
        try { call(); }
        catch (Exception error) { Log.Error(error, component); }
    }
}
