namespace Client;

/// <summary>How rare a thing is.</summary>
public enum ItemRarity { Free, Common, Uncommon, Rare, Epic, Legendary, Iconic }
