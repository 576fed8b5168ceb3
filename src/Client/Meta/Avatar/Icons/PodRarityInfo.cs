namespace Client;

/// <summary>The backs of pods of one rarity, and the pets that may hatch.</summary>
public sealed class PodRarityInfo
{
    public ItemRarity Rarity;
    public List<Sprite> PodBg = [], BreedIcon = [];
    public string ItemRarity = "";
}
