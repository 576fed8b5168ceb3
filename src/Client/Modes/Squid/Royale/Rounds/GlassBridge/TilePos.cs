namespace Client;

/// <summary>Which pane of a pair.</summary>
public enum TilePos { NONE, TOP, BOTTOM }
