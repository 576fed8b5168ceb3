namespace Conditions.Nodes;

/// <summary>A piece of a condition that has been read. It never changes, so several threads may share it.</summary>
public abstract class Node
{
    public abstract T Accept<T>(Visitor<T> visitor);

    /// <summary>The names of a dotted path; empty ones don't count.</summary>
    private protected static string[] Split(string path) => path.Split('.', StringSplitOptions.RemoveEmptyEntries);
}
