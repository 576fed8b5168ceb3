namespace Engine;

/// <summary>What copies are made from: a tree of nodes with their components and settings.</summary>
sealed class Pattern
{
    readonly List<PatternNode> mNodes = [];
    readonly List<PatternComponent> mComponents = [];

    internal Pattern(params ReadOnlySpan<PatternNode> roots)
    {
        Roots = [.. roots];
        foreach (var root in roots) Count(root);
    }

    /// <summary>Sees the nodes of each copy as their template has them, before any code of the game.</summary>
    internal static Action<Node[]>? Made { get; set; }

    /// <summary>One, or those of a scene.</summary>
    internal readonly PatternNode[] Roots;

    internal bool Has(PatternNode node) => node.Number < mNodes.Count && mNodes[node.Number] == node;

    /// <summary>Else it happens while the first copy opens, and the frame waits for it.</summary>
    internal void CompileClasses()
    {
        foreach (var type in mComponents.Select(component => component.Type).Distinct()) ClassCompiler.Compile(type);
    }

    /// <summary>Has workers read what a copy shows, before one opens.</summary>
    internal void ReadPictures()
    {
        foreach (var component in mComponents)
            foreach (var (_, value) in component.Fields)
                if (value is FieldValue.Shared { Value: Sprite picture }) picture.Texture.PrepareLater();
    }

    /// <summary>Makes a copy and brings it to life: all its fields are set before its first callback.</summary>
    internal Node[] Make(Node? parent, int? index = null)
    {
        var nodes = new Node[mNodes.Count];
        var components = new Component[mComponents.Count];
        var making = new Making(this, nodes, components);
        foreach (var root in Roots) MakeNode(root, parent, making, nodes, components);
        SetFields(making, components, late: false);
        foreach (var component in components)
            if (component is IMakesNodes maker) Guard(component, maker.MakeNodes);
        SetFields(making, components, late: true);

        Made?.Invoke(nodes);
        var roots = Roots.Select(root => nodes[root.Number]).ToArray();
        if (index is { } place) roots[0].Index = place;
        foreach (var root in roots) root.Release();
        return roots;
    }

    static void MakeNode(PatternNode pattern, Node? parent, Making making, Node[] nodes, Component[] components)
    {
        var node = new Node(pattern.Name, parent, isHeld: pattern.Parent is null, pattern.Active)
        {
            Tag = pattern.Tag,
            Layer = pattern.Layer,
            Z = pattern.Z,
            Angle = pattern.Angle,
            Scale = pattern.Scale,
        };
        if (pattern.Lasts) node.Lasts = true;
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
        foreach (var child in pattern.Children) MakeNode(child, node, making, nodes, components);
    }

    void SetFields(Making making, Component[] components, bool late)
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

    void Count(PatternNode node)
    {
        node.Number = mNodes.Count;
        mNodes.Add(node);
        foreach (var component in node.Components)
        {
            component.Number = mComponents.Count;
            mComponents.Add(component);
        }
        foreach (var child in node.Children) Count(child);
    }

    static void Guard(Component component, Action call)
    {
        try { call(); }
        catch (Exception error) { Log.Error(error, component); }
    }
}
