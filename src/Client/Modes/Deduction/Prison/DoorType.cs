namespace Client;

/// <summary>The kinds of automatic doors in the prison.</summary>
public enum DoorType { None, MATEL, TRILE, SMALL, CELL_GATE }
