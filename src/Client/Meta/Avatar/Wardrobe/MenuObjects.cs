namespace Client;

/// <summary>A tab of the wardrobe, and the objects that are shown with it.</summary>
public sealed class MenuObjects
{
    public CustomizationTab Tab;
    public List<Node> TabObjects = [];
}
