namespace Client;

/// <summary>Ids of the rarities in the catalogue.</summary>
public static class Rarity
{
    public const string Free = "free", Common = "common", Uncommon = "uncommon", Rare = "rare", Epic = "epic", Legendary = "legendary", Iconic = "iconic";

    /// <summary>Unknown rarities count as <see cref="ItemRarity.Free"/>.</summary>
    public static ItemRarity Parse(string? rarity) => Enum.TryParse(rarity, ignoreCase: true, out ItemRarity known) ? known : ItemRarity.Free;

    /// <summary>Colour of a rarity; transparent for free, iconic and unknown ones.</summary>
    public static Color GetRarityColor(string? rarity) => rarity switch
    {
        Common or Uncommon => Color.White,
        Rare => new(0, 0, 1),
        Epic or Legendary => new(1, 0, 1),
        _ => new(0, 0, 0, 0),
    };
}
