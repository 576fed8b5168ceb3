namespace Client;

/// <summary>The hands of a hero.</summary>
public enum WeaponSlotType { PRIMARY, SECONDARY, MELEE }
