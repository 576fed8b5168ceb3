namespace Client;

/// <summary>The maps of the hidden-role modes, with the same numbers as in <see cref="Protocol.Rooms.GameMap"/>. For eRandom the client picks one.</summary>
public enum QZMapCombo { eRandom, eMansion, ePrision }
