namespace Client;

public enum SlotState { Empty, Equip, Equipped, Disabled, Locked }
