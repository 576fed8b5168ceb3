namespace Engine;

/// <summary>The nodes and components of one copy while it is made, by the numbers that the pattern gave them.</summary>
readonly struct Making(Pattern pattern, Node[] nodes, Component[] components)
{
    internal Node? NodeOf(PatternNode node) => pattern.Has(node) ? nodes[node.Number] : null;
    internal Component? ComponentOf(PatternComponent component) => pattern.Has(component.Node) ? components[component.Number] : null;
}
