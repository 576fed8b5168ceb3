namespace Protocol.Rooms;

/// <summary>Which parts of the wheel over the lava glow.</summary>
public enum PATTERN { NONE, SINGLE, DOUBLE90, DOUBLE180, TRIPLE }
