namespace Client;

/// <summary>The pockets of the rucksack, in the order of their strip.</summary>
public enum InventroyTab { ePet, eSkin, eHat, eEmote, eColor }
