namespace Client;

/// <summary>Converts the rarity names in the file of all items to <see cref="ItemRarity"/>.</summary>
static class Rarities
{
    public const string None = "FREE";

    public static ItemRarity Parse(string? rarity) => rarity switch
    {
        "common" => ItemRarity.Common,
        "uncommon" => ItemRarity.Uncommon,
        "rare" => ItemRarity.Rare,
        "epic" => ItemRarity.Epic,
        "legendary" => ItemRarity.Legendary,
        "iconic" => ItemRarity.Iconic,
        _ => ItemRarity.Free,
    };
}
