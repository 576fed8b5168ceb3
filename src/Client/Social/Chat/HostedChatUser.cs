namespace Client;

/// <summary>Marks the corner of a match's picture in which the players of the room talk.</summary>
public sealed class HostedChatUser : Component;
