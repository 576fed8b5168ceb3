namespace Conditions.Nodes;

/// <summary>A value as one of another kind.</summary>
public sealed class Convert(string dataType, Node value) : Node
{
    public string DataType { get; } = dataType;
    public Node Value { get; } = value;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
