namespace Client;

/// <summary>A choice of map, with the number of its <see cref="Protocol.Rooms.GameMap"/>. For eRandom the client picks a map.</summary>
public enum QZMapCombo { eRandom, eMansion, ePrision }
