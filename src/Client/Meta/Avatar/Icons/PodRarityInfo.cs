namespace Client;

/// <summary>Background for pods of one rarity, and the icons of these pods by species, dogs first.</summary>
public sealed class PodRarityInfo
{
    public ItemRarity Rarity;
    public List<Sprite> PodBg = [], BreedIcon = [];

    /// <summary>The same rarity by its key, as items name it.</summary>
    public string ItemRarity = "";
}
