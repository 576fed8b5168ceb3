namespace Conditions.Nodes;

/// <summary>Base class for the parts of a parsed condition. They never change, so several threads may share them.</summary>
public abstract class Node
{
    public abstract T Accept<T>(Visitor<T> visitor);

    /// <summary>Splits a path at its dots. Empty names are left out.</summary>
    private protected static string[] Split(string path) => path.Split('.', StringSplitOptions.RemoveEmptyEntries);
}
