namespace Client;

/// <summary>A marker with which the lobby's tutorial points to a piece of furniture.</summary>
public sealed class InteractionPointInfo
{
    public string Id = "";
    public Node? PointObj;
}
