namespace Client;

/// <summary>What stands on the wardrobe only while a tab is open.</summary>
public sealed class MenuObjects
{
    public CustomizationTab Tab;
    public List<Node> TabObjects = [];
}
