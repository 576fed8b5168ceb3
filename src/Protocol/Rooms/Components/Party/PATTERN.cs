namespace Protocol.Rooms;

/// <summary>Patterns of glowing quarters on the wheel of the lava game.</summary>
public enum PATTERN { NONE, SINGLE, DOUBLE90, DOUBLE180, TRIPLE }
