namespace Client;

/// <summary>What the lobby shows about its room.</summary>
public record struct RoomDetailViewArgs(string? roomText, string roomCode, bool hideCode, bool isPublic, bool isLocked);
