namespace Client;

/// <summary>What the boards of a lobby say about its room.</summary>
public record struct RoomDetailViewArgs(string? roomText, string roomCode, bool hideCode, bool isPublic, bool isLocked);
