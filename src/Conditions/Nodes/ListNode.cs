namespace Conditions.Nodes;

/// <summary>Base class for operations on a list, which is given by a path or by another node.</summary>
public abstract class ListNode : Node
{
    protected ListNode(string path) => Properties = Split(path);
    protected ListNode(Node array) => Array = array;

    public IReadOnlyList<string>? Properties { get; }
    public Node? Array { get; }
}

/// <summary>Number of elements.</summary>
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

/// <summary>Average of the numbers in a list.</summary>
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

/// <summary>Sum of the numbers in a list.</summary>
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

/// <summary>Smallest number in a list.</summary>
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

/// <summary>Greatest number in a list.</summary>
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

/// <summary>First element of a list; null if the list is empty.</summary>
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

/// <summary>Last element of a list; null if the list is empty.</summary>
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

/// <summary>Elements of a list that meet a condition. Paths in this condition begin at the element.</summary>
public sealed class Where : ListNode
{
    public Where(Node condition, string path) : base(path) => Condition = condition;
    public Where(Node condition, Node array) : base(array) => Condition = condition;

    public Node Condition { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether a list contains a value.</summary>
public sealed class Contains : ListNode
{
    public Contains(Node value, string path) : base(path) => Value = value;
    public Contains(Node value, Node array) : base(array) => Value = value;

    public Node Value { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
