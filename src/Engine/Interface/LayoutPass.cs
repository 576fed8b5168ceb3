namespace Engine;

/// <summary>Updates all layouts that have changed since the last pass.</summary>
static class LayoutPass
{
    // Two layouts that keep changing each other would freeze the game.
    const int kMaxSteps = 10_000;

    static readonly List<Rect> sWaiting = [];
    static readonly HashSet<Layout> sEnabled = [];
    static bool sWorking;

    /// <summary>True if layouts must be updated before sizes and positions are valid.</summary>
    internal static bool IsPending => sWaiting.Count > 0 && !sWorking;

    /// <summary>Must be called when the size, content, activity or order of a node may have changed, or when it was added or removed.</summary>
    internal static void Changed(Node? node)
    {
        Add(node?.Rect);
        Add(node?.Parent?.Rect);
    }

    internal static void ChangedAll()
    {
        foreach (var layout in sEnabled) Add(layout.Node.Rect);
    }

    internal static void Register(Layout layout)
    {
        sEnabled.Add(layout);
        layout.Node.Rect!.Layout = layout;
        Changed(layout.Node);
    }

    internal static void Unregister(Layout layout)
    {
        sEnabled.Remove(layout);
        if (layout.Node.Rect is { } rect && rect.Layout == layout) rect.Layout = null;
    }

    internal static void Finish()
    {
        if (!IsPending) return;
        sWorking = true;
        try
        {
            for (var steps = 0; sWaiting.Count > 0; steps++)
            {
                if (steps == kMaxSteps)
                {
                    Log.Once($"The layout around {sWaiting[0].Node?.Name} never comes to rest");
                    foreach (var rect in sWaiting) rect.IsWaiting = false;
                    sWaiting.Clear();
                    return;
                }
                Place(TakeDeepest());
            }
        }
        finally
        {
            sWorking = false;
        }
    }

    // A node that adapts to its content needs the content's size first, so the pass goes from the leaves to the root.
    static Rect TakeDeepest()
    {
        int best = 0;
        int greatestDepth = -1;
        for (var i = 0; i < sWaiting.Count; i++)
        {
            var depth = 0;
            for (var node = sWaiting[i].Node; node != null; node = node.Parent) depth++;
            if (depth > greatestDepth)
            {
                best = i;
                greatestDepth = depth;
            }
        }
        var rect = sWaiting[best];
        sWaiting[best] = sWaiting[^1];
        sWaiting.RemoveAt(sWaiting.Count - 1);
        rect.IsWaiting = false;
        return rect;
    }

    static void Place(Rect rect)
    {
        if (!rect.Node.IsAlive()) return;
        rect.Item?.Fit();
        if (rect.Layout is { } layout) Safely.Call(layout.ArrangeChildren);
    }

    static void Add(Rect? rect)
    {
        if (rect == null || rect.IsWaiting) return;
        if (rect.Layout == null && rect.Item is not { Fits: true }) return;
        rect.IsWaiting = true;
        sWaiting.Add(rect);
    }
}
