using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Creates nodes for the spawn points, bushes and objects of a map.</summary>
static class MapSpots
{
    public static void Make(Node map, MapLayout layout)
    {
        foreach (var (name, places) in layout.Spawns)
        {
            // The node of the list is at the first point. If that is the only one, components use the node itself as the point.
            var list = new Node(name, map) { Position = places.Length > 0 ? places[0] : default };
            for (int i = 0; i < places.Length; i++) new Node($"{i + 1}", list) { Position = places[i] - list.Position };
        }
        for (int i = 0; i < layout.Bushes.Length; i++)
        {
            var area = layout.Bushes[i].Area;
            MakeZone(new Node($"Bush {i + 1}", map) { Position = area.Middle, Tag = "Bush" }, area);
        }
        // MapView.All returns objects with the same name in the order of their creation, so they are created by their index.
        // Flat objects are still drawn in the order in which the map lists them.
        var listed = layout.Objects.Select((thing, drawOrder) => (Thing: thing, DrawOrder: drawOrder));
        var nodes = new Dictionary<MapObject, Node>();
        foreach (var (thing, drawOrder) in listed.OrderBy(entry => entry.Thing.Index ?? 0)) nodes[thing] = Make(map, thing, drawOrder);
        // Objects with a parent move and hide with it.
        foreach (var thing in layout.Objects)
        {
            if (thing.Parent is null) continue;
            if (map.Find(thing.Parent) is { } parent) nodes[thing].SetParent(parent, stay: true);
        }
    }

    static Node Make(Node map, MapObject thing, int drawOrder)
    {
        var node = new Node(thing.Name, map) { Position = thing.At, Tag = thing.Tag ?? "" };
        var layer = thing switch
        {
            { Above: true } => "Above",
            { Flat: true } => "Flat",
            _ => "Characters",
        };
        if (thing.Art is not null) MakePicture(node, thing, layer, drawOrder);
        if (thing.Rig is not null && Content.Get<SkeletonData>(thing.Rig) is { } rig) MakeSkeleton(node, thing, rig, layer, drawOrder);
        if (thing.Area is { } area) MakeZone(node, area);
        if (thing.Solid is { } solid)
        {
            var box = new Node("Solid", node) { Layer = "Low", Tag = "World" }.Add<BoxCollider>();
            box.Offset = solid.Middle - thing.At;
            box.Size = solid.Size;
        }
        node.Active = !thing.Hidden;
        return node;
    }

    static void MakePicture(Node node, MapObject thing, string layer, int drawOrder)
    {
        if (!thing.Flat)
        {
            MakePart("shadow", "Shadows");
            MakePart("body", layer);
            return;
        }
        MakePart("body", layer)?.SortOrder = drawOrder;
        // A floor that can light up is dark at first.
        if (MakePart("glow", layer) is not { } glow) return;
        glow.SortOrder = drawOrder;
        glow.Alpha = 0;

        // MapObject derives from MapPicture, so the object is passed both as the image and as the object to which the image belongs.
        StandingPicture? MakePart(string part, string partLayer) => StandingPicture.Make(node, picture: thing, part, partLayer, thing);
    }

    static void MakeSkeleton(Node node, MapObject thing, SkeletonData rig, string layer, int drawOrder)
    {
        var look = new Node("Look", node);
        var skeleton = look.Add<Skeleton>();
        skeleton.Data = rig;
        skeleton.Skin = thing.Skin ?? "";
        skeleton.StartClip = thing.Clip ?? "";
        skeleton.SortLayer = layer;
        look.Scale = thing.Mirror * thing.Scale * new Vector2(1, thing.Squash);
        // Maps count angles clockwise, nodes the other way round.
        look.Angle = -thing.Turn;
        if (thing.Sort is { } sortedAtY) skeleton.SortBelow = thing.At.Y - sortedAtY;
        if (thing.Flat) skeleton.SortOrder = drawOrder;
    }

    static void MakeZone(Node node, MapBox area)
    {
        node.Layer = "Zones";
        var box = node.Add<BoxCollider>();
        box.Trigger = true;
        box.Offset = area.Middle - node.Position;
        box.Size = area.Size;
    }
}
