using System.Numerics;

namespace Maps;

/// <summary>The tiles of the ground, in layers.</summary>
public sealed class MapGround
{
    /// <summary>Side of a cell, in world units.</summary>
    public const float kCell = 1.5f;

    /// <summary>Side of a cell in the units of map images, which all have the same scale.</summary>
    public const float kPictureUnits = 128;

    /// <summary>Upper left corner of the first cell.</summary>
    public Vector2 At { get; init; }
    public Dictionary<char, string> Art { get; init; } = [];
    /// <summary>Rows of each layer, from the top. A dot is an empty cell, any other character the key of an image in <see cref="Art"/>.</summary>
    public string[][] Layers { get; init; } = [];
}
