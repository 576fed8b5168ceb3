namespace Engine;

/// <summary>Places bones of a figure along a line that runs through other bones. Code can change the values at any time.</summary>
public sealed class PathConstraint
{
    internal PathConstraint(SkeletonData.PathData data)
    {
        Data = data;
        Position = data.Position;
        Spacing = data.Spacing;
        RotateMix = data.Rotate;
        TranslateMix = data.Translate;
    }

    public string Name => Data.Name;

    /// <summary>Position of the first bone: 0 is the beginning of the line, 1 its end.</summary>
    public float Position { get; set; }

    /// <summary>Distance from one bone to the next, in the figure's own units.</summary>
    public float Spacing { get; set; }

    /// <summary>How far the bones are rotated to the direction of the line, from 0 to 1.</summary>
    public float RotateMix { get; set; }

    /// <summary>How far the bones are moved onto the line, from 0 to 1.</summary>
    public float TranslateMix { get; set; }

    internal SkeletonData.PathData Data { get; }
}
