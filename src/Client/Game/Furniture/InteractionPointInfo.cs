namespace Client;

/// <summary>A mark in a room to which somebody is sent.</summary>
public sealed class InteractionPointInfo
{
    public string Id = "";
    public Node? PointObj;
}
