namespace Client;

public sealed class TreeNode<T>(T data, TreeNode<T>? parent = null)
{
    /// <summary>Visits a node. Returns false to skip its children.</summary>
    public delegate bool TraversalDataDelegate(T data);
    public delegate bool TraversalNodeDelegate(TreeNode<T> node);

    readonly List<TreeNode<T>> _children = [];

    public T Data { get; } = data;
    public TreeNode<T>? Parent { get; } = parent;
    public int Level { get; } = parent == null ? 0 : parent.Level + 1;
    public int Count => _children.Count;
    public bool IsRoot => Parent == null;
    public bool IsLeaf => _children.Count == 0;
    public TreeNode<T> this[int key] => _children[key];

    public TreeNode<T> AddChild(T value)
    {
        _children.Add(new(value, this));
        return _children[^1];
    }

    public TreeNode<T>? FindInChildren(T data) => _children.Find(child => EqualityComparer<T>.Default.Equals(child.Data, data));
    public bool HasChild(T data) => FindInChildren(data) != null;
    public bool RemoveChild(TreeNode<T> node) => _children.Remove(node);
    public void Clear() => _children.Clear();

    public void Traverse(TraversalDataDelegate handler) => Traverse((TreeNode<T> node) => handler(node.Data));

    /// <summary>Visits this node and all nodes below it, each before its children. If `handler` returns false for a node, its children are skipped.</summary>
    public void Traverse(TraversalNodeDelegate handler)
    {
        if (!handler(this)) return;
        foreach (var child in _children) child.Traverse(handler);
    }
}
