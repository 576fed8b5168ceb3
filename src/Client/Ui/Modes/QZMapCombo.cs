namespace Client;

/// <summary>The maps that a player can choose, with the same numbers as in <see cref="Protocol.Rooms.GameMap"/>. For eRandom the client picks a map.</summary>
public enum QZMapCombo { eRandom, eMansion, ePrision }
