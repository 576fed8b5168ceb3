using System.Numerics;

namespace Maps;

/// <summary>An object on a map that code refers to by name.</summary>
public sealed class MapObject : MapPicture
{
    public string Name { get; init; } = "";
    public string? Tag { get; init; }
    /// <summary>Index among the objects with the same name.</summary>
    public int? Index { get; init; }
    public bool Hidden { get; init; }
    public string? Parent { get; init; }
    /// <summary>Box that players can't walk through while the object is shown.</summary>
    public MapBox? Solid { get; init; }
    /// <summary>Trigger zone, which notices the figures that are in it.</summary>
    public MapBox? Area { get; init; }
    /// <summary>Name of the skeleton that is shown instead of an image.</summary>
    public string? Rig { get; init; }
    public string? Skin { get; init; }
    public string? Clip { get; init; }
    public float Scale { get; init; } = 1;
    /// <summary>Factor for the height, applied after the rotation. It flattens things that turn on the ground.</summary>
    public float Squash { get; init; } = 1;
    /// <summary>Factors for width and height; -1 mirrors the object.</summary>
    public Vector2 Mirror { get; init; } = Vector2.One;
    /// <summary>True if the object is drawn above all figures.</summary>
    public bool Above { get; init; }
    /// <summary>Y coordinate by which the object is sorted; null for that of its position.</summary>
    public float? Sort { get; init; }
    /// <summary>Size of the area over which the image is repeated, in units; null to show it once.</summary>
    public Vector2? Tiled { get; init; }
    /// <summary>The value "left" if a repeated image extends to the left of the position. Otherwise, it extends to the right.</summary>
    public string? Grows { get; init; }
}
