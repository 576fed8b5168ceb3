namespace Client;

/// <summary>The tabs of the inventory, in the order in which they are shown.</summary>
public enum InventroyTab { ePet, eSkin, eHat, eEmote, eColor }
