namespace Client;

/// <summary>How things of a rarity stand on a shelf.</summary>
public sealed class RarityLayoutGroup
{
    /// <summary>One of <see cref="Rarity"/>.</summary>
    public string ItemRarity = "";
    public Sprite? RairtyBg;
}
