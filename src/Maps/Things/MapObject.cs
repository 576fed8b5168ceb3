using System.Numerics;

namespace Maps;

/// <summary>Something in a map that the game knows by name.</summary>
public sealed class MapObject : MapPicture
{
    public string Name { get; init; } = "";
    public string? Tag { get; init; }
    /// <summary>Place in the list of that name.</summary>
    public int? Index { get; init; }
    public bool Hidden { get; init; }
    public string? Parent { get; init; }
    /// <summary>Stops steps while the object is shown.</summary>
    public MapBox? Solid { get; init; }
    public MapBox? Area { get; init; }
    /// <summary>A skeleton in place of a picture.</summary>
    public string? Rig { get; init; }
    public string? Skin { get; init; }
    public string? Clip { get; init; }
    public float Scale { get; init; } = 1;
    public float Squash { get; init; } = 1;
    public Vector2 Mirror { get; init; } = Vector2.One;
    /// <summary>Drawn over everybody.</summary>
    public bool Above { get; init; }
    /// <summary>Sorted as if it stood at this height.</summary>
    public float? Sort { get; init; }
    public Vector2? Tiled { get; init; }
    public string? Grows { get; init; }
}
