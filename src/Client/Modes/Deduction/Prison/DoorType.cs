namespace Client;

/// <summary>The automatic doors of the prison.</summary>
public enum DoorType { None, MATEL, TRILE, SMALL, CELL_GATE }
