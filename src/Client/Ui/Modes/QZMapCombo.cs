namespace Client;

/// <summary>A choice of map, by the number of the <see cref="Protocol.Rooms.GameMap"/>. For eRandom the client picks one.</summary>
public enum QZMapCombo { eRandom, eMansion, ePrision }
