using Engine;

namespace Arena;

/// <summary>Keeps copies ready, so that nothing is built while people fight.</summary>
public class Pool : Component
{
    /// <summary>Longer than anything that was handed out stays in the air.</summary>
    const float kLands = 2;

    readonly List<Node> mNodes = [];
    Node? mRoot, mCradle;
    int mNext, mNextPattern;

    /// <summary>With several it hands out one after the other.</summary>
    public List<Template> Patterns { get; set; } = [];
    public int Size { get; set; } = 10;
    public bool Grows { get; set; }

    /// <summary>A copy that is switched off; null if all are in use.</summary>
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
    /// Takes over what another pool keeps, if it is the same; what is under way goes on. Who changes his weapon in the middle of a fight finds its shots made.
    /// </summary>
    internal void Inherit(Pool other)
    {
        if (mNodes.Count > 0 || !Patterns.SequenceEqual(other.Patterns)) return;
        (mRoot, mCradle, other.mRoot, other.mCradle) = (other.mRoot, other.mCradle, null, null);
        mNodes.AddRange(other.mNodes);
        other.mNodes.Clear();
    }

    protected override void OnFirstFrame()
    {
        if (mNodes.Count == 0) Fill();
    }

    /// <summary>A shot outlives the weapon that it came from.</summary>
    protected override void OnDestroyed() => mRoot?.Destroy(mNodes.Exists(node => node.Active) ? kLands : 0);

    void Fill()
    {
        if (Patterns.Count == 0) return;
        for (int i = 0; i < Size; i++) Add();
    }

    Node Add()
    {
        // not below this node: what flies must not move with the shooter
        mRoot ??= new Node($"{Node.Name} Pool");
        // made below something asleep, so that nothing happens before it is taken
        mCradle ??= new Node("Cradle", mRoot) { Active = false };
        var node = Patterns[mNextPattern++ % Patterns.Count].Make(mCradle);
        node.Active = false;
        node.SetParent(mRoot);
        node.Get<Body>()?.Prepare();
        mNodes.Add(node);
        return node;
    }
}
