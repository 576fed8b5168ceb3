namespace Client;

/// <summary>Marks the node that shows chat messages during a match.</summary>
public sealed class HostedChatUser : Component;
