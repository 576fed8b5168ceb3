namespace Arena;

public enum FacingMode { None, Movement, Weapon, Both }
