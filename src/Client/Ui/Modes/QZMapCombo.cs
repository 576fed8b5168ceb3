namespace Client;

/// <summary>A choice of map; its number is that of the map, and with the first the server picks.</summary>
public enum QZMapCombo { eRandom, eMansion, ePrision }
