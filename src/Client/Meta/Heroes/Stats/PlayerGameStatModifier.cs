using Api;

namespace Client;

/// <summary>A stat change that the player has bought.</summary>
public readonly record struct PlayerGameStatModifier(ModElement modElement, ModItem Item, object? Source = null) : IStatModifier
{
    /// <summary>The amount of the change. The player's data contain it in hundredths.</summary>
    public float Value => Item.Quantity * 0.01f;
    public int Order => (int)modElement.ModType;
    public ModType ModType => modElement.ModType;
    public string Property => modElement.Property;
    public string ItemId => Item.ItemId;
}
