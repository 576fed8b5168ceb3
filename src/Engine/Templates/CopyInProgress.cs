namespace Engine;

/// <summary>The nodes and components of a copy that is being created, by their numbers in the pattern.</summary>
readonly struct CopyInProgress(Pattern pattern, Node[] nodes, Component[] components)
{
    internal Node? NodeOf(PatternNode node) => pattern.Has(node) ? nodes[node.Number] : null;
    internal Component? ComponentOf(PatternComponent component) => pattern.Has(component.Node) ? components[component.Number] : null;
}
