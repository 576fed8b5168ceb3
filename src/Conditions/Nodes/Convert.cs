namespace Conditions.Nodes;

/// <summary>Converts a value to another type.</summary>
public sealed class Convert(string dataType, Node value) : Node
{
    public string DataType { get; } = dataType;
    public Node Value { get; } = value;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
