using System.Numerics;

namespace Engine;

/// <summary>An object in the running tree, with a name, a position, children and components.</summary>
public class Node
{
    readonly List<Node> mChildren = [];
    readonly List<Component> mComponents = [];
    bool mIsHeld;
    Node? mParent;
    bool mActive = true;
    bool mLasts;
    bool mIsEnding;
    string mLayer = "";
    int mIndex;

    Vector2 mPosition;
    Vector2 mScale = Vector2.One;
    float mAngle;
    float mZ;

    // The transform to the world, computed on demand. If it is stale, so are those of all nodes below that depend on it.
    bool mWorldIsStale = true;
    int mWorldVersion;
    Matrix3x2 mWorld;
    float mWorldAngle;
    Vector2 mWorldScale;

    public Node(string name, Node? parent = null) : this(name, parent, isHeld: false) { }

    /// <param name="isHeld">True to keep the node inactive until <see cref="Release"/>, so that all fields can be set before the first callback.</param>
    internal Node(string name, Node? parent, bool isHeld, bool active = true)
    {
        Name = name;
        mIsHeld = isHeld;
        mActive = active;
        // A parent that is already being destroyed might miss a new child. So the node becomes a root, which is destroyed with the scene.
        if (parent is { mIsEnding: true }) parent = null;
        AppendTo(parent);
        RefreshActive();
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    public string Layer
    {
        get => mLayer;
        set
        {
            if (mLayer == value) return;
            mLayer = value;
            Stage.Changed();
        }
    }

    public bool Active
    {
        get => mActive;
        set
        {
            if (mActive == value || IsDestroyed) return;
            mActive = value;
            RefreshActive();
        }
    }

    /// <summary>True to keep the node when the scene changes.</summary>
    public bool Lasts
    {
        get => mLasts;
        set
        {
            if (mLasts == value) return;
            // Only roots have to change their list.
            if (mParent is not null || IsDestroyed)
            {
                mLasts = value;
                return;
            }
            LeaveSiblings();
            // The roots that last have a list of their own. This value decides which list the node joins.
            mLasts = value;
            JoinSiblings();
            Stage.Changed(isReordered: true);
        }
    }

    /// <summary>True if the node and all nodes above it are active.</summary>
    public bool IsActive { get; private set; }

    public Node? Parent => mParent;
    public Node[] Children => [.. mChildren];

    /// <summary>All descendants, each before its own children.</summary>
    public Node[] Below
    {
        get
        {
            var found = new List<Node>();
            AddBelow(found);
            return [.. found];
        }
    }

    /// <summary>Position among the siblings. In the interface, later ones are drawn above earlier ones.</summary>
    public int Index
    {
        get => mIndex;
        set
        {
            if (Siblings is not { } siblings) return;
            var index = Math.Clamp(value, 0, siblings.Count - 1);
            if (index == mIndex) return;
            siblings.RemoveAt(mIndex);
            siblings.Insert(index, this);
            Renumber(siblings, Math.Min(index, mIndex));
            Stage.Changed(isReordered: true);
            LayoutPass.Changed(this);
        }
    }

    internal List<Node> ChildList => mChildren;
    internal List<Component> ComponentList => mComponents;

    /// <summary>True if the node has, or once had, a graphic, a fade group, a mask or a canvas.</summary>
    internal bool IsDrawn { get; private set; }

    internal bool IsDestroyed { get; private set; }
    internal string Path => mParent is null ? Name : $"{mParent.Path}/{Name}";

    /// <summary>The list that contains the node; null if there is none.</summary>
    List<Node>? Siblings
    {
        get
        {
            if (mParent is not null) return mParent.mChildren;
            if (IsDestroyed) return null;
            return mLasts ? Stage.Lasting : Stage.Scene;
        }
    }

    /// <summary>
    /// Moves the node to the end of another node's children, or makes it a root. With <paramref name="stay"/> it keeps its position, angle and scale in the
    /// world, otherwise those relative to its parent.
    /// </summary>
    public void SetParent(Node? parent, bool stay = false)
    {
        if (IsDestroyed || parent == mParent || parent is { mIsEnding: true }) return;
        for (var above = parent; above is not null; above = above.mParent)
            if (above == this) throw new ArgumentException($"{Path} can't be placed below itself");
        var worldPosition = WorldPosition;
        float worldAngle = WorldAngle;
        var worldScale = WorldScale;
        LeaveSiblings();
        // For the old parent. AppendTo does the same for the new one.
        LayoutPass.Changed(this);
        AppendTo(parent);
        if (stay)
        {
            var parentScale = mParent?.WorldScale ?? Vector2.One;
            mScale.X = parentScale.X == 0 ? worldScale.X : worldScale.X / parentScale.X;
            mScale.Y = parentScale.Y == 0 ? worldScale.Y : worldScale.Y / parentScale.Y;
            WorldAngle = worldAngle;
            WorldPosition = worldPosition;
        }
        RefreshActive();
    }

    /// <summary>Position in the parent's coordinates; in the interface, relative to the parent's pivot.</summary>
    public Vector2 Position
    {
        get => Rect is { } rect ? rect.Place : mPosition;
        set
        {
            if (Rect is { } rect)
            {
                rect.Place = value;
                return;
            }
            if (mPosition == value) return;
            mPosition = value;
            PlaceChanged();
        }
    }

    public Vector2 Scale
    {
        get => mScale;
        set
        {
            if (mScale == value) return;
            mScale = value;
            PlaceChanged();
        }
    }

    /// <summary>Depth: greater values are farther back.</summary>
    public float Z
    {
        get => mZ;
        set
        {
            if (mZ == value) return;
            mZ = value;
            Stage.Changed();
        }
    }

    public float Angle
    {
        get => mAngle;
        set
        {
            if (mAngle == value) return;
            mAngle = value;
            PlaceChanged();
        }
    }

    public Vector2 WorldPosition
    {
        get => World.Translation;
        set
        {
            bool ignoresParent = mParent is null || StandsOnCanvas;
            Position = ignoresParent ? value : mParent!.ToLocal(value);
        }
    }

    public float WorldAngle
    {
        get
        {
            UpdateWorld();
            return mWorldAngle;
        }
        set
        {
            if (mParent is null)
            {
                Angle = value;
                return;
            }
            var parentScale = mParent.WorldScale;
            bool isMirrored = parentScale.X * parentScale.Y < 0;
            Angle = (value - mParent.WorldAngle) * (isMirrored ? -1 : 1);
        }
    }

    public Vector2 WorldScale
    {
        get
        {
            UpdateWorld();
            return mWorldScale;
        }
    }

    public Vector2 ToWorld(Vector2 point) => Vector2.Transform(point, World);

    public Vector2 ToLocal(Vector2 point) => Matrix3x2.Invert(World, out var inverse) ? Vector2.Transform(point, inverse) : Vector2.Zero;

    /// <summary>The node's rectangle in the interface; null for a node outside the interface.</summary>
    public Rect? Rect { get; internal set; }

    /// <summary>Gives the node a rectangle with these values. The node and everything below it then belong to the interface.</summary>
    internal void TakeRect(Rect rect)
    {
        if (Rect is null)
        {
            Rect = new Rect(this);
            foreach (var child in mChildren)
                if (child.Rect is null) child.FillParent();
        }
        Rect.CopyFrom(rect);
    }

    /// <summary>Gives the node a rectangle that fills its parent.</summary>
    void FillParent() => TakeRect(Rect.Filling);

    /// <summary>Transform from the node's coordinates to the world or, for the interface on the screen, to the canvas.</summary>
    internal Matrix3x2 World
    {
        get
        {
            UpdateWorld();
            return mWorld;
        }
    }

    /// <summary>Temporary offset, set by a widget. It isn't part of <see cref="Position"/>.</summary>
    internal Vector2 Nudge
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    }

    /// <summary>Temporary factor on the scale, set by a widget. It isn't part of <see cref="Scale"/>.</summary>
    internal float Squash
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    } = 1;

    /// <summary>Number that changes whenever <see cref="World"/> changes.</summary>
    internal int WorldVersion
    {
        get
        {
            UpdateWorld();
            return mWorldVersion;
        }
    }

    /// <summary>
    /// Marks the transforms of the node and everything below it as stale. To be called after every change of position, angle, scale or rectangle.
    /// </summary>
    internal void PlaceChanged()
    {
        if (!mWorldIsStale) MarkStale();
    }

    /// <summary>
    /// Does the same as <see cref="PlaceChanged"/>, but also if the node itself is stale already. Skips stale children: what depends on them is stale, too.
    /// </summary>
    void MarkStale()
    {
        mWorldIsStale = true;
        foreach (var child in mChildren)
            if (!child.mWorldIsStale) child.MarkStale();
    }

    /// <summary>
    /// True if the node ignores the transform of its parent, as the topmost node of the interface does. A canvas in the world follows its parent.
    /// </summary>
    bool StandsOnCanvas => Rect is not null && mParent?.Rect is null && Get<Canvas>() is not { InWorld: true };

    void UpdateWorld()
    {
        if (Rect is not null && LayoutPass.IsPending) LayoutPass.Finish();
        if (mWorldIsStale) ComputeWorld();
    }

    void ComputeWorld()
    {
        var above = StandsOnCanvas ? null : mParent;
        if (above is { mWorldIsStale: true }) above.ComputeWorld();
        // A canvas in the world is measured like the images there: 100 of its units are one unit of the world.
        bool isCanvasInWorld = Rect is not null && above is { Rect: null };
        var scale = isCanvasInWorld ? mScale / 100 : mScale;
        var place = Position + Nudge;
        scale *= Squash;
        var (sin, cos) = mAngle == 0 ? (0f, 1f) : MathF.SinCos(mAngle * (MathF.PI / 180));
        mWorld = new Matrix3x2(scale.X * cos, scale.X * sin, -scale.Y * sin, scale.Y * cos, place.X, place.Y);
        if (above is null)
        {
            mWorldAngle = mAngle;
            mWorldScale = scale;
        }
        else
        {
            mWorld *= above.mWorld;
            bool isMirrored = above.mWorldScale.X * above.mWorldScale.Y < 0;
            mWorldAngle = above.mWorldAngle + (isMirrored ? -mAngle : mAngle);
            mWorldScale = above.mWorldScale * scale;
        }
        mWorldIsStale = false;
        mWorldVersion++;
    }

    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Attach(component);
        component.Create();
        component.RefreshState();
        return component;
    }

    public T? Get<T>()
    {
        foreach (var component in mComponents)
            if (component is T wanted) return wanted;
        return default;
    }

    /// <summary>Finds a component of the node itself, or else of the nearest node above that has one.</summary>
    public T? GetAbove<T>()
    {
        for (var node = this; node is not null; node = node.mParent)
            if (node.Get<T>() is { } found) return found;
        return default;
    }

    /// <summary>Finds a component of the node itself, or else of the first node below that has one.</summary>
    public T? GetBelow<T>(bool includeInactive = false)
    {
        if (!includeInactive && !IsActive) return default;
        if (Get<T>() is { } own) return own;
        foreach (var child in mChildren)
            if (child.GetBelow<T>(includeInactive) is { } found) return found;
        return default;
    }

    /// <summary>Finds all components of that type on the node itself and everything below it.</summary>
    public T[] GetAllBelow<T>(bool includeInactive = false)
    {
        var found = new List<T>();
        CollectAll(found, includeInactive);
        return [.. found];
    }

    /// <summary>Finds the nearest descendant with that name. For a path such as <c>A/B</c>, B may lie at any depth below A.</summary>
    public Node? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        var rest = slash < 0 ? null : path[(slash + 1)..];
        Node? found = null;
        // Each visited node adds its children at the end. So the list leads through the tree level by level, and the nearest node is found first.
        var nodes = ListPool<Node>.Take();
        nodes.AddRange(mChildren);
        for (var i = 0; i < nodes.Count && found is null; i++)
        {
            var node = nodes[i];
            if (name.SequenceEqual(node.Name)) found = rest is null ? node : node.Find(rest);
            nodes.AddRange(node.mChildren);
        }
        ListPool<Node>.Return(nodes);
        return found;
    }

    /// <summary>
    /// Copies the node and everything below it as it is now, as far as a template can describe it. Without a parent, the copy becomes the next sibling of the
    /// original.
    /// </summary>
    public Node Copy(Node? parent = null)
    {
        int? index = parent is null ? mIndex + 1 : null;
        // `Make` returns a node for each root of a pattern. A captured pattern has only one, so that is the copy.
        return Capture.Of(this).Make(parent ?? mParent, index)[0];
    }

    /// <summary>Copies only what the node looks like now, in its present size. The copy can't be touched.</summary>
    public Node CopyLooks(Node parent)
    {
        var copy = Capture.Of(this, onlyLooks: true).Make(parent)[0];
        var group = copy.Get<FadeGroup>() ?? copy.Add<FadeGroup>();
        group.Touchable = false;
        if (copy.Rect is not { } rect) return copy;
        // With both anchors at one point, the copy doesn't stretch with its parent.
        rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
        rect.Size = Rect!.Size;
        return copy;
    }

    /// <summary>Destroys the node and everything below it, at once or after some seconds of game time.</summary>
    public void Destroy(float after = 0)
    {
        if (mIsEnding) return;
        if (after > 0)
        {
            ScheduledCalls.Add(owner: null, () => Destroy(), after, every: 0);
            return;
        }
        mIsEnding = true;
        RefreshActive();
        var nodes = new List<Node> { this };
        AddBelow(nodes);
        foreach (var node in nodes)
        {
            node.mIsEnding = true;
            foreach (var component in node.mComponents.ToArray()) component.End();
        }
        // Finish calls OnDestroyed. By then, all components are disabled.
        foreach (var node in nodes)
            foreach (var component in node.mComponents.ToArray()) component.Finish();
        LeaveSiblings();
        LayoutPass.Changed(this);
        foreach (var node in nodes) node.IsDestroyed = true;
        mParent = null;
        Stage.Changed();
    }

    internal void Release()
    {
        mIsHeld = false;
        RefreshActive();
    }

    /// <summary>Adds a component without calling any of its callbacks.</summary>
    internal void Attach(Component component)
    {
        component.Node = this;
        mComponents.Add(component);
        IsDrawn |= component.Kind.IsDrawn;
        // A canvas can change whether the node follows its parent.
        if (component is Canvas) PlaceChanged();
        Stage.Changed();
    }

    internal void Forget(Component component)
    {
        mComponents.Remove(component);
        Stage.Changed();
    }

    internal void Collect(List<Component> found, Predicate<Component> wanted)
    {
        foreach (var component in mComponents)
            if (wanted(component)) found.Add(component);
        foreach (var child in mChildren) child.Collect(found, wanted);
    }

    /// <summary>Compares the order of two nodes in the tree: negative if <paramref name="a"/> comes first.</summary>
    internal static int Compare(Node a, Node b)
    {
        if (a == b) return 0;
        var left = a;
        var right = b;
        int depthA = a.Depth, depthB = b.Depth;
        // The deeper node is replaced by the one above it at the depth of the other.
        for (var i = depthA; i > depthB; i--) left = left.mParent!;
        for (var i = depthB; i > depthA; i--) right = right.mParent!;
        // One node lies below the other, which comes first.
        if (left == right) return depthA.CompareTo(depthB);
        while (left.mParent != right.mParent)
        {
            left = left.mParent!;
            right = right.mParent!;
        }
        // Roots that last come before those of the scene.
        if (left.mParent is null && left.mLasts != right.mLasts) return left.mLasts ? -1 : 1;
        return left.mIndex.CompareTo(right.mIndex);
    }

    int Depth
    {
        get
        {
            var depth = 0;
            for (var node = mParent; node is not null; node = node.mParent) depth++;
            return depth;
        }
    }

    /// <summary>Updates <see cref="IsActive"/> of the node and everything below it, then enables or disables their components.</summary>
    void RefreshActive()
    {
        var active = !mIsHeld && !mIsEnding && mActive && (mParent?.IsActive ?? true);
        if (active == IsActive) return;
        var changed = ListPool<Component>.Take();
        SwitchActive(active, changed);
        Stage.Changed();
        LayoutPass.Changed(this);
        // Create does nothing if the component was active before. All are created before the first is enabled.
        if (active)
            foreach (var component in changed) component.Create();
        else
            foreach (var component in changed) component.StopRoutines();
        foreach (var component in changed) component.RefreshState();
        ListPool<Component>.Return(changed);
    }

    void SwitchActive(bool active, List<Component> changed)
    {
        IsActive = active;
        changed.AddRange(mComponents);
        foreach (var child in mChildren)
        {
            bool willBeActive = active && child.mActive;
            if (child.IsActive != willBeActive) child.SwitchActive(willBeActive, changed);
        }
    }

    /// <summary>Makes the node the last child of its new parent, or the last root if there is no parent.</summary>
    void AppendTo(Node? parent)
    {
        mParent = parent;
        JoinSiblings();
        if (Rect is null && parent?.Rect is not null) FillParent();
        // Needed even if the node is stale already: a canvas below, which has ignored this node until now, may not be stale yet.
        MarkStale();
        Stage.Changed(isReordered: true);
        LayoutPass.Changed(this);
        if (Rect is { StretchesAcross: true } or { StretchesUp: true }) Rect.Resized();
    }

    void JoinSiblings()
    {
        if (Siblings is not { } siblings) return;
        mIndex = siblings.Count;
        siblings.Add(this);
    }

    void LeaveSiblings()
    {
        if (Siblings is not { } siblings) return;
        siblings.RemoveAt(mIndex);
        Renumber(siblings, mIndex);
    }

    static void Renumber(List<Node> siblings, int from)
    {
        for (var i = from; i < siblings.Count; i++) siblings[i].mIndex = i;
    }

    void AddBelow(List<Node> found)
    {
        foreach (var child in mChildren)
        {
            found.Add(child);
            child.AddBelow(found);
        }
    }

    void CollectAll<T>(List<T> found, bool includeInactive)
    {
        if (!includeInactive && !IsActive) return;
        foreach (var component in mComponents)
            if (component is T wanted) found.Add(wanted);
        foreach (var child in mChildren) child.CollectAll(found, includeInactive);
    }
}
