namespace Client;

/// <summary>A mark that a player can set on the map for his squad.</summary>
public sealed record PingChatItem(string Id, string Description, bool MarksLocation);
