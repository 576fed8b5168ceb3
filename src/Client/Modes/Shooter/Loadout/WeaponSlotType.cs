namespace Client;

/// <summary>The weapon slots of a hero. SECONDARY holds the super weapon.</summary>
public enum WeaponSlotType { PRIMARY, SECONDARY, MELEE }
