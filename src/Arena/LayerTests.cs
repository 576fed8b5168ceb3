using Engine;

namespace Arena;

/// <summary>Tells whether a node lies on one of the layers.</summary>
static class LayerTests
{
    public static bool Includes(this Layers layers, Node node) => (layers.Bits & Layers.Of(node.Layer).Bits) != 0;
}
