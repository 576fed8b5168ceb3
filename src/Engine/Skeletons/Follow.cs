namespace Engine;

/// <summary>Keeps its node at a point or bone of a figure, or the bone at the node.</summary>
public class Follow : Component, IAnimated
{
    public Skeleton? Of { get; set; }
    public string Point { get; set; } = "";

    /// <summary>The other way round: the node leads and the bone follows.</summary>
    public bool Drives { get; set; }

    void IAnimated.Advance(float gameSeconds)
    {
        if (!Of.IsAlive() || Point == "") return;
        if (Drives) Of.Lead(Point, Node.WorldPosition);
        else Node.WorldPosition = Of.PointOf(Point);
    }
}
