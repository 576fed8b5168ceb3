using System.Numerics;

namespace Maps;

/// <summary>A maze, which is a small map of its own.</summary>
public sealed class MapMaze : MapLayout
{
    public Vector2[] Starts { get; init; } = [];
    /// <summary>Where players who have reached the finish wait until the race ends.</summary>
    public Vector2[] Ends { get; init; } = [];
    public MapObject? Gate { get; init; }
    public MapBox Finish { get; init; }
    /// <summary>Half the height that the camera shows.</summary>
    public float Size { get; init; }
    public MapPicture[] Stars { get; init; } = [];
}
