namespace Client;

/// <summary>Rarity of an item, from the most common to the rarest.</summary>
public enum ItemRarity { Free, Common, Uncommon, Rare, Epic, Legendary, Iconic }
