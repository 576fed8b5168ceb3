namespace Server.Rooms;

/// <summary>How many signed-in connections, rooms and running matches the room server has.</summary>
public sealed record RoomCounts(int Connections, int Rooms, int Matches);
