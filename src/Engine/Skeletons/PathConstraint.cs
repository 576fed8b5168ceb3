namespace Engine;

/// <summary>Lays bones of a figure along a line that runs through other bones, as far as code wants it.</summary>
public sealed class PathConstraint
{
    internal PathConstraint(SkeletonData.PathData data)
    {
        Data = data;
        (Position, Spacing, RotateMix, TranslateMix) = (data.Position, data.Spacing, data.Rotate, data.Translate);
    }

    public string Name => Data.Name;

    /// <summary>Where the first bone lies: 0 is the beginning of the line, 1 its end.</summary>
    public float Position { get; set; }

    /// <summary>The way from one bone to the next, in the figure's own units.</summary>
    public float Spacing { get; set; }

    /// <summary>How much the bones turn with the line, 0 to 1.</summary>
    public float RotateMix { get; set; }

    /// <summary>How much the bones lie on the line, 0 to 1.</summary>
    public float TranslateMix { get; set; }

    internal SkeletonData.PathData Data { get; }
}
