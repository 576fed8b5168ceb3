using System.Text.RegularExpressions;

namespace Conditions.Nodes;

/// <summary>Whether a pattern matches a text, or at least one text in a list.</summary>
public sealed class Regex(string pattern, Node value) : Node
{
    /// <summary>Time limit for a search, since some patterns would take years.</summary>
    static readonly TimeSpan kTimeout = TimeSpan.FromMilliseconds(50);

    public System.Text.RegularExpressions.Regex Pattern { get; } = new(pattern, RegexOptions.None, kTimeout);
    public Node Value { get; } = value;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
