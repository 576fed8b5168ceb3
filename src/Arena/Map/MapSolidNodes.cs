using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Creates colliders for the solid shapes and the edges of a map.</summary>
static class MapSolidNodes
{
    /// <summary>Number of shapes that share a node, so that a map doesn't need a node for each.</summary>
    const int kShapesPerNode = 24;
    const float kEdgeWidth = 4;

    public static void Make(Node map, MapLayout layout)
    {
        var root = new Node("Solids", map);
        Make(root, layout.Solids.High, "World");
        Make(root, layout.Solids.Low, "Low");
        Make(root, EdgesOf(layout.Bounds), "Low");
        // Only ghosts can get this far out.
        if (layout.Fence is { } fence) Make(new Node("Ghost_Outter_Collision", root), EdgesOf(fence), "Obstacles");
        // Inactive until the player has crossed the bridge: before that, the edges would keep the player off the platform.
        if (layout.EndPlatForm_Collision is { } platform)
            Make(new Node(nameof(layout.EndPlatForm_Collision), root) { Active = false }, EdgesOf(platform), "Low");
    }

    static void Make(Node root, IReadOnlyList<MapShape> shapes, string layer)
    {
        Node? node = null;
        for (int i = 0; i < shapes.Count; i++)
        {
            if (i % kShapesPerNode == 0) node = new Node(layer, root) { Layer = layer, Tag = "World" };
            var shape = shapes[i];
            if (shape.IsBox)
            {
                var box = node!.Add<BoxCollider>();
                box.Offset = shape.Bounds.Middle;
                box.Size = shape.Bounds.Size;
            }
            else
            {
                node!.Add<PolygonCollider>().Points = [.. shape.Corners];
            }
        }
    }

    static MapShape[] EdgesOf(MapBox box) =>
    [
        new(new MapBox(box.X - kEdgeWidth, box.Y - kEdgeWidth, kEdgeWidth, box.Height + 2 * kEdgeWidth)),
        new(new MapBox(box.Right, box.Y - kEdgeWidth, kEdgeWidth, box.Height + 2 * kEdgeWidth)),
        new(new MapBox(box.X, box.Y - kEdgeWidth, box.Width, kEdgeWidth)),
        new(new MapBox(box.X, box.Top, box.Width, kEdgeWidth)),
    ];
}
