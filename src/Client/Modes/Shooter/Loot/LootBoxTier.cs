namespace Client;

/// <summary>How good a box on the map is.</summary>
public enum LootBoxTier { BRONZE, SILVER, GOLD }
