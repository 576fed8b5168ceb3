namespace Client;

/// <summary>Background of grid cells for items of a rarity.</summary>
public sealed class RarityLayoutGroup
{
    /// <summary>One of <see cref="Rarity"/>.</summary>
    public string ItemRarity = "";
    public Sprite? RairtyBg;
}
