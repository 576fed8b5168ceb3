namespace Engine;

/// <summary>The running tree: its root nodes, and the components that are called every frame.</summary>
static class Stage
{
    internal static readonly List<Node> Lasting = [];
    internal static readonly List<Node> Scene = [];

    // Loops over these lists call only the components that were there at the start. Those that are removed meanwhile leave an empty entry.
    // A component stores its index in each list under the list's number.
    static readonly CallList sFrame = new(listNumber: 0);
    static readonly CallList sLateFrame = new(listNumber: 1);
    static readonly CallList sStep = new(listNumber: 2);
    static readonly CallList sAnimated = new(listNumber: 3);
    static List<Component> sNew = [];
    static List<Component> sStarting = [];
    static bool sAnimatedInOrder = true;

    /// <summary>Number that changes whenever nodes or components are added, removed, reordered, shown or hidden.</summary>
    internal static int Version { get; private set; }

    internal static void Changed(bool isReordered = false)
    {
        Version++;
        if (isReordered) sAnimatedInOrder = false;
    }

    /// <summary>Called when the size of the canvas has changed, which moves everything on it.</summary>
    internal static void PlacesChanged()
    {
        foreach (var root in Lasting) root.PlaceChanged();
        foreach (var root in Scene) root.PlaceChanged();
    }

    internal static void Register(Component component)
    {
        if (!component.HadFirstFrame) sNew.Add(component);
        if (component.Overrides(Callbacks.Frame)) sFrame.Add(component);
        if (component.Overrides(Callbacks.LateFrame)) sLateFrame.Add(component);
        if (component.Overrides(Callbacks.Step)) sStep.Add(component);
        if (!component.Kind.IsAnimated) return;
        sAnimated.Add(component);
        sAnimatedInOrder = false;
    }

    internal static void Unregister(Component component)
    {
        if (component.Overrides(Callbacks.Frame)) sFrame.Remove(component);
        if (component.Overrides(Callbacks.LateFrame)) sLateFrame.Remove(component);
        if (component.Overrides(Callbacks.Step)) sStep.Remove(component);
        if (component.Kind.IsAnimated) sAnimated.Remove(component);
    }

    internal static void Steps()
    {
        sStep.Pack();
        var count = sStep.Count;
        for (var i = 0; i < count; i++)
            if (sStep[i] is { HadFirstFrame: true } component) component.CallStep();
    }

    internal static void Frames()
    {
        sFrame.Pack();
        var count = sFrame.Count;
        for (var i = 0; i < count; i++)
            if (sFrame[i] is { HadFirstFrame: true } component) component.CallFrame();
    }

    internal static void LateFrames()
    {
        sLateFrame.Pack();
        var count = sLateFrame.Count;
        for (var i = 0; i < count; i++)
            if (sLateFrame[i] is { HadFirstFrame: true } component) component.CallLateFrame();
    }

    /// <summary>Calls <c>OnFirstFrame</c> of all new components, including those that are created by these calls.</summary>
    internal static void FirstFrames()
    {
        while (sNew.Count > 0)
        {
            (sNew, sStarting) = (sStarting, sNew);
            foreach (var component in sStarting) component.CallFirstFrame();
            sStarting.Clear();
        }
    }

    internal static void Animate(float gameSeconds)
    {
        if (!sAnimatedInOrder)
        {
            sAnimatedInOrder = true;
            sAnimated.Sort((a, b) => Node.Compare(a.Node, b.Node));
        }
        sAnimated.Pack();
        var count = sAnimated.Count;
        for (var i = 0; i < count; i++)
        {
            if (sAnimated[i] is not { } component) continue;
            try { ((IAnimated)component).Advance(gameSeconds); }
            catch (Exception error) { Log.Error(error, component); }
        }
    }

    /// <summary>Runs a call for each enabled component that overrides the callback, in the order of the tree.</summary>
    internal static void ForAll(Callbacks callback, Action<Component> call)
    {
        var found = new List<Component>();
        foreach (var root in Roots())
            root.Collect(found, component => component.IsLive && component.Overrides(callback));
        foreach (var component in found)
            if (component.IsLive) call(component);
    }

    internal static Node[] Roots() => [.. Lasting, .. Scene];

    /// <summary>Destroys the nodes of the scene, except those that last.</summary>
    internal static void EndScene()
    {
        foreach (var root in Scene.ToArray())
        {
            foreach (var node in root.Below)
                if (node.Lasts) node.SetParent(parent: null, stay: true);
            if (!root.Lasts) root.Destroy();
        }
    }

    internal static void Clear()
    {
        EndScene(); // First, since its nodes may need the lasting ones until the end.
        foreach (var root in Roots()) root.Destroy();
        // Nodes that are being destroyed may create a lasting manager anew. Such a manager is destroyed here, or it would still exist outside the tree when
        // the game is started again.
        foreach (var root in Roots()) root.Destroy();
        Lasting.Clear();
        Scene.Clear();
        sNew.Clear();
    }
}
