namespace Client;

/// <summary>The looks of a weapon's slot.</summary>
public enum SlotState { Empty, Equip, Equipped, Disabled, Locked }
