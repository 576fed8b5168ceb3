using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Makes the walls of a map solid.</summary>
static class MapSolidNodes
{
    const int kPerNode = 24;
    const float kEdge = 4;

    public static void Make(Node map, MapLayout layout)
    {
        var root = new Node("Solids", map);
        Make(root, layout.Solids.High, "World");
        Make(root, layout.Solids.Low, "Low");
        Make(root, EdgesOf(layout.Bounds), "Low");
        // only ghosts ever get so far out
        if (layout.Fence is { } fence) Make(new Node("Ghost_Outter_Collision", root), EdgesOf(fence), "Obstacles");
        // until somebody is there it lets everybody in
        if (layout.EndPlatForm_Collision is { } platform)
            Make(new Node(nameof(layout.EndPlatForm_Collision), root) { Active = false }, EdgesOf(platform), "Low");
    }

    static void Make(Node root, IReadOnlyList<MapShape> shapes, string layer)
    {
        Node? node = null;
        for (int i = 0; i < shapes.Count; i++)
        {
            if (i % kPerNode == 0) node = new Node(layer, root) { Layer = layer, Tag = "World" };
            var shape = shapes[i];
            if (shape.IsBox)
            {
                var box = node!.Add<BoxCollider>();
                (box.Offset, box.Size) = (shape.Bounds.Middle, shape.Bounds.Size);
            }
            else
            {
                node!.Add<PolygonCollider>().Points = [.. shape.Corners];
            }
        }
    }

    static MapShape[] EdgesOf(MapBox box) =>
    [
        new(new MapBox(box.X - kEdge, box.Y - kEdge, kEdge, box.Height + 2 * kEdge)),
        new(new MapBox(box.Right, box.Y - kEdge, kEdge, box.Height + 2 * kEdge)),
        new(new MapBox(box.X, box.Y - kEdge, box.Width, kEdge)),
        new(new MapBox(box.X, box.Top, box.Width, kEdge)),
    ];
}
