namespace Client;

/// <summary>Background for pods of one rarity, and the icons of these pods by species, dogs first.</summary>
public sealed class PodRarityInfo
{
    public ItemRarity Rarity;
    public List<Sprite> PodBg = [], BreedIcon = [];

    /// <summary>Key of the same rarity, as used in the data of items.</summary>
    public string ItemRarity = "";
}
