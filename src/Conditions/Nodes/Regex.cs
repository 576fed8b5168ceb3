using System.Text.RegularExpressions;

namespace Conditions.Nodes;

/// <summary>Whether a pattern is found in a text, or in one of several.</summary>
public sealed class Regex(string pattern, Node value) : Node
{
    /// <summary>Some patterns would search for years.</summary>
    static readonly TimeSpan kLongest = TimeSpan.FromMilliseconds(50);

    public System.Text.RegularExpressions.Regex Pattern { get; } = new(pattern, RegexOptions.None, kLongest);
    public Node Value { get; } = value;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
