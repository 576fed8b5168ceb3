namespace Server.Rooms;

/// <summary>What lives in the room server at one moment.</summary>
public sealed record RoomCounts(int Connections, int Rooms, int Matches);
