namespace Client;

/// <summary>A room of the friends' house in which nobody lives yet.</summary>
public sealed class VacantRoomData : Data;
