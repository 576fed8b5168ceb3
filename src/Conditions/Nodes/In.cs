using System.Text.Json;

namespace Conditions.Nodes;

/// <summary>Whether a value is equal to one of several candidates.</summary>
public sealed class In : Node
{
    public In(Node value, Node possibleValues)
    {
        Value = value;
        PossibleValues = possibleValues;
    }
    public In(Node value, IReadOnlyList<JsonElement> possibleValuesList)
    {
        Value = value;
        PossibleValuesList = possibleValuesList;
    }

    public Node Value { get; }
    public Node? PossibleValues { get; }

    /// <summary>The candidates as JSON; null if another node returns them. Each is parsed only when an evaluation gets to it.</summary>
    public IReadOnlyList<JsonElement>? PossibleValuesList { get; }

    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
