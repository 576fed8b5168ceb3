using System.Numerics;

namespace Maps;

/// <summary>The tiles of a floor, layer after layer.</summary>
public sealed class MapGround
{
    /// <summary>Side of a cell.</summary>
    public const float kCell = 1.5f;

    /// <summary>In how many picture units a cell is drawn, and all else that belongs to a map.</summary>
    public const float kPictureUnits = 128;

    /// <summary>Upper left corner of the first cell.</summary>
    public Vector2 At { get; init; }
    public Dictionary<char, string> Art { get; init; } = [];
    /// <summary>Rows from the top; a letter is a picture of <see cref="Art"/>, a dot nothing.</summary>
    public string[][] Layers { get; init; } = [];
}
