namespace Engine;

/// <summary>Keeps its node at a point or bone of a figure, or moves the bone to the node.</summary>
public class Follow : Component, IAnimated
{
    public Skeleton? Of { get; set; }
    public string Point { get; set; } = "";

    /// <summary>True to move the bone to the node, instead of the node to the bone.</summary>
    public bool Drives { get; set; }

    void IAnimated.Advance(float gameSeconds)
    {
        if (!Of.IsAlive() || Point == "") return;
        if (Drives) Of.MoveBone(Point, Node.WorldPosition);
        else Node.WorldPosition = Of.PointOf(Point);
    }
}
