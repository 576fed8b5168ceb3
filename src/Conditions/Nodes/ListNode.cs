namespace Conditions.Nodes;

/// <summary>Works on a list, which lies at a path or comes out of another node.</summary>
public abstract class ListNode : Node
{
    protected ListNode(string path) => Properties = Split(path);
    protected ListNode(Node array) => Array = array;

    public IReadOnlyList<string>? Properties { get; }
    public Node? Array { get; }
}

/// <summary>How many there are.</summary>
public sealed class Size : ListNode
{
    public Size(string path) : base(path)
    {
    }

    public Size(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The mean of numbers.</summary>
public sealed class Average : ListNode
{
    public Average(string path) : base(path)
    {
    }

    public Average(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The total of numbers.</summary>
public sealed class Sum : ListNode
{
    public Sum(string path) : base(path)
    {
    }

    public Sum(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The smallest number.</summary>
public sealed class Min : ListNode
{
    public Min(string path) : base(path)
    {
    }

    public Min(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The greatest number.</summary>
public sealed class Max : ListNode
{
    public Max(string path) : base(path)
    {
    }

    public Max(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The first of them.</summary>
public sealed class First : ListNode
{
    public First(string path) : base(path)
    {
    }

    public First(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The last of them.</summary>
public sealed class Last : ListNode
{
    public Last(string path) : base(path)
    {
    }

    public Last(Node array) : base(array)
    {
    }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Those for which a condition holds; in it, paths begin at the one that is looked at.</summary>
public sealed class Where : ListNode
{
    public Where(Node condition, string path) : base(path) => Condition = condition;
    public Where(Node condition, Node array) : base(array) => Condition = condition;

    public Node Condition { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether a value is among them.</summary>
public sealed class Contains : ListNode
{
    public Contains(Node value, string path) : base(path) => Value = value;
    public Contains(Node value, Node array) : base(array) => Value = value;

    public Node Value { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
