using Engine;

namespace Arena;

/// <summary>Keeps copies of templates, such as shots, for reuse.</summary>
public class Pool : Component
{
    /// <summary>Seconds for which copies in use outlive their pool.</summary>
    const float kLongestUse = 2;

    readonly List<Node> mNodes = [];
    Node? mRoot, mInactiveRoot;
    int mNext, mNextPattern;

    /// <summary>Templates of the copies. If there are several, they take turns.</summary>
    public List<Template> Patterns { get; set; } = [];
    public int Size { get; set; } = 10;
    public bool Grows { get; set; }

    /// <summary>Returns an inactive copy. If all are in use, creates another one if <see cref="Grows"/> is true, otherwise returns null.</summary>
    public Node? Take()
    {
        if (mNodes.Count == 0) Fill();
        for (int i = 0; i < mNodes.Count; i++)
        {
            var node = mNodes[mNext];
            mNext = (mNext + 1) % mNodes.Count;
            if (!node.Active) return node;
        }
        return Grows && Patterns.Count > 0 ? Add() : null;
    }

    /// <summary>
    /// Takes over all copies of another pool, if both have the same templates and this pool is still empty. So a new weapon can reuse the shots of the old one.
    /// </summary>
    internal void Inherit(Pool other)
    {
        if (mNodes.Count > 0 || !Patterns.SequenceEqual(other.Patterns)) return;
        mRoot = other.mRoot;
        mInactiveRoot = other.mInactiveRoot;
        other.mRoot = null;
        other.mInactiveRoot = null;
        mNodes.AddRange(other.mNodes);
        other.mNodes.Clear();
    }

    protected override void OnFirstFrame()
    {
        if (mNodes.Count == 0) Fill();
    }

    /// <summary>Destroys the copies, but leaves time for those in use: a shot outlives its weapon.</summary>
    protected override void OnDestroyed()
    {
        var delay = mNodes.Exists(node => node.Active) ? kLongestUse : 0;
        mRoot?.Destroy(delay);
    }

    void Fill()
    {
        if (Patterns.Count == 0) return;
        for (int i = 0; i < Size; i++) Add();
    }

    Node Add()
    {
        // Not below this node, since shots must not move with the shooter.
        mRoot ??= new Node($"{Node.Name} Pool");
        // Created below an inactive node, so that the copy does nothing before it is taken.
        mInactiveRoot ??= new Node("Cradle", mRoot) { Active = false };
        var node = Patterns[mNextPattern % Patterns.Count].Make(mInactiveRoot);
        mNextPattern++;
        node.Active = false;
        node.SetParent(mRoot);
        // Creates the physics object in advance, so that the first use of a copy doesn't hold up its frame.
        node.Get<Body>()?.Prepare();
        mNodes.Add(node);
        return node;
    }
}
