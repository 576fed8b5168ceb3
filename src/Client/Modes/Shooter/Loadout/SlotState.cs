namespace Client;

/// <summary>State of a weapon slot on the screen. Equip means that the weapon can be taken in hand.</summary>
public enum SlotState { Empty, Equip, Equipped, Disabled, Locked }
