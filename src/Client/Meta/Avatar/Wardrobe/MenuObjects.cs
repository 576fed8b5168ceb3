namespace Client;

/// <summary>Objects of the wardrobe that are visible only while <see cref="Tab"/> is open.</summary>
public sealed class MenuObjects
{
    public CustomizationTab Tab;
    public List<Node> TabObjects = [];
}
