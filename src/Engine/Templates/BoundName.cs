namespace Engine;

/// <summary>The parts of a written call: <c>#Card/Door.Open(2)</c>.</summary>
/// <param name="Node">Empty: the node that asks.</param>
/// <param name="Values">Null without brackets.</param>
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
