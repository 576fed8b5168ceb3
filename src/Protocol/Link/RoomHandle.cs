namespace Protocol;

/// <summary>A room of the realtime server that the player is in.</summary>
public sealed record RoomHandle(int Number, string Name);
