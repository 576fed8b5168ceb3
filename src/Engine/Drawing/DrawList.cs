namespace Engine;

/// <summary>The graphics of the world and of the interface that are switched on. The lists are rebuilt only when the tree or a canvas has changed.</summary>
sealed class DrawList
{
    /// <summary>A graphic of the interface, with the fade groups and masks that affect it.</summary>
    /// <param name="OwnMask">
    /// The mask on the graphic's own node; null if there is none. The graphic isn't drawn if <see cref="Mask.ShowGraphic"/> is false.
    /// </param>
    internal readonly record struct Item(Graphic Graphic, Fade? Fade, Cut? Cut, Mask? OwnMask);

    /// <summary>What is sorted as a unit in the world: either a graphic or a whole canvas.</summary>
    internal readonly record struct WorldItem(Graphic? Graphic, List<Item>? Canvas, Fade? Fade, Node Node, int LayerBit);

    /// <summary>A fade group and the one above it, for their combined opacity.</summary>
    internal sealed class Fade
    {
        internal FadeGroup? Group { get; set; }
        internal Fade? Above { get; set; }
        internal float Alpha { get; private set; } = 1;
        internal void Refresh()
        {
            float above = Above?.Alpha ?? 1;
            float own = Group!.Enabled ? Math.Clamp(Group.Alpha, 0, 1) : 1;
            Alpha = above * own;
        }
    }

    /// <summary>A mask and the one above it.</summary>
    internal sealed class Cut(Mask mask, Cut? above, bool isInsideOut = false)
    {
        Cut? mInsideOut;

        internal Mask Mask => mask;
        internal Cut? Above => above;
        internal bool IsInsideOut => isInsideOut;
        internal int Depth { get; } = (above?.Depth ?? 0) + 1;

        /// <summary>The inverse of this mask, for graphics with <see cref="Masking.Outside"/>.</summary>
        internal Cut InsideOut => mInsideOut ??= new(mask, above, isInsideOut: true);
    }

    readonly List<(int Order, List<Item> Items)> mGroups = [];
    readonly List<(Canvas Canvas, int? Order, bool InWorld)> mCanvases = [];
    // Reused, since the tree changes in nearly every frame of a match.
    readonly List<List<Item>> mLists = [];
    readonly List<Fade> mFades = [];
    int mVersion = -1, mListsUsed, mFadesUsed;

    internal List<WorldItem> World { get; } = [];

    /// <summary>The graphics of the interface from back to front, in one list for each canvas order.</summary>
    internal List<List<Item>> Interface { get; } = [];

    internal void Refresh()
    {
        if (mVersion != Stage.Version || AnyCanvasChanged()) Rebuild();
        // In this order, the opacity of the group above is always refreshed first.
        for (int i = 0; i < mFadesUsed; i++) mFades[i].Refresh();
    }

    bool AnyCanvasChanged()
    {
        foreach (var (canvas, order, inWorld) in mCanvases)
            if (canvas.Order != order || canvas.InWorld != inWorld) return true;
        return false;
    }

    void Rebuild()
    {
        mVersion = Stage.Version;
        World.Clear();
        // Unused fades would otherwise keep a closed screen in memory.
        for (int i = 0; i < mFadesUsed; i++)
        {
            mFades[i].Group = null;
            mFades[i].Above = null;
        }
        mFadesUsed = 0;
        Interface.Clear();
        mGroups.Clear();
        mCanvases.Clear();
        foreach (var items in mLists) items.Clear();
        mListsUsed = 0;
        foreach (var root in Stage.Lasting) AddWorld(root, fade: null);
        foreach (var root in Stage.Scene) AddWorld(root, fade: null);
        mGroups.Sort((a, b) => a.Order.CompareTo(b.Order));
        foreach (var (_, items) in mGroups) Interface.Add(items);
    }

    void AddWorld(Node node, Fade? fade)
    {
        if (!node.IsActive) return;
        if (node.Rect != null && node.Get<Canvas>() is { Enabled: true, InWorld: true })
        {
            var items = NextList();
            AddInterface(node, items, fade: null, cut: null);
            World.Add(new(Graphic: null, items, fade, node, Layers.BitOf(node.Layer)));
            return;
        }
        if (node.Rect != null)
        {
            AddInterface(node, GroupOf(order: 0), fade: null, cut: null);
            return;
        }
        if (node.IsDrawn)
        {
            if (node.Get<FadeGroup>() is { Enabled: true } group) fade = NextFade(group, fade);
            foreach (var component in node.ComponentList)
                if (component is Graphic { Enabled: true } graphic) World.Add(new(graphic, Canvas: null, fade, node, Layers.BitOf(node.Layer)));
        }
        foreach (var child in node.ChildList) AddWorld(child, fade);
    }

    void AddInterface(Node node, List<Item> items, Fade? fade, Cut? cut)
    {
        if (!node.IsActive) return;
        // First come the components that change how the node and its children are drawn, then the graphics of the node.
        Mask? mask = null;
        foreach (var component in node.ComponentList)
        {
            if (!component.Enabled) continue;
            // The node may be meant only for touch, or only for keyboard and mouse.
            if (PlayedBy.Hides(component)) return;
            if (component is FadeGroup group) fade = NextFade(group, fade);
            else if (component is Mask own) mask = own;
            else if (component is Canvas canvas)
            {
                mCanvases.Add((canvas, canvas.Order, canvas.InWorld));
                if (!canvas.InWorld && canvas.Order is { } order)
                {
                    // Masks above a canvas with an order of its own don't cut it.
                    items = GroupOf(order);
                    cut = null;
                }
            }
        }
        foreach (var component in node.ComponentList)
            if (component is Graphic { IsShown: true } graphic) items.Add(new(graphic, fade, cut, mask));
        // A mask cuts the children of its node, but not the graphics on the node itself.
        var cutOfChildren = mask == null ? cut : new(mask, cut);
        foreach (var child in node.ChildList) AddInterface(child, items, fade, cutOfChildren);
    }

    List<Item> GroupOf(int order)
    {
        foreach (var (known, items) in mGroups)
            if (known == order) return items;
        mGroups.Add((order, NextList()));
        return mGroups[^1].Items;
    }

    Fade NextFade(FadeGroup group, Fade? above)
    {
        if (mFadesUsed == mFades.Count) mFades.Add(new());
        var fade = mFades[mFadesUsed];
        mFadesUsed++;
        fade.Group = group;
        fade.Above = above;
        return fade;
    }

    List<Item> NextList()
    {
        if (mListsUsed == mLists.Count) mLists.Add([]);
        mListsUsed++;
        return mLists[mListsUsed - 1];
    }
}
