using System.Numerics;

namespace Maps;

/// <summary>The trapdoor in the holding cell that leads into the maze.</summary>
public sealed class MapMazeDoor
{
    public Vector2 At { get; init; }

    /// <summary>Box in which players stand on the trapdoor.</summary>
    public MapBox Box { get; init; }

    /// <summary>The whole holding cell.</summary>
    public MapBox Hold { get; init; }
    public string SprMazeInActive { get; init; } = "";
    public string SprMazeActive { get; init; } = "";
    public string SprMazeStartStat { get; init; } = "";
    public string SprMazeInMazeStat { get; init; } = "";
    public string[] Outline { get; init; } = [];
    public MapPicture? Handle { get; init; }
    public MapPicture? Arrow { get; init; }

    /// <summary>Positions of the counter, the clock and the captions, by name.</summary>
    public Dictionary<string, Vector2> Texts { get; init; } = [];
}
