namespace Engine;

/// <summary>The parts of a call as it is written in content files: <c>#Card/Door.Open(2)</c>.</summary>
/// <param name="Node">Path to the node; empty for the one that makes the call.</param>
/// <param name="Values">The values in the brackets; null if there are no brackets.</param>
readonly record struct BoundName(string Node, string Operation, string[]? Values)
{
    internal static BoundName? Read(string text)
    {
        string[]? values = null;
        var bracket = text.IndexOf('(');
        if (bracket >= 0)
        {
            if (!text.EndsWith(')')) return null;
            values = text[(bracket + 1)..^1].Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            text = text[..bracket];
        }
        var dot = text.LastIndexOf('.');
        if (dot < 0 || dot == text.Length - 1) return null;
        return new BoundName(text[..dot].TrimStart('#'), text[(dot + 1)..], values);
    }
}
